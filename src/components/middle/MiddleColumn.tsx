/*
 * Lays out the open message list with its header, footer, background and dialogs, and loads what
 * the chat still lacks. The selector at the end reduces the global state to plain props, and the
 * component collects those about the chat in `current`. The markup for the chat reads `shown`,
 * which is `current` or, on a phone just after closing, the last open state, so that the chat can
 * slide out with its content. Readiness comes from one hook, fed by the transition events of the
 * column and of the list, and is passed on to the header, the list and the composer.
 */
import { Bundles } from '../../app/bundles';
import Vexel, {
  attachEscHandler,
  memo,
  REM,
  type Ref,
  useBooleanState,
  useDeferredEffect,
  useHistoryLayer,
  useLayoutFlags,
  useLingeringValue,
  usePersistentRef,
  usePreviousValue,
  useStableCallback,
  useTranslateFunction,
  useViewportSize,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import {
  getCanPostInChat,
  getForumComposerPlaceholder,
  getHasAdminRight,
  getMessageSendingRestrictionReason,
  isChatBasicGroup,
  isChatChannel,
  isChatSuperGroup,
  isUserRightBanned,
} from '../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectDraft,
  selectIsCommentsThread,
  selectIsPageTransitionEnabled,
  selectIsRightColumnShown,
  selectPinnedIds,
  selectTabRecord,
  selectTheme,
} from '../../global/selectors';
import type { MessageListType, ThemeKey } from '../../global/types';
import { joinClassNames, joinStyles } from '../../shared/classNames';
import {
  ANIMATION_END_DELAY,
  CHAT_MAIN_THREAD_ID,
  GENERAL_TOPIC_ID,
  HEADER_WIDTH_STEP_2,
  HEADER_WIDTH_STEP_3,
  LARGE_SCREEN_MIN_WIDTH,
  MOBILE_MAX_WIDTH,
  PLACEHOLDER_CHAT_ID,
  SLIDE_TRANSITION_DURATION,
} from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import type { AppChat } from '../../shared/types';
import { useBundleModule } from '../bundles';
import Icon from '../common/Icon';
import Composer from '../composer/Composer';
import Button from '../ui/Button';
import ConfirmPrompt from '../ui/ConfirmPrompt';
import Transition from '../ui/transitions/Transition';
import ChatGateButton from './ChatGateButton';
import { type ChatGate, selectChatGate } from './chatGate';
import { getComposerTransforms } from './composerTransforms';
import FloatingActionButtons from './FloatingActionButtons';
import MiddleHeader from './header/MiddleHeader';
import MessageList from './messageList/MessageList';
import { useColumnReadiness } from './useColumnReadiness';
import { useCustomBackground } from './useCustomBackground';
import { useDropArea } from './useDropArea';
import { useKeyboardVisibility } from './useKeyboardVisibility';
import { useLeftColumnResize } from './useLeftColumnResize';
import { useListEnd } from './useListEnd';
import { usePinnedMessage } from './usePinnedMessage';
import './MiddleColumn.scss';

type OwnProps = {
  leftColumnRef: Ref<HTMLDivElement | undefined>;
  isMobile: boolean;
};

type StateProps = {
  theme: ThemeKey;
  customBackground?: string;
  backgroundColor?: string;
  patternColor?: string;
  isBackgroundBlurred?: boolean;
  leftColumnWidth?: number;
  isLeftColumnShown: boolean;
  isRightColumnShown: boolean;
  isSelectModeActive: boolean;
  isSeenByModalOpen: boolean;
  withInterfaceAnimations: boolean;
  shouldSkipHistoryAnimations: boolean;
  /**
   * The depth of the stack of message lists, counted from 0. It is 0 for one list and also for
   * none, so closing the last chat doesn't change it.
   */
  currentTransitionKey: number;
  chatId?: string;
  threadId?: number;
  messageListType?: MessageListType;
  /** Only where the user may not write, to say why. */
  closedChat?: AppChat;
  isComments?: boolean;
  hasDraftReply?: boolean;
  pinnedIds?: number[];
  /**
   * Set in threads outside the main one, except in forums, where a thread is a topic.
   */
  topMessageId?: number;
  /**
   * Also true in a message thread without pinned messages, as its top message takes that place.
   */
  hasPinned?: boolean;
  /**
   * Not the final answer: a gate or the placeholder chat also removes the composer.
   */
  canPost?: boolean;
  /**
   * Tells about the right alone. The button appears just in the list of pinned messages.
   */
  canUnpin?: boolean;
  gate?: ChatGate;
  areChatSettingsLoaded?: boolean;
  shouldLoadFullChat?: boolean;
};

