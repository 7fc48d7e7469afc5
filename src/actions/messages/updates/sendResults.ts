/*
 * Finishes the sending of a message, with success or failure. On success, the record from the
 * server takes the place of the local one in the message lists, chat list, media viewer and thread
 * info, and the message leaves the outbox. On failure, the local message stays and is marked as
 * failed, and the tabs are told the reason. The state is passed from step to step in `newGlobal`,
 * and the order matters because later steps read what earlier ones wrote.
 */
import { getReadableErrorText } from '../../../app/errors/apiErrorTexts';
import type { AppActions } from '../../../global/actionPayloads';
import {
  deleteChatMessages,
  deleteChatScheduledMessages,
  removeFromOutbox,
  updateChatMessage,
  updateScheduledMessageEntry,
  updateThreadInfo,
  writeTabState,
} from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectIsMessageInCurrentList,
  selectScheduledMessage,
  selectThreadByMessage,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppMessage, AppUpdateOf } from '../../../shared/types';
import { updateUpload } from '../outbox';
import { applyChatListNews, getLastMessageNews, updateChatLastMessage } from './lastMessages';
import { keepMedia } from './mergeMessage';
import { addMessageToLists } from './threadLists';

/**
 * Has no `g` flag, with which `test` would remember its position and could miss the same error in
 * the next tab.
 */
const FORBIDDEN_CONTENT_ERROR = /CHAT_SEND_.+?FORBIDDEN/;
const SLOW_MODE_ERROR = 'A wait of';

export function applySentMessage(
  global: GlobalState,
  actions: AppActions,
  { chatId, localId, message }: AppUpdateOf<'updateMessageSendSucceeded'>,
): GlobalState {
  const { id } = message;
  const local = selectChatMessage(global, chatId, localId);
  // After an interruption, the message may arrive as an update before the server has confirmed it.
  const arrived = selectChatMessage(global, chatId, id);
  // Later spreads win: the server's answer over the local record, and an already arrived message
  // over both. Its content still takes loaded media from the answer.
  const sent: AppMessage = {
    ...local,
    ...message,
    ...(arrived && { ...arrived, content: keepMedia(global, message.content, arrived.content) }),
    previousLocalId: localId,
    // The message was sent before the user could delete it.
    isDeleting: undefined,
    isScheduled: undefined,
  };

  // Must run before the local message is deleted, because `addMessageToLists` finds the viewports
  // to extend by looking for `localId` in them. If the message had already arrived, it isn't
  // counted again.
  let newGlobal = addMessageToLists(global, actions, message, Boolean(arrived), localId);
  newGlobal = deleteChatMessages(newGlobal, chatId, [localId]);
  if (message.isScheduled) newGlobal = deleteChatScheduledMessages(newGlobal, chatId, [localId]);
  newGlobal = updateChatMessage(newGlobal, chatId, id, sent);
  newGlobal = removeFromOutbox(updateUpload(newGlobal, localId), localId);
  const showingTabIds = Object.keys(global.byTabId)
    .map(Number)
    .filter((tabId) => selectIsMessageInCurrentList(newGlobal, chatId, sent, tabId));
  // Sending a message marks the chat as read. The exceptions are forums, where other topics
  // may be unread, and chats that aren't open, to which the user may have forwarded something.
  const { isForum, unreadCount } = selectChat(newGlobal, chatId) ?? {};
  // With 3 unread messages, a chat that no tab shows stays unread, but one tab showing the message
  // is enough to mark it as read. With none unread, no tab is needed.
  const isRead = !isForum && (!unreadCount || showingTabIds.length > 0);
  newGlobal = applyChatListNews(newGlobal, sent, getLastMessageNews(newGlobal, sent), {
    chat: isRead ? { lastReadInboxMessageId: id } : {},
  });

  for (const tabId of showingTabIds) actions.markMessageListRead({ maxId: id, tabId });
  for (const { id: tabId, mediaViewer } of Object.values(global.byTabId)) {
    // Updates the id in the media viewer, so that the picture stays open.
    if (mediaViewer.chatId === chatId && mediaViewer.mediaId === localId) {
      newGlobal = writeTabState(newGlobal, { mediaViewer: { ...mediaViewer, mediaId: id } }, tabId);
    }
  }

  const threadInfo = selectThreadByMessage(newGlobal, sent)?.threadInfo;
  if (threadInfo?.threadId) {
    // Confirmations may come out of order. If the thread's last id is 120 and this one is 118, it
    // stays 120.
    const lastMessageId = Math.max(threadInfo.lastMessageId ?? 0, id);
    newGlobal = updateThreadInfo(newGlobal, chatId, threadInfo.threadId, { lastMessageId, lastReadInboxMessageId: id });
  }
  return newGlobal;
}

export function applySendFailure(
  global: GlobalState,
  actions: AppActions,
  { chatId, localId, error }: AppUpdateOf<'updateMessageSendFailed'>,
): GlobalState {
  const reason = getReadableErrorText({ message: error, isSlowMode: error.startsWith(SLOW_MODE_ERROR) });
  for (const tabId of Object.keys(global.byTabId).map(Number)) {
    if (FORBIDDEN_CONTENT_ERROR.test(error)) actions.showAllowedMessageTypesNotification({ chatId, tabId });
    else if (reason) actions.showNotification({ message: reason, tabId });
  }
  const changes: Partial<AppMessage> = { sendingState: 'messageSendingStateFailed' };
  let newGlobal = removeFromOutbox(global, localId);
  // A scheduled message isn't in the chat list, so only its own entry changes.
  if (selectScheduledMessage(global, chatId, localId)) {
    return updateScheduledMessageEntry(newGlobal, chatId, localId, changes);
  }
  newGlobal = updateChatMessage(newGlobal, chatId, localId, changes);
  const message = selectChatMessage(newGlobal, chatId, localId);
  // The chat list holds the message record itself, so it needs the failed version too, unless a
  // newer message has taken its place.
  return message ? updateChatLastMessage(newGlobal, message) : newGlobal;
}
