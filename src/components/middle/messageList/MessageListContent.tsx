/*
 * Renders the grouped messages with their date headers, the unread divider and the note on the
 * start of a thread. Each date group becomes an `article`; its sender groups are flattened into
 * entries, where `renderEntry` adds the notes around an item and `renderItem` chooses between a
 * message and an action row. Rendering counts `appearanceOrder` down on the way, so each item has
 * to pass through `renderItem` once and in list order. What the messages share travels in the
 * `list` object from `useListContext`.
 */
import Vexel, {
  memo,
  type Ref,
  useDeferredEffect,
  useLatestValueRef,
  usePersistentRef,
  usePreviousValue,
  useSharedResizeObserver,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { isLocalServiceNotification } from '../../../global/helpers';
import { getMessageOriginalId } from '../../../global/helpers/keys';
import { selectChat } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, SCHEDULED_WHEN_ONLINE } from '../../../shared/constants';
import { formatHumanDate } from '../../../shared/formats/dateFormats';
import { isUserId } from '../../../shared/peerIds';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppMessage } from '../../../shared/types';
import { makePressable } from '../../common/helpers/makePressable';
import { preventMessageInputBlur } from '../../ui/helpers/preventMessageInputBlur';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';
import ActionMessage from '../message/content/action/ActionMessage';
import Message from '../message/Message';
import MessageListBotInfo from './emptyList/MessageListBotInfo';
import { isAlbum, isServiceRow, type MessageAlbum, type MessageDateGroup, type SenderGroup } from './groupMessages';
import { type ListChat, selectListChat, useListContext } from './listContext';
import { useEndReports } from './useEndReports';
import { useHistoryTriggers } from './useHistoryTriggers';
import { useListObservers } from './useListObservers';

type OwnProps = {
  chatId: string;
  threadId: number;
  type: MessageListType;
  messageIds: readonly number[];
  /** All loaded messages are rendered. Otherwise, older ones are added in the next frames. */
  isStartShown: boolean;
  messageGroups: readonly MessageDateGroup[];
  isViewportNewest: boolean;
  isUnread: boolean;
  isComments: boolean;
  isEmptyThread: boolean;
  withUsers: boolean;
  noAvatars: boolean;
  containerRef: Ref<HTMLDivElement | undefined>;
  memoUnreadDividerBeforeIdRef: Ref<number | undefined>;
  memoFirstUnreadIdRef: Ref<number | undefined>;
  isReady: boolean;
  hasLinkedChat?: boolean;
  noAppearanceAnimation: boolean;
  onFabToggle: (isShown: boolean) => void;
  onNotchToggle: (isShown: boolean) => void;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
  onResize: () => void;
};

/**
 * The rest parameter gathers the chat data selected by `withGlobal`, which is later spread into
 * the list context. An own prop that isn't destructured by name would slip into `listChat` as
 * well.
 */
