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
  selectPinnedIds,
} from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import { deleteMessagesInTwoPhases } from './updates/twoPhaseDeletion';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Of the chat that the tab shows, unless another is named. */
    deleteMessages: { chatId?: string; messageIds: number[]; shouldDeleteForAll?: boolean; tabId?: number };
    deleteScheduledMessages: { messageIds: number[]; tabId?: number };
    /** Empties the chat and takes it out of all lists and folders. */
    deleteHistory: { chatId: string; shouldDeleteForAll?: boolean; tabId?: number };
    pinMessage: {
      messageId: number;
      isUnpin?: boolean;
      /** Only for the user, not for the partner. */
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

  const editingId = messageList?.chatId === chat.id && selectEditingId(global, chat.id, messageList.threadId);
  if (editingId && messageIds.includes(editingId)) actions.setEditingId({ messageId: undefined, tabId });

  const sentIds = messageIds.filter((id) => !isLocalMessageId(id) && selectChatMessage(global, chat.id, id));
  if (!sentIds.length) return deleteMessagesInTwoPhases(global, actions, chat.id, messageIds);
  void callApi('deleteMessages', { chat, messageIds: sentIds, shouldDeleteForAll });
  return undefined;
});

addActionHandler('deleteScheduledMessages', (global, actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat) return;

  const localIds = messageIds.filter(isLocalMessageId);
  const sentIds = messageIds.filter((id) => !isLocalMessageId(id));
  if (localIds.length) actions.apiUpdate({ '@type': 'deleteScheduledMessages', ids: localIds, chatId: chat.id });
  if (sentIds.length) void callApi('deleteScheduledMessages', { chat, messageIds: sentIds });

  const editingId = selectEditingScheduledId(global, chat.id);
  if (editingId && messageIds.includes(editingId)) actions.setEditingId({ messageId: undefined, tabId });
});

addActionHandler('deleteHistory', async (global, actions, { chatId, shouldDeleteForAll, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat || !(await callApi('deleteHistory', { chat, shouldDeleteForAll }))) return;

  const newGlobal = getGlobal();
  if (selectCurrentMessageList(newGlobal, tabId)?.chatId === chatId) actions.openChat({ id: undefined, tabId });

  const idsToRemove = Object.values(newGlobal.chatFolders.byId)
    .filter((folder) => {
      const chatIds = [...folder.includedChatIds, ...(folder.pinnedChatIds ?? [])];
      const otherIds = chatIds.filter((id) => id !== chatId);
      // A folder can't be empty. Its last chat stays in it, and is seen there again once somebody writes.
      return otherIds.length < chatIds.length && !isFolderEmpty({ ...folder, includedChatIds: otherIds });
    })
    .map(({ id }) => id);
  actions.editChatFolders({ chatId, idsToRemove, idsToAdd: [], tabId });
});

addActionHandler('pinMessage', (global, _actions, { tabId, ...pin }) => {
  const chat = selectCurrentChat(global, tabId);
  if (chat) void callApi('pinMessage', { chat, ...pin });
});

addActionHandler('unpinAllMessages', async (global, _actions, { chatId, threadId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  const topicId = threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId;
  if (!(await callApi('unpinAllMessages', { chat, threadId: topicId }))) return;

  const newGlobal = getGlobal();
  const pinnedIds = new Set(selectPinnedIds(newGlobal, chatId, threadId));
  const draft = new ThreadsDraft(updateChatMessages(newGlobal, chatId, Array.from(pinnedIds), { isPinned: false }));
  // What is pinned in a topic stands in the list of the whole chat as well.
  for (const currentId of new Set([CHAT_MAIN_THREAD_ID, threadId])) {
    const remainingIds = selectPinnedIds(newGlobal, chatId, currentId)?.filter((id) => !pinnedIds.has(id));
    draft.merge(chatId, currentId, { pinnedIds: remainingIds ?? [] });
  }
  setGlobal(draft.commit());
});
