/*
 * Keeps the scroll position of a message list and what is being edited in it. The handlers are
 * pure steps from one global state to the next, and those that find no open list or no fitting
 * message return `undefined`. Editing state belongs to a thread, except for scheduled messages,
 * which are kept under the main thread of their chat.
 */
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppFormattedText } from '../../../shared/types';
import { addActionHandler } from '../..';
import { readCurrentTabId } from '../../currentTabId';
import { replaceTabThreadParam, replaceThreadParam, updateThread } from '../../reducers';
import {
  selectAllowedMessageActions,
  selectChatMessages,
  selectCurrentMessageList,
  selectViewportIds,
} from '../../selectors';
import type { MessageListType } from '../../types';

export interface MessageListStateActions {
  setScrollOffset: { chatId: string; threadId: number; scrollOffset: number; tabId?: number };
  /** In the open list. Without a message, editing ends. */
  setEditingId: { messageId?: number; tabId?: number };
  /** The text as far as it has been changed. */
  setEditingDraft: { text?: AppFormattedText; chatId: string; threadId: number; type: MessageListType };
  /** Starts with the newest message on screen that may still be changed. */
  editLastMessage: { tabId?: number } | undefined;
}

// Stores the offset twice: for the thread as `lastScrollOffset`, and for this tab as
// `scrollOffset`, so that tabs can stand at different places in one thread.
addActionHandler('setScrollOffset', (global, _actions, { chatId, threadId, scrollOffset, tabId }) =>
  replaceTabThreadParam(
    replaceThreadParam(global, chatId, threadId, 'lastScrollOffset', scrollOffset),
    chatId,
    threadId,
    'scrollOffset',
    scrollOffset,
    tabId,
  ),
);

addActionHandler('setEditingId', (global, _actions, { messageId, tabId }) => {
  const list = selectCurrentMessageList(global, tabId);
  if (!list) return undefined;

  return list.type === 'scheduled'
    ? updateThread(global, list.chatId, CHAT_MAIN_THREAD_ID, { editingScheduledId: messageId })
    : updateThread(global, list.chatId, list.threadId, { editingId: messageId });
});

addActionHandler('setEditingDraft', (global, _actions, { text, chatId, threadId, type }) =>
  // A chat has one scheduled list for all its threads.
  type === 'scheduled'
    ? updateThread(global, chatId, CHAT_MAIN_THREAD_ID, { editingScheduledDraft: text })
    : updateThread(global, chatId, threadId, { editingDraft: text }),
);

addActionHandler('editLastMessage', (global, _actions, payload) => {
  // The action can be called without a payload. The tab id is settled here because both selectors
  // below must look at the same tab.
  const { tabId = readCurrentTabId() } = payload ?? {};
  const list = selectCurrentMessageList(global, tabId);
  if (!list) return undefined;

  const { chatId, threadId } = list;
  const messagesById = selectChatMessages(global, chatId);
  // Searches from the end, so the newest fitting message wins: with 5, 7 and 9 on screen and 9 not
  // editable, it is 7. Ids whose message is not loaded are passed over.
  const editingId = selectViewportIds(global, chatId, threadId, tabId)?.findLast((id) => {
    const message = messagesById?.[id];
    return message && selectAllowedMessageActions(global, message, threadId).canEdit;
  });
  return editingId ? updateThread(global, chatId, threadId, { editingId }) : undefined;
});