const MessageListContent = ({
  chatId,
  threadId,
  type,
  messageIds,
  isStartShown,
  messageGroups,
  isViewportNewest,
  isUnread,
  isComments,
  isEmptyThread,
  withUsers,
  noAvatars,
  containerRef,
  memoUnreadDividerBeforeIdRef,
  memoFirstUnreadIdRef,
  isReady,
  hasLinkedChat,
  noAppearanceAnimation,
  onFabToggle,
  onNotchToggle,
  onPinnedIntersectionChange,
  onResize,
  ...listChat
}: OwnProps & ListChat) => {
  const translate = useTranslateFunction();
  const contentRef = usePersistentRef<HTMLDivElement>();
  const isReadyRef = useLatestValueRef(isReady);
  // The function keeps its identity while the ref behind it follows `isReady`, so the end of the
  // transition doesn't by itself change the list context for the messages.
  const getIsMessageListReady = useStableCallback(() => isReadyRef.current);
  const previousIds = usePreviousValue(messageIds);

  const observers = useListObservers({
    chatId,
    threadId,
    type,
    containerRef,
    memoFirstUnreadIdRef,
    onPinnedIntersectionChange,
  });
  const { withHistoryTriggers, backwardsTriggerRef, forwardsTriggerRef } = useHistoryTriggers({
    chatId,
    threadId,
    type,
    containerRef,
    messageIds,
    isStartShown,
    isViewportNewest,
  });
  const fabTriggerRef = useEndReports({
    containerRef,
    messageIds,
    isViewportNewest,
    isUnread,
    isReady,
    onFabToggle,
    onNotchToggle,
  });
  useSharedResizeObserver(contentRef, onResize);

  const { isForum } = listChat;
  useDeferredEffect(() => {
    if (isForum && !selectChat(getGlobal(), chatId)?.listedTopicIds) getActions().loadTopics({ chatId });
  }, [isForum, chatId]);

  const isScheduled = type === 'scheduled';
  // The comparison is strict because `hasLinkedChat` can be undefined, and a channel then still
  // has `noComments` false. The main thread of a group gives `noComments` true and `noReplies`
  // false; a channel with a linked chat gives the reverse.
  const noComments = hasLinkedChat === false || !listChat.isChannel;
  const list = useListContext({
    ...listChat,
    ...observers,
    threadId,
    messageListType: type,
    noAvatars,
    noComments,
    noReplies: !noComments || threadId !== CHAT_MAIN_THREAD_ID || isScheduled,
    memoFirstUnreadIdRef,
    getIsMessageListReady,
    onPinnedIntersectionChange,
  });
  // With [1, 2, 3] before and [1, 2, 3, 4] now, the second to last id is 3 and matches the old
  // end, so 4 was added alone. The length check covers an empty old list: a single new id would
  // give undefined on both sides and pass as equal.
  const isOneAdded = Boolean(previousIds?.length) && messageIds.at(-2) === previousIds!.at(-1);
  const lastGroup = messageGroups.at(-1)?.senderGroups.at(-1);
  const lastItem = lastGroup?.at(-1);

  // The newest message appears first, and the others follow one after the other.
  let appearanceOrder = noAppearanceAnimation ? 0 : countItems(messageGroups);

  // With 5 items to animate, the counter is lowered before use, so the first item gets 4 and the
  // last one 0. Without the animation it starts at 0, and the negative values are raised to 0.
  function renderItem(item: AppMessage | MessageAlbum, index: number, group: SenderGroup) {
    const album = isAlbum(item) ? item : undefined;
    const message = isAlbum(item) ? item.mainMessage : item;
    const isLastInList = item === lastItem;
    const key = getEntryKey(message);
    const commonProps = {
      key,
      message,
      list,
      // The order is 0 for all messages that don't have to wait. If it differed, each new slice would render every
      // message again.
      appearanceOrder: Math.max(0, --appearanceOrder),
      isJustAdded: isLastInList && isOneAdded,
      isLastInList,
    };

    // An action row has no avatar, name or group edges, so it is used only for a message that is
    // alone in its sender group.
    if (!album && group.length === 1 && isServiceRow(message)) {
      return <ActionMessage {...commonProps} />;
    }

    const isFirstInGroup = index === 0;
    const isLastInGroup = index === group.length - 1;
    // Grouped documents are separate items, unlike an album, so their edges are found by comparing
    // neighbours. Group ids A, A, B give a first document at indexes 0 and 2 and a last one at 1
    // and 2. Beyond the ends the neighbour is undefined, which differs from any set id.
    const documentGroupId = album ? undefined : message.groupedId;
    const isThreadTop = isComments && message.id === threadId;
    return (
      <Message
        {...commonProps}
        album={album}
        withAvatar={isLastInGroup && withUsers && !message.isOutgoing && !isThreadTop}
        withSenderName={isFirstInGroup && withUsers && !message.isOutgoing}
        isFirstInGroup={isFirstInGroup}
        isLastInGroup={isLastInGroup}
        isFirstInDocumentGroup={Boolean(documentGroupId) && getDocumentGroupId(group[index - 1]) !== documentGroupId}
        isLastInDocumentGroup={Boolean(documentGroupId) && getDocumentGroupId(group[index + 1]) !== documentGroupId}
      />
    );
  }

  function renderEntry(item: AppMessage | MessageAlbum, index: number, group: SenderGroup): VexelNode[] {
    // All ids of an album are needed, since the first unread message can be any part of it. With
    // the main message alone, the divider could be lost.
    const ids = isAlbum(item) ? item.messages.map(({ id }) => id) : [item.id];
    const isFirstUnread = memoUnreadDividerBeforeIdRef.current && ids.includes(memoUnreadDividerBeforeIdRef.current);
    return [
      isFirstUnread && (
        <div
          key="unread-messages"
          className="unread-divider local-action-message"
          data-first-unread-id={memoUnreadDividerBeforeIdRef.current}
        >
          <span>{translate('UnreadMessages')}</span>
        </div>
      ),
      renderItem(item, index, group),
      !isScheduled && ids.includes(threadId) && (
        <div key="discussion-started" className="local-action-message">
          <span>{translate(getThreadStartKey(isEmptyThread, isComments))}</span>
        </div>
      ),
    ].filter(Boolean);
  }

  // Entries of all sender groups become direct children of their day's `article`, so a message
  // that moves to another sender group of that day keeps both its parent and its key.
  return (
    <div ref={contentRef} className="messages-container" role="feed" vexelFastList>
      {withHistoryTriggers && <div key="backwards-trigger" ref={backwardsTriggerRef} className="backwards-trigger" />}
      {type === 'thread' && isUserId(chatId) && (
        <MessageListBotInfo key={`bot-info-${chatId}`} chatId={chatId} isInMessageList />
      )}
      {messageGroups.map(({ originalDate, datetime, senderGroups }) => (
        <article
          key={datetime}
          className="message-date-group"
          aria-label={formatDateHeader(translate, originalDate, datetime, isScheduled)}
          onMouseDown={preventMessageInputBlur}
          vexelFastList
        >
          {renderDateHeader(translate, originalDate, datetime, isScheduled)}
          {senderGroups.flatMap((group) => group.flatMap((item, index) => renderEntry(item, index, group)))}
        </article>
      ))}
      {withHistoryTriggers && <div key="forwards-trigger" ref={forwardsTriggerRef} className="forwards-trigger" />}
      <div key="fab-trigger" ref={fabTriggerRef} className="fab-trigger" />
    </div>
  );
};

