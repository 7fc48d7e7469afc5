import type { AppActions } from '../../../global/actionPayloads';
import { isActionMessage, uniteAscending } from '../../../global/helpers';
import {
  addViewportId,
  fillViewports,
  listNewMessageId,
  safeReplaceViewportIds,
  updateThreadInfo,
} from '../../../global/reducers';
import {
  selectChat,
  selectFirstUnreadId,
  selectIsViewportNewest,
  selectListedIds,
  selectReadingPlace,
  selectRunAround,
  selectThreadByMessage,
  selectViewportIds,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppMessage } from '../../../shared/types';
import { updateThreadOfRepliedPost } from './threadCounters';

/**
 * Adds a message that has arrived or been sent to the lists to which it
 * belongs. A sent message appears wherever its local version is visible.
 */
export function addMessageToLists(
  global: GlobalState,
  actions: AppActions,
  message: AppMessage,
  isCounted = false,
  localId?: number,
): GlobalState {
  const { chatId, id } = message;
  const threadInfo = selectThreadByMessage(global, message)?.threadInfo;
  // The chat has unread messages, so its list will start with the first of them, which hasn't loaded yet.
  const isHistoryToCome =
    Boolean(selectChat(global, chatId)?.unreadCount) && !selectListedIds(global, chatId, CHAT_MAIN_THREAD_ID);

  let newGlobal = isCounted ? global : updateThreadOfRepliedPost(global, actions, message);
  if (threadInfo?.threadId) {
    const { threadId, lastMessageId = 0, lastCountedMessageId = 0, messagesCount } = threadInfo;
    // After a reconnect, the server may send the count before the messages that it includes.
    const isNews = !isCounted && !isLocalMessageId(id) && id > lastCountedMessageId;
    newGlobal = addToList(newGlobal, chatId, threadId, id, localId);
    newGlobal = updateThreadInfo(newGlobal, chatId, threadId, {
      lastMessageId: Math.max(lastMessageId, id),
      // The number of messages is unknown for most topics.
      ...(isNews && messagesCount !== undefined && !isActionMessage(message) && { messagesCount: messagesCount + 1 }),
    });
  }
  return isHistoryToCome ? newGlobal : addToList(newGlobal, chatId, CHAT_MAIN_THREAD_ID, id, localId);
}

function addToList(global: GlobalState, chatId: string, threadId: number, id: number, localId?: number): GlobalState {
  const tabIds = Object.keys(global.byTabId).map(Number);
  const newestTabIds = tabIds.filter(
    (tabId) =>
      selectIsViewportNewest(global, chatId, threadId, tabId) ||
      // `selectIsViewportNewest` may be false, because the chat list
      // may already have a message that was sent directly afterwards.
      (localId && selectViewportIds(global, chatId, threadId, tabId)?.includes(localId)),
  );

  let newGlobal = listNewMessageId(global, chatId, threadId, id);
  const run = selectRunAround(newGlobal, chatId, threadId, id);
  const firstUnreadId = selectFirstUnreadId(newGlobal, chatId, threadId);
  for (const tabId of newestTabIds) {
    const viewportIds = selectViewportIds(newGlobal, chatId, threadId, tabId);
    // Messages that arrived before this one may still be missing in the list.
    if (viewportIds?.length && !run?.includes(viewportIds[viewportIds.length - 1])) continue;

    if (localId && viewportIds?.includes(localId)) {
      // The message replaces its local version, so no other has to be removed.
      const ids = uniteAscending(viewportIds, [id]);
      newGlobal = safeReplaceViewportIds(newGlobal, chatId, threadId, ids, tabId);
      continue;
    }

    const candidate = addViewportId(newGlobal, chatId, threadId, id, tabId);
    const newViewportIds = selectViewportIds(candidate, chatId, threadId, tabId);
    const isCut = viewportIds?.length && !newViewportIds?.includes(viewportIds[0]);
    // For the user's own messages, the list scrolls to the end from any position.
    const isReadingFurtherUp =
      !isLocalMessageId(id) && selectReadingPlace(newGlobal, chatId, threadId, tabId) !== 'end';
    const isUnreadLost =
      firstUnreadId && viewportIds?.includes(firstUnreadId) && !newViewportIds?.includes(firstUnreadId);
    if (!isCut || !(isReadingFurtherUp || isUnreadLost)) newGlobal = candidate;
  }
  // Some messages before this one may have loaded in the meantime.
  return fillViewports(newGlobal, chatId, threadId);
}
