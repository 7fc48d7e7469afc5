/*
 * Keeps the read state of chats, threads, topics and mentions in step with what the user has seen,
 * and tells the server of it. Marks for a message list change the counters at once, while the call
 * to the server goes through one shared pending mark that a timer, or a mark for another thread,
 * sends off. Mentions are held as a list of ids on the chat, which `fetchUnreadMentions` extends
 * and the marking actions shorten. Since a mention can be seen while such a list is on its way,
 * each running request keeps its own set of ids seen meanwhile.
 */
import { callApi } from '../../../app/callApi';
import { dedupe, indexByKey } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { addActionHandler, getGlobal, setGlobal } from '../..';
import {
  addChatMessagesById,
  addFoundPeers,
  updateChatEntry,
  updateThreadInfo,
  updateTopicEntry,
} from '../../reducers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentChat,
  selectCurrentMessageList,
  selectFirstUnreadId,
  selectThreadInfo,
  selectViewportIds,
} from '../../selectors';
import type { GlobalState } from '../../types';

export interface ReadMarkActions {
  /** Of the thread that the tab shows: the counters change at once, the server hears of it when the user comes to rest. */
  markMessageListRead: { maxId: number; tabId?: number };
  /** Their contents: mentions that were seen, voice messages that were played. */
  markMessagesRead: { messageIds: number[]; tabId?: number };
  /**
   * Adds to the list of the chat; `offsetId` goes to the server as it is.
   */
  fetchUnreadMentions: { chatId: string; offsetId?: number };
  /**
   * Takes the ids off the list of the current chat and reports their contents as read.
   */
  markMentionsRead: { messageIds: number[]; tabId?: number };
  /**
   * Goes to the first listed mention and leaves it in the list.
   */
  focusNextMention: { tabId?: number } | undefined;
  readAllMentions: { tabId?: number } | undefined;
}

/**
 * Counts from the latest mark, as each new one for the same thread starts the wait again.
 */
const READ_MARK_DELAY_MS = 500;

type ReadMark = { chatId: string; threadId: number; maxId: number };

/** The furthest mark, as long as more may follow. */
let pendingMark: (ReadMark & { timer: ReturnType<typeof setTimeout> }) | undefined;

/**
 * Holds one mark at a time. Marks 120 and then 110 for one thread within the delay end in a single
 * call with 120.
 */
function sendReadMarkLater(mark: ReadMark) {
  const isSameThread = pendingMark?.chatId === mark.chatId && pendingMark.threadId === mark.threadId;
  // The mark of another thread goes out now. Were it still pending below, its `maxId` would be
  // mixed into that of the new thread.
  if (!isSameThread) sendPendingMark();
  clearTimeout(pendingMark?.timer);
  // Who scrolls back has still read what stands below.
  const maxId = Math.max(mark.maxId, pendingMark?.maxId ?? 0);
  pendingMark = { ...mark, maxId, timer: setTimeout(sendPendingMark, READ_MARK_DELAY_MS) };
}

/**
 * Runs from the timer and also directly when the thread changes, hence the check for an empty mark
 * and the clearing of the timer.
 */
function sendPendingMark() {
  if (!pendingMark) return;
  const { timer, chatId, threadId, maxId } = pendingMark;
  clearTimeout(timer);
  // Emptied before the call, so that the same mark is not sent twice.
  pendingMark = undefined;

  // Looked up at the time of sending, as the state may have changed during the delay. If the chat
  // is gone, the mark is dropped.
  const chat = selectChat(getGlobal(), chatId);
  if (chat) void callApi('markMessageListRead', { chat, threadId, maxId });
}

// Drops the mark unsent; otherwise the timer would still fire after the reset.
addActionHandler('reset', () => {
  clearTimeout(pendingMark?.timer);
  pendingMark = undefined;
});

addActionHandler('markMessageListRead', (global, _actions, { maxId, tabId }) => {
  const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
  const chat = chatId && selectChat(global, chatId);
  if (!chat || !threadId) return undefined;

  // Comes before all the early returns below, so the server hears of the mark even when no counter
  // changes here.
  sendReadMarkLater({ chatId: chat.id, threadId, maxId });
  const newGlobal = chat.id === SERVICE_NOTIFICATIONS_USER_ID ? readServiceNotifications(global, maxId) : global;
  // A thread outside a forum keeps just its own read position, which does not move back; the
  // counter of the chat stays as it is.
  if (threadId !== CHAT_MAIN_THREAD_ID && !chat.isForum) {
    const { lastReadInboxMessageId = 0 } = selectThreadInfo(global, chat.id, threadId) ?? {};
    return updateThreadInfo(newGlobal, chat.id, threadId, {
      lastReadInboxMessageId: Math.max(lastReadInboxMessageId, maxId),
    });
  }

  const { unreadCount } = chat;
  const viewportIds = selectViewportIds(global, chat.id, threadId, tabId);
  const firstUnreadId = selectFirstUnreadId(global, chat.id, threadId);
  // Without a viewport or a known first unread message there is nothing to count from, so the
  // counters stay.
  if (!viewportIds || !firstUnreadId || !unreadCount) return newGlobal;
  // With 101 to 105 in the viewport, 103 as the first unread and a `maxId` of 104, two messages
  // count as read, and an `unreadCount` of 7 becomes 5.
  const readCount = countUnreadInViewport(viewportIds, firstUnreadId, maxId);
  if (!readCount) return newGlobal;

  const topic = chat.isForum ? chat.topics?.[threadId] : undefined;
  if (!topic) {
    const changes = { lastReadInboxMessageId: maxId, unreadCount: Math.max(0, unreadCount - readCount) };
    return updateChatEntry(newGlobal, chat.id, changes);
  }

  // Held at zero, as the stored counter can be lower than the number of messages counted in the
  // viewport.
  const topicUnreadCount = Math.max(0, topic.unreadCount - readCount);
  const withTopic = updateTopicEntry(
    updateThreadInfo(newGlobal, chat.id, threadId, { lastReadInboxMessageId: maxId }),
    chat.id,
    threadId,
    { unreadCount: topicUnreadCount },
  );
  // A forum counts its topics with unread messages.
  const isTopicRead = topic.unreadCount > 0 && !topicUnreadCount;
  // If the topic goes from 2 to 0 and the forum stood at 4, the forum goes to 3. A topic that was
  // already at 0 does not lower it again.
  return isTopicRead ? updateChatEntry(withTopic, chat.id, { unreadCount: unreadCount - 1 }) : withTopic;
});

