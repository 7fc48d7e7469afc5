import { updateChatEntry, updateTopicEntry } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectListedIds, selectTopicFromMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppChat, AppMessage, AppTopic } from '../../../shared/types';

/** The changes that a message causes in the chat list: in its chat and, in a forum, in its topic. */
export type ChatListNews = { chat?: Partial<AppChat>; topic?: Partial<AppTopic> };

/** Writes all changes at once, because with thousands of chats, each write takes milliseconds. */
export function applyChatListNews(global: GlobalState, message: AppMessage, ...news: ChatListNews[]): GlobalState {
  const chatChanges: Partial<AppChat> = Object.assign({}, ...news.map(({ chat }) => chat));
  const topic = selectTopicFromMessage(global, message);
  if (!topic) return updateChatEntry(global, message.chatId, chatChanges);

  const topicChanges: Partial<AppTopic> = Object.assign({}, ...news.map((one) => one.topic));
  return updateTopicEntry(global, message.chatId, topic.id, topicChanges, chatChanges);
}

/** Makes this the last message in the chat list, unless there is a newer one. */
export function updateChatLastMessage(global: GlobalState, message: AppMessage, force = false): GlobalState {
  return applyChatListNews(global, message, getLastMessageNews(global, message, force));
}

export function getLastMessageNews(global: GlobalState, message: AppMessage, force = false): ChatListNews {
  if (message.isDeleting) return {};
  const isNewest = (lastMessageId?: number) => force || isAsNewAs(message, lastMessageId);
  return {
    chat: isNewest(selectChat(global, message.chatId)?.lastMessage?.id) ? { lastMessage: message } : undefined,
    topic: isNewest(selectTopicFromMessage(global, message)?.lastMessageId) ? { lastMessageId: message.id } : undefined,
  };
}

function isAsNewAs({ id, previousLocalId }: AppMessage, lastMessageId: number | undefined) {
  return !lastMessageId || id >= lastMessageId || previousLocalId === lastMessageId;
}

/** Only considers loaded messages. */
export function findLastNotDeletingMessage(
  global: GlobalState,
  chatId: string,
  threadId = CHAT_MAIN_THREAD_ID,
): AppMessage | undefined {
  const listedIds = selectListedIds(global, chatId, threadId) ?? [];
  for (let index = listedIds.length - 1; index >= 0; index--) {
    const message = selectChatMessage(global, chatId, listedIds[index]);
    if (message && !message.isDeleting) return message;
  }
  return undefined;
}
