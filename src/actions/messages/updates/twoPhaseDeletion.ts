import { getGlobal, setGlobal } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { hasUnreadReactions, sortIdsAsc } from '../../../global/helpers';
import {
  deleteChatMessages,
  deleteChatScheduledMessages,
  deselectMessages,
  removeFoundMessages,
  removeMessageTranslations,
  replaceThreadParam,
  updateChatMessages,
  updateScheduledMessages,
  updateThreadInfo,
} from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectChatScheduledMessages,
  selectLastMessageId,
  selectListedIds,
  selectThreadIdFromMessage,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { countAsSeen } from '../../chats/countAsSeen';
import { leaveTopic } from '../../chats/topics/leaveTopic';
import { findLastNotDeletingMessage, updateChatLastMessage } from './lastMessages';
import { updateThreadOfRepliedPost } from './threadCounters';

/** The duration of the animation with which a message appears in the open list or leaves it. */
export const MESSAGE_ANIMATION_DELAY = 350;

/** Marks the messages as being deleted, and removes them when their animation has ended. */
export function deleteMessagesInTwoPhases(
  global: GlobalState,
  actions: AppActions,
  chatId: string,
  ids: readonly number[],
  isWholeHistory = false,
): GlobalState {
  const chat = selectChat(global, chatId);
  if (!chat) return global;

  let newGlobal = updateChatMessages(global, chatId, ids, { isDeleting: true });
  newGlobal = removeMessageTranslations(newGlobal, chatId, ids);
  newGlobal = deselectMessages(newGlobal, chatId, ids);
  // Otherwise, the buttons for unread mentions and reactions would jump to deleted messages.
  newGlobal = countAsSeen(newGlobal, chatId, listMarkedIds(newGlobal, chatId, ids));
  for (const id of ids) {
    if (chat.topics?.[id]) newGlobal = leaveTopic(newGlobal, actions, chatId, id);
  }

  if (!isWholeHistory) {
    const threadIds = new Set([CHAT_MAIN_THREAD_ID]);
    for (const id of ids) {
      const message = selectChatMessage(newGlobal, chatId, id);
      if (!message) continue;
      newGlobal = updateThreadOfRepliedPost(newGlobal, actions, message, true);
      threadIds.add(selectThreadIdFromMessage(newGlobal, message));
    }
    const deletedIds = new Set(ids);
    for (const threadId of threadIds) {
      newGlobal = moveLastMessage(newGlobal, chatId, threadId, deletedIds);
      // The deleted messages may have been unread, and only the server knows the new count.
      if (selectChat(newGlobal, chatId)?.topics?.[threadId]?.unreadCount)
        actions.loadTopicById({ chatId, topicId: threadId });
    }
  }

  actions.requestChatUpdate({ chatId });
  setTimeout(() => {
    setGlobal(removeFoundMessages(deleteChatMessages(getGlobal(), chatId, ids), chatId, ids));
  }, MESSAGE_ANIMATION_DELAY);
  return newGlobal;
}

/** Returns the messages with unread mentions or reactions. */
function listMarkedIds(global: GlobalState, chatId: string, ids: readonly number[]) {
  const { unreadMentions = [], unreadReactions = [] } = selectChat(global, chatId) ?? {};
  const markedIds = new Set([...unreadMentions, ...unreadReactions]);
  return ids.filter((id) => {
    const message = selectChatMessage(global, chatId, id);
    return markedIds.has(id) || message?.hasUnreadMention || hasUnreadReactions(global, message?.reactions);
  });
}

/** Does nothing if the newest messages aren't loaded, because only the server knows the new last message then. */
function moveLastMessage(
  global: GlobalState,
  chatId: string,
  threadId: number,
  deletedIds: ReadonlySet<number>,
): GlobalState {
  const lastId = selectLastMessageId(global, chatId, threadId);
  const lastListedId = selectListedIds(global, chatId, threadId)?.at(-1);
  if (!lastId || !deletedIds.has(lastId) || !lastListedId || lastListedId < lastId) return global;

  const message = findLastNotDeletingMessage(global, chatId, threadId);
  if (!message) return global;
  return threadId === CHAT_MAIN_THREAD_ID
    ? updateChatLastMessage(global, message, true)
    : updateThreadInfo(global, chatId, threadId, { lastMessageId: message.id });
}

export function deleteScheduledMessagesInTwoPhases(
  global: GlobalState,
  chatId: string,
  ids: readonly number[],
): GlobalState {
  setTimeout(() => {
    const newGlobal = deleteChatScheduledMessages(getGlobal(), chatId, ids);
    const remaining = selectChatScheduledMessages(newGlobal, chatId);
    // The user has signed out in the meantime.
    if (!remaining) return;
    const remainingIds = Object.values(remaining).map(({ id }) => id);
    setGlobal(replaceThreadParam(newGlobal, chatId, CHAT_MAIN_THREAD_ID, 'scheduledIds', sortIdsAsc(remainingIds)));
  }, MESSAGE_ANIMATION_DELAY);
  const newGlobal = updateScheduledMessages(global, chatId, ids, { isDeleting: true });
  return deselectMessages(newGlobal, chatId, ids, true);
}
