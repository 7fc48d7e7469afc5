import { Bundles } from '../../../app/bundles';
import { useBundleModule } from '../../../app/hooks/useBundleModule';
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  attachEscHandler,
  hasOverlayLayer,
  memo,
  REM,
  type Ref,
  scaleWithText,
  useDeferredEffect,
  useHistoryLayer,
  useLayoutFlags,
  useLingeringValue,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  useViewportSize,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getForumComposerPlaceholder, getMessageSendingRestrictionReason } from '../../../global/helpers';
import type { MessageListEntry } from '../../../global/types';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import {
  ANIMATION_END_DELAY,
  HEADER_WIDTH_STEP_1,
  HEADER_WIDTH_STEP_2,
  HEADER_WIDTH_STEP_3,
  LARGE_SCREEN_MIN_WIDTH,
  MAX_INT_32,
  MOBILE_MAX_WIDTH,
  PLACEHOLDER_CHAT_ID,
  SLIDE_TRANSITION_DURATION,
  TABLET_MAX_WIDTH,
} from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import { toLocalTime } from '../../../shared/serverTime';
import { type MiddleColumnState, type ShownChat, selectMiddleColumnState } from './columnState';
import { getComposerTransforms } from './composerTransforms';
import { useColumnReadiness } from './useColumnReadiness';
import { useCustomBackground } from './useCustomBackground';
import { useKeyboardVisibility } from './useKeyboardVisibility';
import { useLeftColumnResize } from './useLeftColumnResize';
import './MiddleColumn.scss';

const MobileSearch = lateComponent('chatSearch', 'MobileSearch');
const SeenByModal = lateComponent(Bundles.Extra, 'SeenByModal');

type OwnProps = {
  leftColumnRef: Ref<HTMLDivElement | undefined>;
  isMobile: boolean;
};

/** How long a phone keeps a closed chat rendered while it slides away. */
const LINGER_MS = SLIDE_TRANSITION_DURATION + ANIMATION_END_DELAY;

