import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppTopic } from '../../shared/types';
import type { GlobalState, ServiceNotification } from '../types';
import { patchEntries } from './patch';

// The rules for unread counts. The `unreadCount` of a forum is the number
// of its unread topics, that of other chats the number of unread messages.

export function listUnreadTopics({ topics = {} }: Pick<AppChat, 'topics'>): AppTopic[] {
  return Object.values(topics).filter(({ unreadCount }) => unreadCount > 0);
}

/** Returns the number of unread messages. In a forum, these are counted by topic, and some topics may not be loaded. */
export function countUnreadMessages({ isForum, topics = {}, unreadCount = 0 }: AppChat) {
  if (!isForum) return unreadCount;
  const knownCount = Object.values(topics).reduce((sum, topic) => sum + topic.unreadCount, 0);
  // Each unread topic has at least one unread message.
  return Math.max(unreadCount, knownCount);
}

/** Returns the number of unread messages that aren't muted. Topics may have a setting that differs from the forum's. */
export function countUnmutedMessages(chat: AppChat, isMuted: boolean) {
  const count = isMuted ? 0 : countUnreadMessages(chat);
  if (!chat.isForum) return count;
  return listUnreadTopics(chat)
    .filter((topic) => (topic.isMuted ?? isMuted) !== isMuted)
    .reduce((sum, { unreadCount }) => (isMuted ? sum + unreadCount : sum - unreadCount), count);
}

/**
 * Adds the unread notes that the app itself has written into the
 * chat of the service account. The server doesn't know them.
 */
export function withUnreadNotes<Changes extends Partial<AppChat>>(
  { serviceNotifications }: GlobalState,
  chatId: string,
  changes: Changes,
): Changes {
  if (chatId !== SERVICE_NOTIFICATIONS_USER_ID || changes.unreadCount === undefined) return changes;
  const unreadNotes = serviceNotifications.filter(({ isUnread, isDeleted }) => isUnread && !isDeleted);
  return { ...changes, unreadCount: changes.unreadCount + unreadNotes.length };
}

export function readNotes(global: GlobalState, chatId: string, maxId = Infinity): GlobalState {
  const isRead = ({ id, isUnread }: ServiceNotification) => isUnread && id <= maxId;
  if (chatId !== SERVICE_NOTIFICATIONS_USER_ID || !global.serviceNotifications.some(isRead)) return global;
  const serviceNotifications = global.serviceNotifications.map((note) =>
    isRead(note) ? { ...note, isUnread: false } : note,
  );
  return { ...global, serviceNotifications };
}

/** Returns the counts after a new message has arrived. The count of a forum changes with its topics. */
export function countArrival({ isForum, unreadCount = 0 }: AppChat, topic?: AppTopic) {
  if (topic) return { topic: { unreadCount: topic.unreadCount + 1 } };
  // The topic isn't loaded, so it may have been unread before.
  return { chat: { unreadCount: isForum ? unreadCount || 1 : unreadCount + 1 } };
}

/**
 * Returns the counts after the user has read all messages up to
 * `maxId`. `readIdsByThread` has those that were unread before.
 */
export function countReading(
  chat: AppChat,
  threadId: number,
  maxId: number,
  readIdsByThread: ReadonlyMap<number, ReadonlySet<number>>,
): Partial<AppChat> {
  const countRead = (id: number) => readIdsByThread.get(id)?.size ?? 0;
  const marks = threadId === CHAT_MAIN_THREAD_ID ? { lastReadInboxMessageId: maxId } : {};
  if (!chat.isForum) {
    return { ...marks, unreadCount: Math.max(0, (chat.unreadCount ?? 0) - countRead(CHAT_MAIN_THREAD_ID)) };
  }
  const topics = changeUnreadTopics(chat, (topic) => {
    if (threadId !== CHAT_MAIN_THREAD_ID && threadId !== topic.id) return topic.unreadCount;
    return topic.lastMessageId <= maxId ? 0 : Math.max(0, topic.unreadCount - countRead(topic.id));
  });
  return withUnreadTopics(chat, { ...marks, topics });
}

/** Applies the read position of a whole forum to its topics. */
export function settleUnreadTopics(chat: AppChat): Partial<AppChat> {
  const { lastReadInboxMessageId = 0 } = chat;
  const topics = changeUnreadTopics(chat, ({ lastMessageId, unreadCount }) =>
    lastMessageId <= lastReadInboxMessageId ? 0 : unreadCount,
  );
  return withUnreadTopics(chat, { topics });
}

/** Updates the unread count of a forum after a change of its topics. */
export function withUnreadTopics(chat: AppChat | undefined, changes: Partial<AppChat>): Partial<AppChat> {
  if (!chat?.isForum) return changes;

  const { topics = {}, topicsCount, unreadCount = 0 } = { ...chat, ...changes };
  const unreadTopics = listUnreadTopics({ topics });
  const areAllKnown = topicsCount !== undefined && Object.keys(topics).length >= topicsCount;
  if (areAllKnown) return { ...changes, unreadCount: unreadTopics.length };

  // The server's count includes topics that aren't loaded, so it is only changed by the difference.
  const difference = unreadTopics.filter(({ id }) => chat.topics?.[id]).length - listUnreadTopics(chat).length;
  return { ...changes, unreadCount: Math.max(0, unreadCount + difference) };
}

function changeUnreadTopics(chat: AppChat, count: (topic: AppTopic) => number): AppChat['topics'] {
  const changed = listUnreadTopics(chat).map((topic) => [topic.id, { ...topic, unreadCount: count(topic) }] as const);
  return chat.topics && patchEntries(chat.topics, new Map(changed));
}
