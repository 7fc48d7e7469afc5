/*
 * Lays out the main screen and starts the work that goes on while it is mounted. Values from the
 * global state decide which columns count as open, and the transitions and useColumnAnimations
 * turn these into classes on the root element. Overlays, downloads, audio and history entries are
 * mounted beside the columns, so they stay when another chat is opened. An effect corrects
 * combinations of columns that don't suit the current layout.
 */
import { useFolderUnreadCounters } from '../../app/hooks/folderHooks';
import { lateComponent } from '../../app/lateComponent';
import { updateAppBadge } from '../../app/page/appBadge';
import Vexel, {
  memo,
  useAppFullscreen,
  useDeferredEffect,
  useLayoutFlags,
  useOpenCloseTransition,
  usePersistentRef,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import {
  selectCurrentMessageList,
  selectIsMediaViewerOpen,
  selectIsPageTransitionEnabled,
  selectIsRightColumnShown,
  selectIsServiceChatReady,
  selectPerformanceSetting,
  selectTabRecord,
} from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { PAGE_TITLE } from '../../shared/constants';
import LeftColumn from '../left/LeftColumn';
import MiddleColumn from '../middle/column/MiddleColumn';
import SilentPlayer from './audioPlayer/SilentPlayer';
import DownloadManager from './DownloadManager';
import MessageListHistoryLayers from './MessageListHistoryLayers';
import Overlays from './Overlays';
import StickerLoads from './startUp/StickerLoads';
import { useAddress } from './startUp/useAddress';
import { useDesktopUpdates } from './startUp/useDesktopUpdates';
import { useStartUpLoads } from './startUp/useStartUpLoads';
import { useColumnAnimations } from './useColumnAnimations';
import { useViewerViewport } from './useViewerViewport';
import { useWindowFocus } from './useWindowFocus';
import './Main.scss';

/**
 * Loaded separately through lateComponent, unlike the left and middle columns, which are imported
 * directly and arrive with this module.
 */
const RightColumn = lateComponent('right', 'RightColumn');

type OwnProps = { isMobile: boolean };

type StateProps = {
  isLeftColumnOpen: boolean;
  isMiddleColumnOpen: boolean;
  isRightColumnOpen: boolean;
  isViewerOpen: boolean;
  /**
   * While this is true, columns change without animation: both transitions receive it, it switches
   * off withInterfaceAnimations for the columns, and it adds a class to the root element.
   */
  shouldSkipHistoryAnimations?: boolean;
  withInterfaceAnimations: boolean;
  /**
   * True if page transitions are off, or if only the setting for the right column is off. So the
   * right column can't animate when the rest of the interface doesn't.
   */
  noRightColumnAnimation: boolean;
  isMasterTab: boolean;
  isConnected: boolean;
  isSynced: boolean;
  isServiceChatReady: boolean;
  language: string;
  wasTimeFormatSetManually: boolean;
};

/** The page of a signed-in user: the chat list, the open chat and its details side by side. */
const Main = ({
  isMobile,
  isLeftColumnOpen,
  isMiddleColumnOpen,
  isRightColumnOpen,
  isViewerOpen,
  shouldSkipHistoryAnimations,
  withInterfaceAnimations,
  noRightColumnAnimation,
  isMasterTab,
  isConnected,
  isSynced,
  isServiceChatReady,
  language,
  wasTimeFormatSetManually,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isDesktop } = useLayoutFlags();
  const isFullscreen = useAppFullscreen();
  // Created here because two siblings need it: LeftColumn attaches its element to the ref, and
  // MiddleColumn gets the ref to reach that element.
  const leftColumnRef = usePersistentRef<HTMLDivElement>();

  useStartUpLoads({ isMasterTab, isConnected, isSynced, isServiceChatReady, language, wasTimeFormatSetManually });
  useWindowFocus();
  useDesktopUpdates();
  useViewerViewport(isViewerOpen);

  useAddress();

  // Corrects two states with the same action. If the list is hidden and the chat is then closed,
  // nothing would be visible outside the desktop layout, so the toggle shows the list. If both are
  // open on mobile, the list and the chat compete for the screen, so the toggle hides the list.
  // The two conditions exclude each other, and neither holds after its correction, so the effect
  // doesn't toggle back and forth.
  useDeferredEffect(() => {
    // On the desktop layout, a hidden list without an open chat is left as it is.
    const isNothingShown = !isLeftColumnOpen && !isMiddleColumnOpen && !isDesktop;
    const isListCovered = isLeftColumnOpen && isMiddleColumnOpen && isMobile;
    if (isNothingShown || isListCovered) getActions().toggleLeftColumn();
  }, [isDesktop, isLeftColumnOpen, isMiddleColumnOpen, isMobile]);

  // Each transition supplies two classes, shown and open, for its column. The classes for a
  // running animation come from useColumnAnimations instead.
  const leftTransition = useOpenCloseTransition(isLeftColumnOpen, undefined, true, false, shouldSkipHistoryAnimations);
  const rightTransition = useOpenCloseTransition(
    isRightColumnOpen,
    undefined,
    true,
    false,
    shouldSkipHistoryAnimations,
  );
  // Skipping the history animations counts as having no interface animations here, while
  // noRightColumnAnimation is passed on unchanged.
  const { isLeftColumnAnimating, isRightColumnAnimating, isMessageListNarrow } = useColumnAnimations({
    isLeftColumnOpen,
    isMiddleColumnOpen,
    isRightColumnOpen,
    withInterfaceAnimations: withInterfaceAnimations && !shouldSkipHistoryAnimations,
    noRightColumnAnimation,
  });

  return (
    <main
      id="Main"
      className={joinClassNames(
        leftTransition.hasShownClass && 'left-column-shown',
        leftTransition.hasOpenClass && 'left-column-open',
        rightTransition.hasShownClass && 'right-column-shown',
        rightTransition.hasOpenClass && 'right-column-open',
        isLeftColumnAnimating && 'left-column-animating',
        isRightColumnAnimating && 'right-column-animating',
        isMessageListNarrow && 'narrow-message-list',
        shouldSkipHistoryAnimations && 'history-animation-disabled',
        isFullscreen && 'is-fullscreen',
      )}
    >
      <h1 className="visually-hidden">{PAGE_TITLE}</h1>
      <h2 className="visually-hidden">{translate('FilterChats')}</h2>
      <LeftColumn ref={leftColumnRef} />
      <MiddleColumn leftColumnRef={leftColumnRef} isMobile={isMobile} />
      <RightColumn isOpen={isRightColumnOpen} isMobile={isMobile} />
      <Overlays />
      <DownloadManager />
      <SilentPlayer />
      <StickerLoads />
      <AppBadge />
      <MessageListHistoryLayers />
    </main>
  );
};

/** Shows the number of unread messages on the icon of the installed app. */
const AppBadge = memo(() => {
  // Because the hook is called here and not in Main, a new count renders only this small component
  // again. The count comes from the first entry of the counters, and is 0 when there is no such
  // entry.
  const count = useFolderUnreadCounters()[0]?.notificationsCount ?? 0;
  useDeferredEffect(() => updateAppBadge(count), [count]);
  return undefined;
});

export default memo(
  withGlobal<OwnProps>((global, { isMobile }): StateProps => {
    const tab = selectTabRecord(global);
    const { isLeftColumnShown, isMasterTab, shouldSkipHistoryAnimations } = tab;
    const { language, wasTimeFormatSetManually } = global.settings.byKey;
    const withInterfaceAnimations = selectIsPageTransitionEnabled(global);
    // The middle column counts as open when the current message list has a chat ID. Without a
    // current list it is closed, which is what the effect in Main relies on to show the chat list
    // again.
    return {
      isLeftColumnOpen: isLeftColumnShown,
      isMiddleColumnOpen: Boolean(selectCurrentMessageList(global)?.chatId),
      isRightColumnOpen: selectIsRightColumnShown(global, isMobile),
      isViewerOpen: selectIsMediaViewerOpen(global),
      shouldSkipHistoryAnimations,
      withInterfaceAnimations,
      noRightColumnAnimation: !withInterfaceAnimations || !selectPerformanceSetting(global, 'rightColumnAnimations'),
      isMasterTab,
      isConnected: global.connectionState === 'connectionStateReady',
      isSynced: Boolean(global.isSynced),
      isServiceChatReady: selectIsServiceChatReady(global),
      language,
      wasTimeFormatSetManually,
    };
  })(Main),
);