/**
 * Hands back the same state object if nothing changes, so the list is not rebuilt for each mark.
 */
function readServiceNotifications(global: GlobalState, maxId: number): GlobalState {
  const isRead = (id: number, isUnread?: boolean) => isUnread && id <= maxId;
  if (!global.serviceNotifications.some(({ id, isUnread }) => isRead(id, isUnread))) return global;
  return {
    ...global,
    serviceNotifications: global.serviceNotifications.map((entry) =>
      isRead(entry.id, entry.isUnread) ? { ...entry, isUnread: false } : entry,
    ),
  };
}

/**
 * Both ends are included. Unread messages outside the viewport are not counted, even if their ids
 * lie in the range.
 */
function countUnreadInViewport(viewportIds: readonly number[], firstUnreadId: number, maxId: number) {
  return viewportIds.filter((id) => id >= firstUnreadId && id <= maxId).length;
}

// Tells the server and leaves the state alone.
addActionHandler('markMessagesRead', (global, _actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (chat) void callApi('markMessagesRead', { chat, messageIds });
});

/** For each list of mentions that is on its way: what has been seen since it was asked for. */
const seenSinceRequest = new Set<Set<number>>();

addActionHandler('fetchUnreadMentions', async (global, _actions, { chatId, offsetId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  // Registered before the request starts, so that `markMentionsRead` can reach it during the whole
  // wait.
  const seenIds = new Set<number>();
  seenSinceRequest.add(seenIds);
  const result = await callApi('fetchUnreadMentions', { chat, offsetId });
  // From here on no wait follows, and later marks find the ids in the stored list itself.
  seenSinceRequest.delete(seenIds);
  if (!result) return;

  const { messages } = result;
  // Starts from the state of this moment; the `global` passed in is older than the answer.
  let newGlobal = addChatMessagesById(getGlobal(), chatId, indexByKey(messages, 'id'));
  const { unreadMentions = [], unreadMentionsCount } = selectChat(newGlobal, chatId) ?? {};
  // An unknown `hasUnreadMention` counts as unread, and just an explicit `false` excludes the
  // message. With 5 and 8 stored, an answer of 8, 12 and 15, and 12 seen meanwhile, the list
  // becomes 5, 8, 15.
  const unreadIds = messages
    .map(({ id }) => id)
    .filter((id) => !seenIds.has(id) && selectChatMessage(newGlobal, chatId, id)?.hasUnreadMention !== false);
  // `readAllMentions` clears the count, so an answer that arrives after it does not bring the list
  // back. The messages themselves are stored in either case.
  if (unreadMentionsCount) {
    newGlobal = updateChatEntry(newGlobal, chatId, { unreadMentions: dedupe([...unreadMentions, ...unreadIds]) });
  }
  setGlobal(addFoundPeers(newGlobal, result));
});

addActionHandler('markMentionsRead', (global, actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat) return undefined;

  // An answer still on its way may list these ids as unread, and would otherwise put them back.
  for (const seenIds of seenSinceRequest) {
    for (const id of messageIds) seenIds.add(id);
  }
  actions.markMessagesRead({ messageIds, tabId });
  // A list that has not been loaded stays undefined. The count is not touched here.
  return updateChatEntry(global, chat.id, {
    unreadMentions: chat.unreadMentions?.filter((id) => !messageIds.includes(id)),
  });
});

addActionHandler('focusNextMention', (global, actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  // Until `markMentionsRead` takes this id off the list, a repeated call goes to the same message.
  const messageId = chat?.unreadMentions?.[0];
  if (chat && messageId) actions.focusMessage({ chatId: chat.id, messageId, tabId: payload?.tabId });
});

addActionHandler('readAllMentions', (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (!chat) return undefined;

  // The state is cleared without waiting for the answer.
  void callApi('readAllMentions', { chat });
  return updateChatEntry(global, chat.id, { unreadMentionsCount: undefined, unreadMentions: undefined });
});
