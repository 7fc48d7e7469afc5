/*
 * Loads the ad of a channel, shows it below the messages and reports when it has been seen. The
 * global state supplies the ad and the peer it promotes; the props say when the list is ready and
 * whether its end is shown. Loading starts as soon as the list is ready, while display also needs
 * isVisible, so the ad can be there before the user reaches the end. The context menu opens the
 * dialog about ads, whose open state is kept here.
 */
import { Bundles } from '../../../../app/bundles';
import { lateComponent } from '../../../../app/lateComponent';
import Vexel, {
  type Ref,
  useBooleanState,
  useContextMenuTrigger,
  useDeferredEffect,
  useIntersectionPool,
  useLayoutFlags,
  usePersistentRef,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectIsCurrentUserPremium, selectPeer, selectSponsoredMessage } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppPeer, AppSponsoredMessage } from '../../../../shared/types';
import Avatar from '../../../common/avatar/Avatar';
import AdBubble from './AdBubble';
import './SponsoredMessage.scss';

const ContextMenu = lateComponent(Bundles.Extra, 'SponsoredMessageContextMenuContainer');
const AboutAdsModal = lateComponent(Bundles.Extra, 'AboutAdsModal');

type OwnProps = {
  chatId: string;
  containerRef: Ref<HTMLDivElement | undefined>;
  /** The transition that opened the list has ended. */
  isReady: boolean;
  /** The newest messages are shown. */
  isVisible: boolean;
};

type StateProps = {
  /** The server has ads for this user. */
  isAsked: boolean;
  ad?: AppSponsoredMessage;
  /** The person or chat that the ad promotes. */
  peer?: AppPeer;
};

const FULLY_VISIBLE = 1;
const VIEW_DELAY_MS = 200;

/** The ad below the newest post of a channel, for users who don't pay. */
const SponsoredMessage = ({ chatId, containerRef, isReady, isVisible, isAsked, ad, peer }: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const textRef = usePersistentRef<HTMLDivElement>();
  const { isMobile } = useLayoutFlags();
  // Drops a stored ad as soon as isAsked turns false, for example when the user becomes premium.
  const shownAd = isVisible && isAsked ? ad : undefined;

  const menu = useContextMenuTrigger(ref, !shownAd, true);
  const { contextMenuPosition } = menu;
  const [isAboutAdsOpen, openAboutAds, closeAboutAds] = useBooleanState();

  // Doesn't depend on isVisible, so scrolling away from the end and back requests nothing. A new
  // chat does, and so does isAsked turning true again after a loss of sync.
  const shouldLoad = isReady && isAsked;
  useDeferredEffect(() => {
    if (shouldLoad) getActions().loadSponsoredMessages({ chatId });
  }, [shouldLoad, chatId]);

  const { observe } = useIntersectionPool({
    rootRef: containerRef,
    debounceMs: VIEW_DELAY_MS,
    threshold: FULLY_VISIBLE,
  });
  // The effect depends on the id rather than the ad, so a new object for the same ad doesn't
  // restart the observation. An ad that is hidden and shown again is observed anew and can be
  // reported again.
  const shownId = shownAd?.randomId;
  useDeferredEffect(() => {
    if (!shownId) return undefined;

    const end = observe(textRef.current!, ({ isIntersecting }) => {
      if (!isIntersecting) return;
      getActions().viewSponsoredMessage({ chatId });
      // One report per observation is enough. The same function is also the cleanup of the effect,
      // so it can run twice.
      end();
    });
    return end;
  }, [chatId, shownId]);

  // This return has to stay below the hooks, which must run in the same order on every render.
  if (!shownAd) return undefined;

  const avatarPeer = shownAd.isAvatarShown ? peer : undefined;
  return (
    <div className="sponsored-place">
      <div
        ref={ref}
        className={joinClassNames(
          'SponsoredMessage Message open allow-selection first-in-group last-in-group',
          avatarPeer && 'with-avatar',
        )}
        onMouseDown={menu.handleBeforeContextMenu}
        onContextMenu={menu.handleContextMenu}
      >
        {avatarPeer && (
          <Avatar
            className="Message__avatar"
            size={isMobile ? 'small-mobile' : 'small'}
            peer={avatarPeer}
            onClick={() => getActions().openChat({ id: avatarPeer.id })}
          />
        )}
        <AdBubble chatId={chatId} ad={shownAd} peer={peer} textRef={textRef} />
      </div>
      {contextMenuPosition && (
        <ContextMenu
          message={shownAd}
          anchor={contextMenuPosition}
          onAboutAds={openAboutAds}
          onClose={menu.handleContextMenuClose}
          onCloseAnimationEnd={menu.handleContextMenuHide}
        />
      )}
      <AboutAdsModal isOpen={isAboutAdsOpen} onClose={closeAboutAds} />
    </div>
  );
};

export default withGlobal<OwnProps>((global, { chatId }): StateProps => {
  // The ad is looked up by the channel that shows it, the peer by the chatId within the ad, which
  // is the promoted one.
  const ad = selectSponsoredMessage(global, chatId);
  return {
    isAsked: Boolean(global.isSynced) && !selectIsCurrentUserPremium(global),
    ad,
    peer: ad?.chatId ? selectPeer(global, ad.chatId) : undefined,
  };
})(SponsoredMessage);
