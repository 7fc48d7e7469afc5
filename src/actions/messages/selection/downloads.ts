/*
 * Adds messages to the active downloads of a tab and removes them again. A download of the
 * selection goes through `downloadMessageMedia` for each message, so the check for protected
 * messages there applies to it as well.
 */
import { addActionHandler } from '../../../global';
import { addActiveMessageDownload, removeActiveMessageDownload } from '../../../global/reducers';
import {
  selectAllowedMessageActions,
  selectCurrentMessageList,
  selectIsMessageProtected,
  selectMessagesByListType,
  selectTabRecord,
} from '../../../global/selectors';
import type { AppMessage } from '../../../shared/types';

/** Downloads of messages. The page loads the files in this list and saves them. */
declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    downloadMessageMedia: { message: AppMessage; tabId?: number };
    cancelMessageMediaDownload: { message: AppMessage; tabId?: number };
    cancelMessagesMediaDownload: { messages: AppMessage[]; tabId?: number };
    downloadSelectedMessages: { tabId?: number } | undefined;
  }
}

// For a protected message no new state is returned, so nothing is added to the list.
addActionHandler('downloadMessageMedia', (global, _actions, { message, tabId }) =>
  selectIsMessageProtected(global, message) ? undefined : addActiveMessageDownload(global, message, tabId),
);

addActionHandler('cancelMessageMediaDownload', (global, _actions, { message, tabId }) =>
  removeActiveMessageDownload(global, message, tabId),
);

// Each removal works on the result of the one before, so that none gets lost. An empty list
// returns the state unchanged.
addActionHandler('cancelMessagesMediaDownload', (global, _actions, { messages, tabId }) =>
  messages.reduce((newGlobal, message) => removeActiveMessageDownload(newGlobal, message, tabId), global),
);

addActionHandler('downloadSelectedMessages', (global, actions, payload) => {
  const tabId = payload?.tabId;
  const selection = selectTabRecord(global, tabId)?.selectedMessages;
  const messageList = selectCurrentMessageList(global, tabId);
  if (!selection || !messageList) return;

  // The type of the open list decides where the messages are looked up, although the chat comes
  // from the selection.
  const messagesById = selectMessagesByListType(global, selection.chatId, messageList.type);
  for (const id of selection.messageIds) {
    const message = messagesById?.[id];
    // Messages that aren't loaded or can't be downloaded are skipped, and the rest of the
    // selection still goes ahead.
    if (message && selectAllowedMessageActions(global, message, messageList.threadId).canDownload) {
      actions.downloadMessageMedia({ message, tabId });
    }
  }
});
