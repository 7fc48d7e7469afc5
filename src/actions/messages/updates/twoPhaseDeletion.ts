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

/** How long a message takes to appear in the open list, or to leave it. */
export const MESSAGE_ANIMATION_DELAY = 350;

/** Marks the messages as leaving, and removes them when their animation is over. */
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
  // The buttons that lead to them would go nowhere.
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
      // Some of them may have been unread.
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

/** Those with a mention or reactions that the user has not seen. */
function listMarkedIds(global: GlobalState, chatId: string, ids: readonly number[]) {
  const { unreadMentions = [], unreadReactions = [] } = selectChat(global, chatId) ?? {};
  const markedIds = new Set([...unreadMentions, ...unreadReactions]);
  return ids.filter((id) => {
    const message = selectChatMessage(global, chatId, id);
    return markedIds.has(id) || message?.hasUnreadMention || hasUnreadReactions(global, message?.reactions);
  });
}

/** Where the loaded messages do not reach the newest one, only the server knows which comes next. */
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
    // The user has signed out.
    if (!remaining) return;
    const remainingIds = Object.values(remaining).map(({ id }) => id);
    setGlobal(replaceThreadParam(newGlobal, chatId, CHAT_MAIN_THREAD_ID, 'scheduledIds', sortIdsAsc(remainingIds)));
  }, MESSAGE_ANIMATION_DELAY);
  const newGlobal = updateScheduledMessages(global, chatId, ids, { isDeleting: true });
  return deselectMessages(newGlobal, chatId, ids, true);
}
