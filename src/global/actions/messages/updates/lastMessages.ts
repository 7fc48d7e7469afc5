/*
 * Decides which message stands for a chat or a topic in the chat list. New messages are measured
 * against the one shown, and a search from the end of the loaded ids finds a replacement.
 */
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import type { AppMessage } from '../../../../shared/types';
import { updateChatEntry, updateTopicEntry } from '../../../reducers';
import { selectChat, selectChatMessage, selectListedIds, selectTopicFromMessage } from '../../../selectors';
import type { GlobalState } from '../../../types';

/** Shows the message in the chat list, unless a newer one stands there. */
export function updateChatLastMessage(
  global: GlobalState,
  chatId: string,
  message: AppMessage,
  force = false,
): GlobalState {
  // Holds even with `force`.
  if (message.isDeleting) return global;

  let newGlobal = global;
  // Topic and chat are judged separately, so a message can become the last of its topic while the
  // chat keeps a newer one from elsewhere.
  const topic = selectTopicFromMessage(global, message);
  if (topic && (force || isAsNewAs(message, topic.lastMessageId))) {
    newGlobal = updateTopicEntry(newGlobal, chatId, topic.id, { lastMessageId: message.id });
  }
  return force || isAsNewAs(message, selectChat(global, chatId)?.lastMessage?.id)
    ? updateChatEntry(newGlobal, chatId, { lastMessage: message })
    : newGlobal;
}

/**
 * Equal ids pass, so an edited last message is renewed. A confirmed message also passes when its
 * local copy is shown, whatever the order of the two ids.
 */
function isAsNewAs({ id, previousLocalId }: AppMessage, lastMessageId: number | undefined) {
  return !lastMessageId || id >= lastMessageId || previousLocalId === lastMessageId;
}

/** Of those that are loaded. */
export function findLastNotDeletingMessage(
  global: GlobalState,
  chatId: string,
  threadId = CHAT_MAIN_THREAD_ID,
): AppMessage | undefined {
  // Walked from the end, so the first hit is the last listed one; ids without a stored message are
  // skipped.
  const listedIds = selectListedIds(global, chatId, threadId) ?? [];
  for (let index = listedIds.length - 1; index >= 0; index--) {
    const message = selectChatMessage(global, chatId, listedIds[index]);
    if (message && !message.isDeleting) return message;
  }
  return undefined;
}
