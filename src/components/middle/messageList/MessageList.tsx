/*
 * Shows the messages of a chat or thread, or what stands in their place when there are none to
 * show. The global state comes in through `withGlobal`; the ids are then ordered, possibly cut to
 * a part and grouped, and `renderContent` picks a restriction text, an empty state, a loading sign
 * or the message content. Hooks for scrolling and for filling the view work on the same container
 * element. Their order matters, since the groups are built from the shown ids and not from all
 * loaded ones.
 */
import Vexel, {
  memo,
  startHeavyAnimation,
  useEffectWithPrevious,
  useImmediateEffect,
  useKeyboardShortcuts,
  useLatestValueRef,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { isChatChannel, isChatSuperGroup, isNonBotServiceUserId } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectChatMessage,
  selectFirstUnreadId,
  selectFocusedMessageId,
  selectIsCurrentUser,
  selectIsViewportNewest,
  selectMessageIdsByListType,
  selectMessagesByListType,
  selectPerformanceSetting,
  selectReadingPlace,
  selectTabRecord,
  selectThreadInfo,
} from '../../../global/selectors';
import type { MessageListType, ReadingPlace } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { ANIMATION_END_DELAY, CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import { scheduleAtTickEnd } from '../../../shared/schedulers';
import type { AppMessage, AppRestrictionReason } from '../../../shared/types';
import { preventMessageInputBlur } from '../../ui/helpers/preventMessageInputBlur';
import Loading from '../../ui/placeholders/Loading';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';
import {
  selectWantedLanguages,
  useMessageLanguages,
  type WantedLanguages,
} from '../message/translation/useMessageLanguages';
import EmptyList, { isFirstNote } from './emptyList/EmptyList';
import { groupMessages } from './groupMessages';
import MessageListContent from './MessageListContent';
import { getMessageIdsFromSelection } from './markedMessages';
import SponsoredMessage from './sponsored/SponsoredMessage';
import { useFilledView } from './useFilledView';
import { useGradualIds } from './useGradualIds';
import { useGuestNews } from './useGuestNews';
import { useListScroll } from './useListScroll';
import { useMessageGroups, useOrderedIds } from './useMessageGroups';
import { useReactionCounts } from './useReactionCounts';
import { useShownStories } from './useShownStories';
import { useStickyDateHeaders } from './useStickyDateHeaders';
import { useUnreadDivider } from './useUnreadDivider';
import { useViewCounters } from './useViewCounters';
import './MessageList.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  type: MessageListType;
  isComments: boolean;
  canPost: boolean;
  /** The header has a second row that covers the top of the list. */
  hasTools: boolean;
  /** The transition that opened the list has ended. */
  isReady: boolean;
  withBottomShift: boolean;
  withDefaultBg: boolean;
  onFabToggle: (isShown: boolean) => void;
  onNotchToggle: (isShown: boolean) => void;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
  getForceNextPinnedInHeader: () => boolean;
};

type StateProps = {
  isChatLoaded?: boolean;
  isRestricted?: boolean;
  restrictionReason?: AppRestrictionReason;
  isChannelChat?: boolean;
  isForum?: boolean;
  /** The user reads the chat without being a member. */
  isGuest?: boolean;
  isChatWithSelf?: boolean;
  isRepliesChat?: boolean;
  /**
   * Undefined means that no slice is loaded yet. An empty array counts as loaded and must not lead
   * to the loading sign.
   */
  messageIds?: number[];
  messagesById?: Record<number, AppMessage>;
  /** Shown alone until the other messages are loaded. */
  lastMessage?: AppMessage;
  firstUnreadId?: number;
  isViewportNewest?: boolean;
  focusingId?: number;
  /**
   * Undefined as long as the full chat info is missing, so only false tells that no chat is
   * linked.
   */
  hasLinkedChat?: boolean;
  isEmptyThread?: boolean;
  /** The buttons that lead to unread mentions and reactions are shown. */
  hasCounters?: boolean;
  isSelectModeActive?: boolean;
  noMessageSendingAnimation?: boolean;
  wantedLanguages?: WantedLanguages;
};

const SELECT_MODE_DURATION_MS = 200;