/** How long a closed chat stays to be seen on its way out. */
const LINGER_MS = SLIDE_TRANSITION_DURATION + ANIMATION_END_DELAY;

/** The open chat. */
const MiddleColumn = ({
  leftColumnRef,
  isMobile,
  theme,
  customBackground,
  backgroundColor,
  patternColor,
  isBackgroundBlurred,
  leftColumnWidth,
  isLeftColumnShown,
  isRightColumnShown,
  isSelectModeActive,
  isSeenByModalOpen,
  withInterfaceAnimations,
  shouldSkipHistoryAnimations,
  currentTransitionKey,
  chatId,
  threadId,
  messageListType,
  closedChat,
  isComments,
  hasDraftReply,
  pinnedIds,
  topMessageId,
  hasPinned,
  canPost,
  canUnpin,
  gate,
  areChatSettingsLoaded,
  shouldLoadFullChat,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const columnRef = usePersistentRef<HTMLDivElement>();
  const { isTablet, isDesktop } = useLayoutFlags();
  const { width: windowWidth } = useViewportSize();

  const [isUnpinModalOpen, openUnpinModal, closeUnpinModal] = useBooleanState();

  // Either a colour that starts with `#` or another CSS value, which is treated as a picture.
  const background = useCustomBackground(theme, customBackground);
  const resize = useLeftColumnResize(leftColumnRef, leftColumnWidth);
  const pinned = usePinnedMessage(chatId, threadId, pinnedIds, topMessageId);
  // `handleTransitionEnd` belongs to the column element and `handleSlideStop` to the transition
  // around the list. Both must stay connected, since they report the ends of the two kinds of
  // movement.
  const { isReady, handleTransitionEnd, handleSlideStop } = useColumnReadiness({
    columnRef,
    transitionKey: currentTransitionKey,
    withAnimations: withInterfaceAnimations && !shouldSkipHistoryAnimations,
    isMobile,
    isChatOpen: Boolean(chatId),
  });
  useKeyboardVisibility();
  // This and the next component can be undefined, so both are tested before they are rendered.
  const MessageSelectToolbar = useBundleModule(Bundles.Extra, 'MessageSelectToolbar', !isSelectModeActive);
  const SeenByModal = useBundleModule(Bundles.Extra, 'SeenByModal', !isSeenByModalOpen);
  // Going back first leaves the select mode, and the chat stays open.
  useHistoryLayer({ isActive: isSelectModeActive, onBack: () => getActions().exitMessageSelectMode() });

  // A phone shows the chat until it has slid away.
  const list = chatId && threadId && messageListType ? getListKey(chatId, threadId, messageListType) : undefined;
  const { isFabShown, isNotchShown, onFabToggle, onNotchToggle } = useListEnd(list);
  // All that the markup needs to know about the chat is gathered in one object, so that it can be
  // kept as a whole. A value read from the props instead would vanish from a chat that is still
  // sliding out. The two functions called here are declared further down, which works because
  // function declarations are hoisted.
  const current = {
    chatId,
    threadId,
    type: messageListType,
    isComments: Boolean(isComments),
    canPost: Boolean(canPost && !gate && chatId !== PLACEHOLDER_CHAT_ID),
    gate,
    canUnpin: Boolean(messageListType === 'pinned' && canUnpin),
    hasTools: Boolean(hasPinned && needsToolsRow()),
    restriction: getRestriction(),
  };
  const lastOpenRef = usePersistentRef(current);
  // Written while a list is open and left alone after that, so the ref still describes the chat
  // that was just closed.
  if (list) lastOpenRef.current = current;
  // On a phone the old key outlives the closing by `LINGER_MS`. Elsewhere the time is 0, and the
  // chat goes away at once.
  const lingeringList = useLingeringValue(list, isMobile ? LINGER_MS : 0);
  // If another chat replaces the open one, `list` is set and the new state is used directly. The
  // kept state serves just for closing to no chat, and when the lingering key is gone, `current`
  // without a chat id removes the markup.
  const shown = !list && isMobile && lingeringList ? lastOpenRef.current : current;

  const dropArea = useDropArea(shown.chatId, shown.canPost);

  const previousTransitionKey = usePreviousValue(currentTransitionKey);
  // When a list is opened on top and the key goes from 0 to 1, slide 0 is exempt from the cleanup,
  // so the list below is kept for the way back. From 1 to 0 nothing is exempt, and the closed list
  // can go.
  const cleanupExceptionKey =
    previousTransitionKey !== undefined && previousTransitionKey < currentTransitionKey
      ? previousTransitionKey
      : undefined;

  // The handler exists just while a chat is open. An undefined id closes the chat.
  useDeferredEffect(() => {
    if (!chatId) return undefined;
    return attachEscHandler(() => getActions().openChat({ id: undefined }));
  }, [chatId]);

  useDeferredEffect(() => {
    if (chatId && isUserId(chatId)) getActions().loadUser({ userId: chatId });
  }, [chatId]);
  // The flag is a dependency, so the request is sent again if the settings of the same chat are
  // missing later.
  useDeferredEffect(() => {
    if (chatId && !areChatSettingsLoaded) getActions().loadChatSettings({ chatId });
  }, [chatId, areChatSettingsLoaded]);
  // Waits for `isReady`, so that the answer doesn't cause extra work while the chat is still
  // moving in.
  useDeferredEffect(() => {
    if (chatId && shouldLoadFullChat && isReady) getActions().loadFullChat({ chatId });
  }, [chatId, shouldLoadFullChat, isReady]);

  // The edge of the chat that a tablet leaves in sight brings it back.
  const handleClick = useStableCallback(() => getActions().openChat({ id: chatId }));
  // The ids are read before `openPreviousChat` changes the current list. The list of pinned
  // messages is left because it would have nothing more to show.
  const handleUnpinAll = useStableCallback(() => {
    getActions().unpinAllMessages({ chatId: chatId!, threadId: threadId! });
    closeUnpinModal();
    getActions().openPreviousChat();
  });

  // Tells whether the window is too narrow to fit the tools into the header itself, so that they
  // need a row of their own. This matters only together with `hasPinned`.
  function needsToolsRow() {
    if (windowWidth < MOBILE_MAX_WIDTH) return true;
    // The gate button takes up room in the header, so the row is needed at larger widths too. On
    // mobile this button stands in the footer instead.
    if (gate && !isMobile && windowWidth < HEADER_WIDTH_STEP_2) return true;
    // An open right column narrows the chat just between these two widths. Both limits are
    // exclusive.
    return isRightColumnShown && windowWidth > LARGE_SCREEN_MIN_WIDTH && windowWidth < HEADER_WIDTH_STEP_3;
  }

  // Returns the text that stands in place of the composer, or undefined for none. A gate comes
  // first, since its button already offers the way in. Next come the banned rights, and the forum
  // text is used if these give no reason.
  function getRestriction() {
    if (!closedChat || gate) return undefined;
    const { currentUserBannedRights, defaultBannedRights } = closedChat;
    return (
      getMessageSendingRestrictionReason(translate, currentUserBannedRights, defaultBannedRights) ??
      getForumComposerPlaceholder(translate, closedChat, threadId, hasDraftReply)
    );
  }

  // Facts about the chat come from `shown`, so the footer leaves together with its list. The
  // select mode and the floating buttons follow the live state. The composer has the list as its
  // key, so each list gets a fresh one and no input state passes from one chat to another.
  function renderFooter() {
    return (
      <div
        className={joinClassNames(
          'middle-column-footer',
          !shown.canPost && 'no-composer',
          shown.canPost && isNotchShown && !isSelectModeActive && 'with-notch',
        )}
      >
        <FloatingActionButtons isShown={isFabShown && shown.chatId !== PLACEHOLDER_CHAT_ID} />
        {shown.canPost && shown.chatId && shown.threadId && shown.type && (
          <Composer
            key={getListKey(shown.chatId, shown.threadId, shown.type)}
            chatId={shown.chatId}
            threadId={shown.threadId}
            messageListType={shown.type}
            isReady={isReady}
            dropAreaState={dropArea.dropAreaState}
            onDropHide={dropArea.hideDropArea}
          />
        )}
        {MessageSelectToolbar && shown.chatId && shown.threadId && shown.type && (
          <MessageSelectToolbar
            chatId={shown.chatId}
            threadId={shown.threadId}
            messageListType={shown.type}
            canPost={shown.canPost}
          />
        )}
        {shown.canUnpin && !isSelectModeActive && (
          <div className="footer-button">
            <Button className="unpin-all-button" size="smaller" pill fluid color="secondary" onClick={openUnpinModal}>
              <Icon name="unpin" />
              <span>{translate('Chat.Pinned.UnpinAll', pinnedIds?.length ?? 0, 'i')}</span>
            </Button>
          </div>
        )}
        {shown.restriction && (
          <div className={joinClassNames('messaging-disabled', !isSelectModeActive && 'shown')}>
            <span>{shown.restriction}</span>
          </div>
        )}
        {isMobile && shown.gate && shown.chatId && !isSelectModeActive && (
          <div className="footer-button">
            <ChatGateButton chatId={shown.chatId} gate={shown.gate} size="smaller" pill color="secondary" />
          </div>
        )}
      </div>
    );
  }

  // Calculated from `shown` as well, so the footer of a closing chat keeps its measures while it
  // slides out.
  const transforms = getComposerTransforms(windowWidth, shown.canPost, REM);
  // These are the two cases in which a button can take the place of the composer.
  const withBottomShift = Boolean(shown.gate) || shown.type === 'pinned';

  return (
    // biome-ignore lint/a11y: the chat that it brings back stands in the list as well
    <div
      ref={columnRef}
      id="MiddleColumn"
      className={joinClassNames(shown.hasTools && 'has-header-tools', 'mask-image-disabled')}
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
      onClick={isTablet && isLeftColumnShown ? handleClick : undefined}
      onTransitionEnd={handleTransitionEnd}
    >
      {isDesktop && (
        <div className="resize-handle" onMouseDown={resize.handleMouseDown} onDoubleClick={resize.handleDoubleClick} />
      )}
      <div
        className={joinClassNames(
          'column-background',
          background && !background.startsWith('#') && 'with-picture',
          background && isBackgroundBlurred && 'blurred',
          !background && !backgroundColor && 'chat-background',
          !shown.chatId && 'can-drag-window',
        )}
        style={background ? `--custom-background: ${background}` : undefined}
      />
      <div id="middle-column-portals" />
      {shown.chatId && shown.threadId && shown.type && (
        <div className="messages-layout" onDragEnter={dropArea.handleDragEnter}>
          <MiddleHeader
            chatId={shown.chatId}
            threadId={shown.threadId}
            messageListType={shown.type}
            isComments={shown.isComments}
            isReady={isReady}
            isMobile={isMobile}
            getCurrentPinnedIndexes={pinned.getCurrentPinnedIndexes}
            getLoadingPinnedId={pinned.getLoadingPinnedId}
            onFocusPinnedMessage={pinned.onFocusPinnedMessage}
          />
          <Transition
            name={shouldSkipHistoryAnimations ? 'none' : withInterfaceAnimations ? 'slide' : 'fade'}
            activeKey={currentTransitionKey}
            shouldCleanup
            cleanupExceptionKey={cleanupExceptionKey}
            onStop={handleSlideStop}
          >
            <MessageList
              key={getListKey(shown.chatId, shown.threadId, shown.type)}
              chatId={shown.chatId}
              threadId={shown.threadId}
              type={shown.type}
              isComments={shown.isComments}
              canPost={shown.canPost}
              hasTools={shown.hasTools}
              isReady={isReady}
              withBottomShift={withBottomShift}
              withDefaultBg={!customBackground && !backgroundColor}
              onFabToggle={onFabToggle}
              onNotchToggle={onNotchToggle}
              onPinnedIntersectionChange={pinned.onIntersectionChanged}
              getForceNextPinnedInHeader={pinned.getForceNextPinnedInHeader}
            />
            {renderFooter()}
          </Transition>
        </div>
      )}
      {SeenByModal && <SeenByModal isOpen={isSeenByModalOpen} />}
      <ConfirmPrompt
        isOpen={isUnpinModalOpen}
        title={translate('Chat.PanelUnpinAllMessages')}
        text={translate('Chat.UnpinAllMessagesConfirmation', pinnedIds?.length ?? 0, 'i')}
        confirmLabel={translate('DialogUnpin')}
        confirmHandler={handleUnpinAll}
        onClose={closeUnpinModal}
      />
    </div>
  );
};

/**
 * Names a list by all three parts, because one chat can have several lists. Chat 42 with thread 7
 * and type `pinned` gives `42-7-pinned`. The key also tells an open list from none.
 */
function getListKey(chatId: string, threadId: number, type: MessageListType) {
  return `${chatId}-${threadId}-${type}`;
}

/**
 * In a private chat both sides may unpin. In a group, members may unless this right is banned for
 * them, and an admin right still counts after such a ban. In a channel it takes the creator or an
 * admin with the right.
 */
function getCanUnpin(chat: AppChat) {
  return (
    isUserId(chat.id) ||
    Boolean(chat.isCreator) ||
    (!isChatChannel(chat) && !isUserRightBanned(chat, 'pinMessages')) ||
    getHasAdminRight(chat, 'pinMessages')
  );
}

export default memo(
  withGlobal<OwnProps>((global, { isMobile }): StateProps => {
    const theme = selectTheme(global);
    // A theme without saved settings gives an empty object, so the default background is used.
    const { background, backgroundColor, patternColor, isBlurred } = global.settings.themes[theme] ?? {};
    const { messageLists, isLeftColumnShown, selectedMessages, seenByModal, shouldSkipHistoryAnimations } =
      selectTabRecord(global);
    // The part that holds without a chat too. It is returned alone if no list is open, and then
    // all the chat props are undefined.
    const state: StateProps = {
      theme,
      customBackground: background,
      backgroundColor,
      patternColor,
      isBackgroundBlurred: isBlurred,
      leftColumnWidth: global.leftColumnWidth,
      isLeftColumnShown,
      isRightColumnShown: selectIsRightColumnShown(global, isMobile),
      isSelectModeActive: Boolean(selectedMessages),
      isSeenByModalOpen: Boolean(seenByModal),
      withInterfaceAnimations: selectIsPageTransitionEnabled(global),
      shouldSkipHistoryAnimations: Boolean(shouldSkipHistoryAnimations),
      currentTransitionKey: Math.max(0, messageLists.length - 1),
    };

    const list = selectCurrentMessageList(global);
    if (!list) return state;

    const { chatId, threadId, type } = list;
    // Can be undefined although the list is known, for example before the chat has been loaded.
    // The lines below have to allow for that.
    const chat = selectChat(global, chatId);
    const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
    const isComments = selectIsCommentsThread(global, chatId, threadId);
    const pinnedIds = selectPinnedIds(global, chatId, threadId);
    // True as well while the chat is unknown, since it can't be recognised as a forum yet.
    const isMessageThread = !isMainThread && !chat?.isForum;
    const hasDraftReply = Boolean(selectDraft(global, chatId, threadId)?.replyInfo);
    // The main thread of a forum is closed along with its general topic, except while the draft is
    // a reply.
    const isGeneralTopicClosed =
      isMainThread && !hasDraftReply && chat?.isForum && Boolean(chat.topics?.[GENERAL_TOPIC_ID]?.isClosed);
    // Some groups can be read without joining but accept messages from members alone.
    const mustJoin = Boolean(chat?.isNotJoined && chat.isJoinToSend);
    // An unknown chat counts as open for writing, so the composer isn't replaced by a restriction
    // while the chat loads. In a known chat, each of the three conditions can forbid writing by
    // itself.
    const canPost = (!chat || getCanPostInChat(chat, threadId, isComments)) && !mustJoin && !isGeneralTopicClosed;

    // The list of pinned messages never has a composer. It gets no `closedChat` either, because
    // the missing composer there is no restriction that needs a reason.
    return {
      ...state,
      chatId,
      threadId,
      messageListType: type,
      closedChat: canPost || type === 'pinned' ? undefined : chat,
      isComments,
      hasDraftReply,
      pinnedIds,
      topMessageId: isMessageThread ? threadId : undefined,
      hasPinned: isMessageThread || Boolean(type !== 'pinned' && pinnedIds?.length),
      canPost: canPost && type !== 'pinned',
      canUnpin: chat && getCanUnpin(chat),
      gate: selectChatGate(global, list),
      areChatSettingsLoaded: Boolean(chat?.settings),
      shouldLoadFullChat:
        chat && (isChatBasicGroup(chat) || isChatSuperGroup(chat)) && !selectChatFullInfo(global, chatId),
    };
  })(MiddleColumn),
);
