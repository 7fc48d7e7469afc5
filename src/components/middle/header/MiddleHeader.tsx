/*
 * Renders the header above the messages: a back button with the chat's info or a list title, the
 * pinned message bar, the action buttons, the audio player, and the panes for group calls and
 * reports. The stack of open message lists in the tab state drives it: its depth gives the key of
 * the slide animation and decides what the back button does. The header also requests the pinned
 * messages once the chat is ready. The signals about pinned messages are handed on unread, so
 * scrolling through pins does not render the whole header again.
 */
import { useConnectionStatus } from '../../../app/hooks/useConnectionStatus';
import Vexel, {
  memo,
  type Signal,
  scaleWithText,
  useDeferredEffect,
  useDesktopWindowDrag,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  useViewportSize,
  type VexelNode,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import {
  selectChat,
  selectIsCurrentUser,
  selectIsInSelectMode,
  selectPinnedIds,
  selectScheduledIds,
  selectTabRecord,
  selectThreadInfo,
  selectThreadParam,
} from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import {
  CHAT_MAIN_THREAD_ID,
  EDITABLE_INPUT_CSS_SELECTOR,
  SLIDE_TRANSITION_DURATION,
  TABLET_MAX_WIDTH,
} from '../../../shared/constants';
import { StoryViewerOrigin } from '../../../shared/enums';
import { isUserId } from '../../../shared/peerIds';
import type { AppConnectionState, AppTypingStatus } from '../../../shared/types';
import { GroupCallTopPane } from '../../calls';
import { openStatusStickerSet } from '../../common/helpers/openStatusStickerSet';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ProfileDoor from '../../common/profile/ProfileDoor';
import IconButton from '../../ui/IconButton';
import Transition from '../../ui/transitions/Transition';
import { useCoveredListKey } from '../column/useCoveredListKey';
import type { PinnedIndexes } from '../column/usePinnedMessage';
import AudioPlayer from './AudioPlayer';
import ChatReportPanel from './ChatReportPanel';
import HeaderActions from './HeaderActions';
import HeaderPinnedMessage from './HeaderPinnedMessage';
import './MiddleHeader.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  messageListType: MessageListType;
  isComments: boolean;
  isReady: boolean;
  isMobile: boolean;
  getCurrentPinnedIndexes: Signal<PinnedIndexes>;
  getLoadingPinnedId: Signal<number | undefined>;
  onFocusPinnedMessage: (messageId: number) => boolean;
};

type StateProps = {
  isLeftColumnShown: boolean;
  shouldSkipHistoryAnimations: boolean;
  /**
   * Applies to the whole chat, so it is also true while one of its topics is open.
   */
  isForum: boolean;
  canLoadPins: boolean;
  isChatWithSelf: boolean;
  typingStatus?: AppTypingStatus;
  currentTransitionKey: number;
  hasOtherLists: boolean;
  connectionState?: AppConnectionState;
  isSyncing: boolean;
  /**
   * Undefined while the number is unknown, and in the main thread, whose header shows no count.
   */
  messagesCount?: number;
};

const EMOJI_STATUS_SIZE_PX = 22;