/** Returns the key of a message's entry. It stays the same when the message has been sent and gets its final id. */
function getEntryKey(message: AppMessage) {
  const originalId = getMessageOriginalId(message);
  // Service notifications that the client adds itself can have equal ids.
  return isLocalServiceNotification(message) ? `${message.date}_${originalId}` : originalId;
}

/**
 * Gives undefined for an album too, so a document next to one is at the edge of its group.
 */
function getDocumentGroupId(item: AppMessage | MessageAlbum | undefined) {
  return item && !isAlbum(item) ? item.groupedId : undefined;
}

/**
 * `flat` opens the sender groups but not the albums. Three messages and one album make 4, which is
 * also the number of `renderItem` calls that lower the order.
 */
function countItems(messageGroups: readonly MessageDateGroup[]) {
  return messageGroups.reduce((sum, { senderGroups }) => sum + senderGroups.flat().length, 0);
}

function getThreadStartKey(isEmpty: boolean, isComments: boolean) {
  if (!isEmpty) return 'DiscussionStarted';
  return isComments ? 'NoComments' : 'NoReplies';
}

/** Renders the date above the messages of a day. A press on it opens the calendar. */
function renderDateHeader(translate: TranslateFunction, originalDate: number, datetime: number, isScheduled: boolean) {
  // Scheduled lists don't pass this on, and they leave out the 'interactive' class under the same
  // condition, so the two have to change together.
  const openCalendar = () => getActions().openHistoryCalendar({ selectedAt: datetime });
  return (
    <div key="date-header" className={joinClassNames('sticky-date', !isScheduled && 'interactive')}>
      <span dir="auto" {...makePressable(isScheduled ? undefined : openCalendar)}>
        {formatDateHeader(translate, originalDate, datetime, isScheduled)}
      </span>
    </div>
  );
}

function formatDateHeader(translate: TranslateFunction, originalDate: number, datetime: number, isScheduled: boolean) {
  if (!isScheduled) return formatHumanDate(translate, datetime);
  // The stored date is compared before anything is formatted, because this value is a marker and
  // not a day that could be shown.
  return originalDate === SCHEDULED_WHEN_ONLINE
    ? translate('MessageScheduledUntilOnline')
    : translate('MessageScheduledOn', formatHumanDate(translate, datetime, undefined, true));
}

/**
 * Just the chat data is selected here; ids and groups come from the parent, which has already
 * ordered and cut them.
 */
export default memo(
  withGlobal<OwnProps>((global, { chatId }): ListChat => selectListChat(global, chatId))(MessageListContent),
);
