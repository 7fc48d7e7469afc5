/*
 * Deletes messages, scheduled messages and whole histories, and pins and unpins messages.
 * Deletions are handed to a queue instead of being awaited, and for single messages the state
 * changes right away. Unpinning all messages works the other way round: the state changes only
 * after the API has agreed. Clearing up after a deleted history, in tabs and folders, is a step of
 * its own that `deleteHistory` doesn't call directly.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isFolderEmpty } from '../../global/helpers';
import { ThreadsDraft, updateChatMessages } from '../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentChat,
  selectCurrentMessageList,
  selectEditingId,
  selectEditingScheduledId,
  selectIsChatOpen,
  selectPinnedIds,
} from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import { queueDeletion, queueHistoryDeletion } from './outbox';
import { deleteMessagesInTwoPhases } from './updates/twoPhaseDeletion';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Deletes messages of the given chat, or of the open one. */
    deleteMessages: { chatId?: string; messageIds: number[]; shouldDeleteForAll?: boolean; tabId?: number };
    deleteScheduledMessages: { messageIds: number[]; tabId?: number };
    /** Deletes all messages of the chat, and removes it from all lists and folders. */
    deleteHistory: { chatId: string; shouldDeleteForAll?: boolean; tabId?: number };
    /** Closes a chat whose messages are all deleted, and removes it from the folders. */
    leaveDeletedChat: { chatId: string };
    pinMessage: {
      messageId: number;
      isUnpin?: boolean;
      /** Pins the message only for the user, not for the other person. */
      isOneSide?: boolean;
      isSilent?: boolean;
      tabId?: number;
    };
    unpinAllMessages: { chatId: string; threadId: number };
  }
}

addActionHandler('deleteMessages', (global, actions, { messageIds, shouldDeleteForAll, tabId, ...payload }) => {
  const messageList = selectCurrentMessageList(global, tabId);
  const chatId = payload.chatId ?? messageList?.chatId;
  const chat = chatId ? selectChat(global, chatId) : undefined;
  if (!chat || !messageIds.length) return undefined;

  // The open message list decides which thread is looked at, so this is false if the messages
  // belong to a chat other than the open one.
  const editingId = messageList?.chatId === chat.id && selectEditingId(global, chat.id, messageList.threadId);
  if (editingId && messageIds.includes(editingId)) actions.setEditingId({ messageId: undefined, tabId });

  // Ids that are local or not loaded can't go into the request. A selection of [6, 6.000001] gives
  // [6], and only 6 is deleted. With [6.000001] alone the result is empty, nothing is queued, and
  // the local message itself is deleted below.
  const sentIds = messageIds.filter((id) => !isLocalMessageId(id) && selectChatMessage(global, chat.id, id));
  if (sentIds.length) queueDeletion(chat.id, { messageIds: sentIds, shouldDeleteForAll });
  // Starts from the current state, as the steps above may have changed it since `global` was
  // passed in. Returning a state built on `global` could undo the queued deletion.
  return deleteMessagesInTwoPhases(getGlobal(), actions, chat.id, sentIds.length ? sentIds : messageIds);
});

addActionHandler('deleteScheduledMessages', (global, actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat) return;

  const sentIds = messageIds.filter((id) => !isLocalMessageId(id));
  if (sentIds.length) queueDeletion(chat.id, { messageIds: sentIds, isScheduled: true });
  // Gets all ids, unlike the queue, because local messages need no request but have to disappear
  // as well.
  actions.apiUpdate({ '@type': 'deleteScheduledMessages', ids: messageIds, chatId: chat.id });

  const editingId = selectEditingScheduledId(global, chat.id);
  if (editingId && messageIds.includes(editingId)) actions.setEditingId({ messageId: undefined, tabId });
});

addActionHandler('deleteHistory', (global, _actions, { chatId, shouldDeleteForAll }) => {
  if (selectChat(global, chatId)) queueHistoryDeletion(chatId, shouldDeleteForAll);
});

addActionHandler('leaveDeletedChat', (global, actions, { chatId }) => {
  // The chat may be open in several tabs, and opening an undefined id closes it in each.
  for (const { id: tabId } of Object.values(global.byTabId)) {
    if (selectIsChatOpen(global, chatId, tabId)) actions.openChat({ id: undefined, tabId });
  }
  const idsToRemove = Object.values(global.chatFolders.byId)
    .filter((folder) => {
      // Included and pinned chats are joined, since the chat may be in either list. If it is in
      // neither, both lengths are equal and the folder is skipped. With ['2', chatId] one of two
      // ids remains, so the chat can be removed.
      const chatIds = [...folder.includedChatIds, ...(folder.pinnedChatIds ?? [])];
      const otherIds = chatIds.filter((id) => id !== chatId);
      // The server doesn't allow empty folders, so the last chat of a folder
      // stays in it. It appears there again when it has a new message.
      return otherIds.length < chatIds.length && !isFolderEmpty({ ...folder, includedChatIds: otherIds });
    })
    .map(({ id }) => id);
  actions.editChatFolders({ chatId, idsToRemove, idsToAdd: [] });
});

addActionHandler('pinMessage', (global, _actions, { tabId, ...pin }) => {
  const chat = selectCurrentChat(global, tabId);
  // Apart from `tabId`, the whole payload goes into the request. The state isn't changed here, and
  // the answer isn't awaited.
  if (chat) void callApi('pinMessage', { chat, ...pin });
});

addActionHandler('unpinAllMessages', async (global, _actions, { chatId, threadId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  // The main thread stands for the whole chat, which the request expresses by having no thread id.
  const topicId = threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId;
  if (!(await callApi('unpinAllMessages', { chat, threadId: topicId }))) return;

  // Both the messages and the lists are taken from the state after the request, so that changes
  // made during it aren't lost.
  const newGlobal = getGlobal();
  const pinnedIds = new Set(selectPinnedIds(newGlobal, chatId, threadId));
  const draft = new ThreadsDraft(updateChatMessages(newGlobal, chatId, Array.from(pinnedIds), { isPinned: false }));
  // Messages that are pinned in a topic are also in the list of the whole chat.
  for (const currentId of new Set([CHAT_MAIN_THREAD_ID, threadId])) {
    // With [6, 5] for the whole chat and [5] for topic 77, unpinning the topic leaves [6] and [].
    // If the main thread itself is unpinned, the set above holds one id and the list is handled
    // once.
    const remainingIds = selectPinnedIds(newGlobal, chatId, currentId)?.filter((id) => !pinnedIds.has(id));
    draft.merge(chatId, currentId, { pinnedIds: remainingIds ?? [] });
  }
  // Message flags and pinned lists are set together, so they never disagree in the state.
  setGlobal(draft.commit());
});