const MessageList = ({
  chatId,
  threadId,
  type,
  isComments,
  canPost,
  hasTools,
  isReady,
  withBottomShift,
  withDefaultBg,
  onFabToggle,
  onNotchToggle,
  onPinnedIntersectionChange,
  getForceNextPinnedInHeader,
  isChatLoaded,
  isRestricted,
  restrictionReason,
  isChannelChat = false,
  isForum,
  isGuest = false,
  isChatWithSelf = false,
  isRepliesChat = false,
  messageIds: storedIds,
  messagesById,
  lastMessage,
  firstUnreadId,
  isViewportNewest = false,
  focusingId,
  hasLinkedChat,
  isEmptyThread = false,
  hasCounters = false,
  isSelectModeActive = false,
  noMessageSendingAnimation = false,
  wantedLanguages,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  const initialPlaceRef = usePersistentRef<ReadingPlace>();
  // The place is read without a subscription and kept once it is set, so places saved while
  // scrolling don't change where this list started. Only threads save a place, hence 'end' for the
  // other types.
  initialPlaceRef.current ??= type === 'thread' ? selectReadingPlace(getGlobal(), chatId, threadId) : 'end';

  const isByDate = type === 'scheduled' || chatId === SERVICE_NOTIFICATIONS_USER_ID;
  const messageIds = useOrderedIds(storedIds, type === 'thread' && !isByDate ? messagesById : undefined);

  const memoFirstUnreadIdRef = useLatestValueRef(firstUnreadId);
  const memoUnreadDividerBeforeIdRef = useUnreadDivider(messageIds, firstUnreadId, focusingId);
  // From here on there are two id lists. `shownIds` can be a part of `messageIds`: scrolling and
  // grouping work with the shown ids, loading and counters with all loaded ones. A focused message
  // turns this off, since it might be among those still waiting.
  const shownIds = useGradualIds(messageIds, {
    initialPlace: initialPlaceRef.current,
    firstUnreadId,
    isDisabled: type !== 'thread' || Boolean(focusingId),
  });
  // Sorting by date wins: a pinned list is sorted by 'id', but by 'date' in the service
  // notifications chat. A comment thread with id 42 passes 42 as `topMessageId`, while forums and
  // the main thread pass none.
  const messageGroups = useMessageGroups({
    messageIds: shownIds,
    messagesById,
    sortedBy: isByDate ? 'date' : type === 'pinned' ? 'id' : undefined,
    topMessageId: isForum || threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId,
    isChatWithSelf,
    dividerBeforeIdRef: memoUnreadDividerBeforeIdRef,
  });

  // If the last message has been shown alone, the others fade in around it.
  const shouldAnimateAppearanceRef = usePersistentRef(Boolean(lastMessage));
  // The flag has to last through the render in which the ids arrive, because `renderContent` reads
  // it further down; cleared at once, it would skip the fade-in. The dependency is just whether
  // ids exist, so later slices don't run this again.
  useImmediateEffect(() => {
    if (!messageIds) return;
    scheduleAtTickEnd(() => {
      shouldAnimateAppearanceRef.current = false;
    });
  }, [Boolean(messageIds)]);

  const { isScrolled, updateStickyDates, settleStickyDates } = useStickyDateHeaders();
  const { handleScroll, handleResize } = useListScroll({
    containerRef,
    messageIds: shownIds,
    isViewportNewest,
    hasTools,
    focusingId,
    memoFirstUnreadIdRef,
    noAnimation: noMessageSendingAnimation,
    isComposerVisible: canPost && !isSelectModeActive,
    initialPlace: initialPlaceRef.current,
    onPlaced: (container) => settleStickyDates(container, hasTools),
    onScroll: (container) => updateStickyDates(container, hasTools),
    onRest: () => {
      if (getForceNextPinnedInHeader() && !selectTabRecord(getGlobal()).focusedMessage?.messageId) {
        onPinnedIntersectionChange({ hasScrolled: true });
      }
    },
    onPlaceChange: (place) => {
      if (type === 'thread') getActions().setReadingPlace({ chatId, threadId, place });
    },
  });

  // Filling the view is also off when `withGlobal` has returned an empty object, because
  // `isChatLoaded` is then undefined.
  const canLoad = isChatLoaded && !isRestricted && !focusingId && type === 'thread';
  useFilledView({ chatId, threadId }, containerRef, messageIds, Boolean(canLoad));

  useEffectWithPrevious(
    ([wasActive]) => {
      // The first run has no previous value, so opening a list isn't taken for a switch of select
      // mode.
      if (wasActive !== undefined) startHeavyAnimation(SELECT_MODE_DURATION_MS + ANIMATION_END_DELAY);
    },
    [isSelectModeActive],
  );

  useKeyboardShortcuts({ 'Mod+C': isSelectModeActive ? undefined : copyMarkedMessages });

  useViewCounters(chatId, messageIds, type !== 'scheduled' && threadId === CHAT_MAIN_THREAD_ID);
  useShownStories(chatId, messageIds, type !== 'scheduled');

  useMessageLanguages(chatId, messageIds, isReady && type === 'thread' ? wantedLanguages : undefined);
  useReactionCounts(chatId, messageIds, type !== 'scheduled');
  useGuestNews(chatId, isGuest);

  const isPrivate = isUserId(chatId);
  // In a group `withUsers` is true and `noAvatars` false; in a private chat with someone else it
  // is the reverse. The chat with oneself and the replies chat turn `withUsers` on, but a channel
  // still gets `noAvatars`.
  const withUsers = Boolean((!isPrivate && !isChannelChat) || isChatWithSelf || isRepliesChat);
  const noAvatars = !withUsers || isChannelChat;

  // The order of the checks matters: a restriction hides even messages that are loaded, and a lone
  // first note becomes part of the empty state before the content could list it.
  function renderContent() {
    if (isRestricted) {
      return (
        <div className="empty">
          <p className="restriction">
            {restrictionReason?.text ??
              translate(isChannelChat ? 'This is a private channel' : 'This is a private chat')}
          </p>
        </div>
      );
    }

    const firstNote = findFirstNote(messageIds, messagesById, lastMessage);
    // Without the test of `messageIds`, a chat that is still loading would have no groups either
    // and would look empty.
    if (firstNote || (messageIds && !messageGroups)) {
      return <EmptyList chatId={chatId} threadId={threadId} type={type} canPost={canPost} firstNote={firstNote} />;
    }

    const shownGroups = messageGroups ?? (lastMessage && groupMessages([lastMessage]));
    if (!shownGroups) return <Loading color="white" backgroundColor="dark" />;
    // `isStartShown` compares the arrays themselves and not their contents, so it relies on
    // `useGradualIds` handing back the same array once all messages are shown. The appearance
    // animation needs both real groups and the flag: the last message shown alone doesn't fade in,
    // and the animation belongs to the render that first brings the others.
    return (
      <MessageListContent
        chatId={chatId}
        threadId={threadId}
        type={type}
        messageIds={shownIds ?? [lastMessage!.id]}
        isStartShown={shownIds === messageIds}
        messageGroups={shownGroups}
        isViewportNewest={isViewportNewest}
        isUnread={Boolean(firstUnreadId)}
        isComments={isComments}
        isEmptyThread={isEmptyThread}
        withUsers={withUsers}
        noAvatars={noAvatars}
        containerRef={containerRef}
        memoUnreadDividerBeforeIdRef={memoUnreadDividerBeforeIdRef}
        memoFirstUnreadIdRef={memoFirstUnreadIdRef}
        isReady={isReady}
        hasLinkedChat={hasLinkedChat}
        noAppearanceAnimation={!messageGroups || !shouldAnimateAppearanceRef.current}
        onFabToggle={onFabToggle}
        onNotchToggle={onNotchToggle}
        onPinnedIntersectionChange={onPinnedIntersectionChange}
        onResize={handleResize}
      />
    );
  }

  // The container is rendered in all states, even for a restriction or while loading, so the ref
  // that the hooks share stays on one element.
  return (
    <div
      ref={containerRef}
      className={joinClassNames(
        'MessageList custom-scroll',
        noAvatars && 'no-avatars',
        !canPost && 'no-composer',
        type === 'pinned' && 'type-pinned',
        withBottomShift && 'with-bottom-shift',
        withDefaultBg && 'with-default-bg',
        hasCounters && 'beside-counters',
        isSelectModeActive && 'select-mode-active',
        isScrolled && 'scrolled',
        !isReady && 'is-animating',
      )}
      onScroll={handleScroll}
      onMouseDown={preventMessageInputBlur}
    >
      {renderContent()}
      {isChannelChat && type === 'thread' && threadId === CHAT_MAIN_THREAD_ID && (
        <SponsoredMessage
          key={`ad-${chatId}`}
          chatId={chatId}
          containerRef={containerRef}
          isReady={isReady}
          isVisible={isViewportNewest && Boolean(messageGroups)}
        />
      )}
    </div>
  );
};

/** Returns the only message of the chat if it just tells that the user can begin to write. */
function findFirstNote(
  messageIds: readonly number[] | undefined,
  messagesById: Record<number, AppMessage> | undefined,
  lastMessage: AppMessage | undefined,
) {
  // With loaded ids, a sole message counts if it is found: [7] gives `messagesById[7]`, while [7,
  // 8] gives undefined in the end. Before that `lastMessage` decides, so the empty state needn't
  // wait for the slice.
  const message = messageIds ? messageIds.length === 1 && messagesById?.[messageIds[0]] : lastMessage;
  return message && isFirstNote(message) ? message : undefined;
}

/** Copies selected messages with the names of their authors, which the browser would leave out. */
function copyMarkedMessages(event: KeyboardEvent) {
  const messageIds = getMessageIdsFromSelection();
  // With fewer than two messages the event goes on and the browser copies the marked text itself.
  // From two on, its own copy has to be stopped.
  if (!messageIds || messageIds.length < 2) return;
  event.preventDefault();
  getActions().copyMessagesByIds({ messageIds });
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, type }): StateProps => {
    // If the chat or the first message of a thread outside a forum is missing, the result is an
    // empty object. With neither ids nor a last message, the list then shows the loading sign.
    const chat = selectChat(global, chatId);
    const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
    // A thread isn't shown before its first message, which is loaded together with the first slice.
    if (!chat || (!isMainThread && !chat.isForum && !selectChatMessage(global, chatId, threadId))) return {};

    const messageIds = selectMessageIdsByListType(global, chatId, threadId, type);
    const focusingId = selectFocusedMessageId(global, chatId, threadId);
    const { lastMessage } = chat;
    // The last message can stand in for the list just when the list is expected to open at its
    // end; unread messages or a focused one may move the start elsewhere. One with a `groupedId`
    // is left out because the rest of its group would be missing.
    const canShowLastMessage =
      isMainThread &&
      type === 'thread' &&
      !messageIds &&
      !chat.unreadCount &&
      !focusingId &&
      lastMessage &&
      !lastMessage.groupedId;
    const fullInfo = selectChatFullInfo(global, chatId);

    // Lists of a type other than 'thread' are reported as being at the newest slice. A thread
    // without any info counts as empty, like one with a count of 0.
    return {
      isChatLoaded: true,
      isRestricted: chat.isRestricted,
      restrictionReason: chat.restrictionReason,
      isChannelChat: isChatChannel(chat),
      isForum: chat.isForum,
      isGuest: chat.isNotJoined && !chat.isRestricted && (isChatChannel(chat) || isChatSuperGroup(chat)),
      isChatWithSelf: selectIsCurrentUser(global, chatId),
      isRepliesChat: isNonBotServiceUserId(chatId),
      messageIds,
      messagesById: selectMessagesByListType(global, chatId, type),
      lastMessage: canShowLastMessage ? lastMessage : undefined,
      // Scheduled messages have their own ids, which can't be compared with that of an unread message.
      firstUnreadId: type === 'scheduled' ? undefined : selectFirstUnreadId(global, chatId, threadId),
      isViewportNewest: type !== 'thread' || selectIsViewportNewest(global, chatId, threadId),
      focusingId,
      hasLinkedChat: fullInfo && Boolean(fullInfo.linkedChatId),
      isEmptyThread: !selectThreadInfo(global, chatId, threadId)?.messagesCount,
      hasCounters: type === 'thread' && isMainThread && Boolean(chat.unreadReactionsCount || chat.unreadMentionsCount),
      isSelectModeActive: Boolean(selectTabRecord(global).selectedMessages),
      wantedLanguages: selectWantedLanguages(global, chatId),
      noMessageSendingAnimation: !selectPerformanceSetting(global, 'messageSendingAnimations'),
    };
  })(MessageList),
);
