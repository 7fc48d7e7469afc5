/*
 * Covers the children with a mask shaped like the coming page while its files are fetched, and
 * reports the progress to the global state as uiReadyState. On mount, the prefetch for the page
 * races a time limit; whichever ends first starts the fade-out and sets state 1, and state 2
 * follows after a delay. The children are rendered from the start, so the mask hides them but
 * doesn't hold up their mounting.
 */
import { Bundles, ensureBundleLoaded } from '../../app/bundles';
import { setLanguage } from '../../app/localization';
import { fetchMedia } from '../../app/media';
import { parseLocationHash } from '../../app/page/locationHash';
import { loadInterfaceFonts } from '../../app/theme/interfaceFonts';
import lockPicture from '../../assets/pictures/lock.png';
import logoPicture from '../../assets/pictures/logo.svg';
import mainScreenMask from '../../assets/pictures/mainScreenMask.svg';
import monkeyPicture from '../../assets/pictures/monkey.png';
import Vexel, {
  loadImageElement,
  useMountEffect,
  useOpenCloseTransition,
  useState,
  type VexelNode,
} from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import { getChatAvatarHash } from '../../global/helpers';
import { selectIsRightColumnShown, selectTabRecord } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { ApiMediaFormat } from '../../shared/constants';
import { sleep } from '../../shared/schedulers';
import './UiLoader.scss';

export type LoaderKey = 'main' | 'authPhoneNumber' | 'authCode' | 'authPassword' | 'authQrCode' | 'lock';

type OwnProps = {
  /** The page whose outline the mask shows. If it is undefined, there is no mask. */
  page?: LoaderKey;
  isMobile?: boolean;
  children: VexelNode;
};

type StateProps = {
  shouldSkipHistoryAnimations?: boolean;
  isRightColumnShown?: boolean;
  leftColumnWidth?: number;
};

/**
 * The limit for the mask, not for the loading: after 0.7 seconds the page is revealed, and
 * unfinished requests simply go on.
 */
const MAX_WAIT_MS = 700;
/**
 * Counted from the moment the page is revealed, not from the mount.
 */
const SECOND_STAGE_DELAY_MS = 1000;
const AVATARS_TO_PREFETCH = 10;

/**
 * These are functions, so only the files of the page in question are requested. If one part of a
 * Promise.all fails, the whole prefetch ends at once, without waiting for the others.
 */
const PREFETCHES: Record<LoaderKey, () => Promise<unknown>> = {
  // The chat bundle is only added if parseLocationHash finds something in the address. Otherwise
  // the entry is a falsy value, which Promise.all treats as already done.
  main: () =>
    Promise.all([
      ensureBundleLoaded(Bundles.Main),
      loadInterfaceFonts(),
      parseLocationHash() && ensureBundleLoaded('chat'),
      prefetchAvatars(),
      loadImageElement(mainScreenMask),
      // Without a language pack, the chat list would only show the keys of its texts.
      setLanguage(getGlobal().settings.byKey.language, undefined, true),
    ]),
  authPhoneNumber: () => Promise.all([loadInterfaceFonts(), loadImageElement(logoPicture)]),
  authCode: () => loadImageElement(monkeyPicture),
  authPassword: () => loadImageElement(monkeyPicture),
  authQrCode: loadInterfaceFonts,
  lock: () => Promise.all([loadInterfaceFonts(), loadImageElement(lockPicture)]),
};

// The mask is loaded early, because the first frame only shows images that are already loaded.
loadImageElement(mainScreenMask).catch(() => {});

/** Covers the page with a mask until its most important files are loaded. */
const UiLoader = ({
  page,
  children,
  shouldSkipHistoryAnimations,
  isRightColumnShown,
  leftColumnWidth,
}: OwnProps & StateProps) => {
  const [isReady, setIsReady] = useState(false);
  // The mask counts as open until isReady is set. After that, shouldRender keeps it in the page
  // until its closing transition has ended.
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(!isReady, undefined, true);

  // Runs once per mount, so a later change of the page prop doesn't start another prefetch.
  useMountEffect(() => {
    const { setIsUiReady } = getActions();
    let timer: ReturnType<typeof setTimeout> | undefined;
    // A failed prefetch is turned into a normal end, so the race can't reject and the page is
    // revealed even if a file is missing. Without a page, prefetch is undefined, and the race is
    // decided at once instead of after 700 ms.
    const prefetch = page ? PREFETCHES[page]().catch(() => {}) : undefined;

    void Promise.race([sleep(MAX_WAIT_MS), prefetch]).then(() => {
      setIsReady(true);
      setIsUiReady({ uiReadyState: 1 });
      timer = setTimeout(() => setIsUiReady({ uiReadyState: 2 }), SECOND_STAGE_DELAY_MS);
    });

    return () => {
      // Without this, a pending second stage would replace the 0 set on the next line with 2.
      clearTimeout(timer);
      setIsUiReady({ uiReadyState: 0 });
    };
  });

  return (
    <div className="UiLoader">
      {children}
      {shouldRender && page && !shouldSkipHistoryAnimations && (
        <div className={joinClassNames('mask', transitionClassNames)}>
          {page === 'main' ? (
            <>
              <div className="left" style={leftColumnWidth ? `width: ${leftColumnWidth}px` : undefined} />
              <div className="middle chat-background" />
              {isRightColumnShown && <div className="right" />}
            </>
          ) : (
            <div className={joinClassNames('blank', page === 'lock' && 'chat-background')} />
          )}
        </div>
      )}
    </div>
  );
};

/**
 * Looks at the first 10 chats of the active list, so it may fetch fewer than 10 pictures. A chat
 * that isn't in byId, or has no avatar hash, becomes an empty array, which flatMap drops: with two
 * such chats among ten, eight are fetched. If the list hasn't been loaded, nothing is.
 */
function prefetchAvatars() {
  const { listIds, byId } = getGlobal().chats;
  const avatarHashes = (listIds.active ?? [])
    .slice(0, AVATARS_TO_PREFETCH)
    .flatMap((chatId) => (byId[chatId] && getChatAvatarHash(byId[chatId])) || []);
  return Promise.all(avatarHashes.map((hash) => fetchMedia(hash, ApiMediaFormat.BlobUrl)));
}

export default withGlobal<OwnProps>(
  (global, { isMobile }): StateProps => ({
    shouldSkipHistoryAnimations: selectTabRecord(global).shouldSkipHistoryAnimations,
    isRightColumnShown: selectIsRightColumnShown(global, isMobile),
    leftColumnWidth: global.leftColumnWidth,
  }),
)(UiLoader);