/** The column in the middle of the page, with its background and the open chat. */
const MiddleColumn = ({ leftColumnRef, isMobile, ...state }: OwnProps & MiddleColumnState) => {
  const { chatId, threadId, messageListType: type, gate, closedChat } = state;
  const { customBackground, backgroundColor, patternColor, isSelectModeActive, isSeenByModalOpen, isMobileSearchOpen } =
    state;
  const { withInterfaceAnimations, shouldSkipHistoryAnimations, currentTransitionKey } = state;
  const { isSynced, areChatSettingsLoaded, shouldLoadFullChat } = state;
  const translate = useTranslateFunction();
  const columnRef = usePersistentRef<HTMLDivElement>();
  const { isTablet, isDesktop } = useLayoutFlags();
  const { width: windowWidth } = useViewportSize();

  const background = useCustomBackground(state.theme, customBackground);
  const resize = useLeftColumnResize(leftColumnRef, state.leftColumnWidth);
  const { isReady, handleTransitionEnd, handleSlideStop } = useColumnReadiness({
    columnRef,
    transitionKey: currentTransitionKey,
    withAnimations: withInterfaceAnimations && !shouldSkipHistoryAnimations,
    isMobile,
    isChatOpen: Boolean(chatId),
  });
  useKeyboardVisibility();
  useHistoryLayer({ isActive: isSelectModeActive, onBack: () => getActions().exitMessageSelectMode() });

  const openChat = chatId && threadId && type ? describeChat({ chatId, threadId, type }) : undefined;
  const lingeringChat = useLingeringValue(openChat, isMobile ? LINGER_MS : 0);
  // On a phone, the chat stays rendered until it has slid away.
  const chat = isMobile ? lingeringChat : openChat;

  // The code of the chat is loaded as soon as the page is ready, before the user opens a chat.
  const OpenChat = useBundleModule('chat', 'OpenChat', !chat && !state.isPageReady);

  useDeferredEffect(() => {
    if (!chatId) return undefined;
    // The composer isn't part of the area, since it keeps the focus while the user clicks elsewhere.
    return attachEscHandler(() => {
      // A clicked notification can open a chat below an open dialog. Escape then closes the dialog first.
      if (hasOverlayLayer()) return false;
      // Focuses the chat in the chat list. Otherwise the next Tab would start at the top of the page.
      leftColumnRef.current?.querySelector<HTMLElement>('[aria-current]')?.focus({ preventScroll: true });
      getActions().openChat({ id: undefined });
      return true;
    }, '.MessageList');
  }, [chatId]);

  // The messages load beside the code that shows them.
  const isCodeMissing = !OpenChat;
  useDeferredEffect(() => {
    if (isSynced && chatId && isCodeMissing) getActions().loadViewportMessages();
  }, [chatId, threadId, isSynced, isCodeMissing]);
  useDeferredEffect(() => {
    if (isSynced && chatId && isUserId(chatId)) getActions().loadUser({ userId: chatId });
  }, [chatId, isSynced]);
  useDeferredEffect(() => {
    if (isSynced && chatId && !areChatSettingsLoaded) getActions().loadChatSettings({ chatId });
  }, [chatId, isSynced, areChatSettingsLoaded]);
  useDeferredEffect(() => {
    if (isSynced && chatId && shouldLoadFullChat && isReady) getActions().loadFullChat({ chatId });
  }, [chatId, isSynced, shouldLoadFullChat, isReady]);
  // The server doesn't report the end of a restriction. The clocks may differ by a second.
  useDeferredEffect(() => {
    if (!state.restrictedUntil) return undefined;
    const restMs = toLocalTime(state.restrictedUntil + 1) - Date.now();
    const timer = setTimeout(() => getActions().requestChatUpdate({ chatId: chatId! }), Math.min(restMs, MAX_INT_32));
    return () => clearTimeout(timer);
  }, [chatId, state.restrictedUntil]);

  // On a tablet, the chat list leaves the edge of the chat visible. A click there brings the chat back.
  const handleClick = useStableCallback(() => getActions().openThread({ chatId: chatId!, threadId: threadId!, type }));

  function describeChat(list: MessageListEntry): ShownChat {
    return {
      ...list,
      isComments: Boolean(state.isComments),
      canPost: Boolean(state.canPost && !gate && list.chatId !== PLACEHOLDER_CHAT_ID),
      gate,
      canUnpin: Boolean(list.type === 'pinned' && state.canUnpin),
      hasTools: Boolean(state.hasPinned && needsToolsRow()),
      restriction: getRestriction(),
    };
  }

  function needsToolsRow() {
    const isBelow = (width: number) => windowWidth < scaleWithText(width);
    if (isBelow(MOBILE_MAX_WIDTH)) return true;
    if (isBelow(TABLET_MAX_WIDTH) ? state.hasLongTitle : isBelow(HEADER_WIDTH_STEP_1)) return true;
    if (gate && !isMobile && isBelow(HEADER_WIDTH_STEP_2)) return true;
    return state.isRightColumnShown && !isBelow(LARGE_SCREEN_MIN_WIDTH + 1) && isBelow(HEADER_WIDTH_STEP_3);
  }

  function getRestriction() {
    if (!closedChat || gate) return undefined;
    return (
      getMessageSendingRestrictionReason(translate, closedChat) ??
      getForumComposerPlaceholder(translate, closedChat, threadId, state.hasDraftReply)
    );
  }

  const transforms = getComposerTransforms(windowWidth, Boolean(chat?.canPost), REM);

  return (
    // biome-ignore lint/a11y: with the keyboard, the chat can be opened from the chat list
    <div
      ref={columnRef}
      id="MiddleColumn"
      className={joinClassNames(chat?.hasTools && 'has-header-tools', 'mask-image-disabled')}
      style={joinStyles(
        `--composer-hidden-scale: ${transforms.composerHiddenScale}`,
        `--toolbar-hidden-scale: ${transforms.toolbarHiddenScale}`,
        `--unpin-hidden-scale: ${transforms.unpinHiddenScale}`,
        `--toolbar-unpin-hidden-scale: ${transforms.toolbarUnpinHiddenScale}`,
        `--composer-translate-x: ${transforms.composerTranslateX}px`,
        `--toolbar-translate-x: ${transforms.toolbarTranslateX}px`,
        patternColor && `--pattern-color: ${patternColor}`,
        backgroundColor && `--theme-background-color: ${backgroundColor}`,
      )}
      onClick={isTablet && state.isLeftColumnShown ? handleClick : undefined}
      onTransitionEnd={handleTransitionEnd}
    >
      {isDesktop && (
        <div className="resize-handle" onMouseDown={resize.handleMouseDown} onDoubleClick={resize.handleDoubleClick} />
      )}
      <div
        className={joinClassNames(
          'column-background',
          background && !background.startsWith('#') && 'with-picture',
          background && state.isBackgroundBlurred && 'blurred',
          !background && !backgroundColor && (!isMobile || OpenChat) && 'chat-background',
          !chat && 'can-drag-window',
        )}
        style={background ? `--custom-background: ${background}` : undefined}
      />
      <div id="middle-column-portals" />
      {chat && OpenChat && (
        <OpenChat chat={chat} state={state} isReady={isReady} isMobile={isMobile} onSlideStop={handleSlideStop} />
      )}
      {isMobile && <MobileSearch isOpen={isMobileSearchOpen} />}
      <SeenByModal isOpen={isSeenByModalOpen} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isMobile }) => selectMiddleColumnState(global, isMobile))(MiddleColumn),
);