const MiddleHeader = ({
  chatId,
  threadId,
  messageListType,
  isComments,
  isReady,
  isMobile,
  getCurrentPinnedIndexes,
  getLoadingPinnedId,
  onFocusPinnedMessage,
  isLeftColumnShown,
  shouldSkipHistoryAnimations,
  isForum,
  canLoadPins,
  isChatWithSelf,
  typingStatus,
  currentTransitionKey,
  hasOtherLists,
  connectionState,
  isSyncing,
  messagesCount,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const headerRef = usePersistentRef<HTMLDivElement>();
  // Time of the last accepted press. The initial 0 lets the first press through.
  const lastBackRef = usePersistentRef(0);
  const { isTablet } = useLayoutFlags();
  const { width: windowWidth } = useViewportSize();
  useDesktopWindowDrag(headerRef);

  // Topics of a forum get the full header like the main thread. Comments, replies, and pinned or
  // scheduled lists get a plain title, without the panes for calls and reports.
  const isMainView = messageListType === 'thread' && (threadId === CHAT_MAIN_THREAD_ID || isForum);
  const { connectionStatusText } = useConnectionStatus(translate, connectionState, isSyncing, true, false);

  // The flag `canLoadPins` drops while the state is not synced, so the pinned messages are
  // requested again after each new sync, besides each change of chat or thread.
  useDeferredEffect(() => {
    if (canLoadPins && isReady) getActions().loadPinnedMessages({ chatId, threadId });
  }, [chatId, threadId, canLoadPins, isReady]);

  // The transition removes slides that are no longer active, except for the one with this key.
  const coveredListKey = useCoveredListKey(currentTransitionKey);

  const handleBackClick = useStableCallback(() => {
    // Ignores a second press during the slide, which would go back two steps.
    const now = Date.now();
    if (now - lastBackRef.current < SLIDE_TRANSITION_DURATION) return;
    // Stored for accepted presses alone. If ignored ones counted too, repeated tapping would keep
    // the button blocked.
    lastBackRef.current = now;

    // The order of the cases matters: select mode is left first and the list stays open. Then a
    // tablet brings the chat list back before the chat is closed. If another list lies below, the
    // press returns to that one. Select mode is read from the state at the time of the press, so
    // it needs no prop.
    const isOnlyList = messageListType === 'thread' && !hasOtherLists;
    // The input has to lose the focus on mobile, or the on-screen keyboard could stay open during
    // the slide.
    if (isMobile) document.querySelector<HTMLElement>(EDITABLE_INPUT_CSS_SELECTOR)?.blur();
    if (selectIsInSelectMode(getGlobal())) {
      getActions().exitMessageSelectMode();
    } else if (isTablet && !isLeftColumnShown && isOnlyList) {
      getActions().toggleLeftColumn();
    } else if (isOnlyList) {
      // An undefined id closes the chat, as no other list is left to return to.
      getActions().openChat({ id: undefined }, { forceOnHeavyAnimation: true });
    } else {
      getActions().openPreviousChat();
    }
  });

  // The parameter changes the icon and the label, while `handleBackClick` works out the action by
  // itself. Both must agree: the cross is shown on a tablet with the chat list visible and no
  // other list open, which is the case where a press closes the chat.
  function renderBackButton(isClose = false) {
    return (
      <div className="back-button">
        <IconButton
          icon={isClose ? 'close' : 'arrow-left'}
          ariaLabel={translate(isClose ? 'Close' : 'AccDescrGoBack')}
          // On a tablet, a click anywhere on the chat brings it back over the list. The click on this button must not
          // do so.
          noFastClick={isTablet}
          shouldStopPropagation={isTablet}
          onClick={handleBackClick}
        />
      </div>
    );
  }

  // The check for undefined comes first, since 0 is a valid count with its own wording. Three
  // comments use the key `Comments` with the number, and none use `CommentsTitle`. In the chat
  // with oneself, scheduled messages are called reminders and have no number.
  function getListTitle() {
    if (messagesCount === undefined) return translate('Loading');
    if (messageListType === 'pinned') return translate('PinnedMessagesCount', messagesCount, 'i');
    if (messageListType === 'scheduled') {
      return isChatWithSelf ? translate('Reminders') : translate('messages', messagesCount, 'i');
    }
    const key = isComments ? 'Comments' : 'Replies';
    return messagesCount ? translate(key, messagesCount, 'i') : translate(`${key}Title`);
  }

  // Users and groups share most props, but not the click on the emoji status: it opens the premium
  // dialog for a user and the sticker set for a group. The connection text, if there is one, is
  // passed as the status with moving dots. Groups load full info and open media in the main thread
  // alone, not in a topic. The key gives each chat a fresh component.
  function renderInfo(): VexelNode {
    const infoProps = {
      typingStatus,
      status: connectionStatusText,
      withDots: Boolean(connectionStatusText),
      emojiStatusSize: EMOJI_STATUS_SIZE_PX,
      withStory: !isChatWithSelf,
      storyViewerOrigin: StoryViewerOrigin.MiddleHeaderAvatar,
      noRtl: true,
      avatarSize: 'medium',
    } as const;
    return isUserId(chatId) ? (
      <PrivateChatInfo
        key={chatId}
        userId={chatId}
        withFullInfo
        withMediaViewer
        withUpdatingStatus
        {...infoProps}
        onEmojiStatusClick={() => getActions().openPremiumModal({ fromUserId: chatId })}
      />
    ) : (
      <GroupChatInfo
        key={chatId}
        chatId={chatId}
        threadId={threadId}
        withFullInfo={threadId === CHAT_MAIN_THREAD_ID}
        withMediaViewer={threadId === CHAT_MAIN_THREAD_ID}
        withUpdatingStatus
        {...infoProps}
        onEmojiStatusClick={() => openStatusStickerSet(chatId)}
      />
    );
  }

  // The back button of the main view is needed if the window is narrow, with the limit scaled by
  // the text size, or if another list lies below. The key of the pinned message bar resets it for
  // each thread, so an open unpin dialog or a known position does not carry over to another one.
  return (
    // As a group, the header takes the focus when one of its buttons has gone, such as the one that opens the pinned
    // messages. Otherwise the focus would move to the button for calls, and the next key would press that.
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has default styles and a special layout
    <div ref={headerRef} className="MiddleHeader" role="group" dir={translate.isRtl ? 'rtl' : undefined}>
      <div className="header-row">
        <Transition
          name={shouldSkipHistoryAnimations ? 'none' : 'slideFade'}
          activeKey={currentTransitionKey}
          shouldCleanup
          cleanupExceptionKey={coveredListKey}
        >
          {isMainView ? (
            <div className="header-content">
              {(windowWidth <= scaleWithText(TABLET_MAX_WIDTH) || hasOtherLists) &&
                renderBackButton(isTablet && isLeftColumnShown && !hasOtherLists)}
              <ProfileDoor
                chatId={chatId}
                threadId={threadId}
                onOpen={() => getActions().openThreadWithInfo({ chatId, threadId })}
              >
                {renderInfo()}
              </ProfileDoor>
            </div>
          ) : (
            <div className="header-content">
              {renderBackButton()}
              <h3 dir="auto">{getListTitle()}</h3>
            </div>
          )}
        </Transition>
        {messageListType === 'thread' && (
          <HeaderPinnedMessage
            key={`${chatId}_${threadId}`}
            chatId={chatId}
            threadId={threadId}
            getCurrentPinnedIndexes={getCurrentPinnedIndexes}
            getLoadingPinnedId={getLoadingPinnedId}
            onFocusPinnedMessage={onFocusPinnedMessage}
          />
        )}
        <HeaderActions chatId={chatId} threadId={threadId} type={messageListType} isMobile={isMobile} />
      </div>
      <AudioPlayer />
      {isMainView && <GroupCallTopPane key={`call-${chatId}`} chatId={chatId} />}
      {isMainView && <ChatReportPanel key={`report-${chatId}`} chatId={chatId} />}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, messageListType }): StateProps => {
    const { messageLists, isLeftColumnShown, shouldSkipHistoryAnimations } = selectTabRecord(global);
    const chat = selectChat(global, chatId);
    const isForum = Boolean(chat?.isForum);
    return {
      isLeftColumnShown,
      shouldSkipHistoryAnimations: Boolean(shouldSkipHistoryAnimations),
      isForum,
      canLoadPins: Boolean(
        global.isSynced && chat && !chat.isRestricted && (isForum || threadId === CHAT_MAIN_THREAD_ID),
      ),
      isChatWithSelf: selectIsCurrentUser(global, chatId),
      typingStatus: selectThreadParam(global, chatId, threadId, 'typingStatus'),
      currentTransitionKey: Math.max(0, messageLists.length - 1),
      hasOtherLists: messageLists.length > 1,
      connectionState: global.connectionState,
      isSyncing: Boolean(global.isSyncing || global.isFetchingDifference),
      messagesCount: countMessages(),
    };

    // For pinned and scheduled lists, undefined means that the ids are not known yet and leads to
    // the loading title. A thread without info counts as 0 instead, so it gets the title without a
    // number at once.
    function countMessages() {
      if (messageListType === 'pinned') return selectPinnedIds(global, chatId, threadId)?.length;
      if (messageListType === 'scheduled') return selectScheduledIds(global, chatId, threadId)?.length;
      return threadId === CHAT_MAIN_THREAD_ID
        ? undefined
        : (selectThreadInfo(global, chatId, threadId)?.messagesCount ?? 0);
    }
  })(MiddleHeader),
);
