import type { AppActions } from '../../../global/actionPayloads';
import { isActionMessage, uniteAscending } from '../../../global/helpers';
import { addViewportId, safeReplaceViewportIds, updateThreadInfo } from '../../../global/reducers';
import {
  selectChat,
  selectFirstUnreadId,
  selectIsViewportNewest,
  selectListedIds,
  selectReadingOffset,
  selectThreadByMessage,
  selectViewportIds,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppMessage } from '../../../shared/types';
import { fillViewports, listNewMessageId, selectRunAround } from '../historyRuns';
import { updateThreadOfRepliedPost } from './threadCounters';

/** Lists a message that has arrived or been sent, wherever it belongs. One that was sent is in sight where its local one is. */
export function addMessageToLists(
  global: GlobalState,
  actions: AppActions,
  message: AppMessage,
  isCounted = false,
  localId?: number,
): GlobalState {
  const { chatId, id } = message;
  const threadInfo = selectThreadByMessage(global, message)?.threadInfo;
  // The history of such a chat begins with its first unread message, which is still to be loaded.
  const isHistoryToCome =
    Boolean(selectChat(global, chatId)?.unreadCount) && !selectListedIds(global, chatId, CHAT_MAIN_THREAD_ID);

  let newGlobal = isCounted ? global : updateThreadOfRepliedPost(global, actions, message);
  if (threadInfo?.threadId) {
    const { threadId, lastMessageId = 0, lastCountedMessageId = 0, messagesCount } = threadInfo;
    // After an absence the server tells the number before the messages that it counts.
    const isNews = !isCounted && !isLocalMessageId(id) && id > lastCountedMessageId;
    newGlobal = addToList(newGlobal, chatId, threadId, id, localId);
    newGlobal = updateThreadInfo(newGlobal, chatId, threadId, {
      lastMessageId: Math.max(lastMessageId, id),
      // Of most topics nobody has told how many messages they hold.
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
      // The chat list may know of a newer one already, which was sent right after it.
      (localId && selectViewportIds(global, chatId, threadId, tabId)?.includes(localId)),
  );

  let newGlobal = listNewMessageId(global, chatId, threadId, id);
  const run = selectRunAround(newGlobal, chatId, threadId, id);
  const firstUnreadId = selectFirstUnreadId(newGlobal, chatId, threadId);
  for (const tabId of newestTabIds) {
    const viewportIds = selectViewportIds(newGlobal, chatId, threadId, tabId);
    // What has arrived before this one may still be missing there.
    if (viewportIds?.length && !run?.includes(viewportIds[viewportIds.length - 1])) continue;

    if (localId && viewportIds?.includes(localId)) {
      // It takes the place of its local one, and nothing has to make room for it.
      const ids = uniteAscending(viewportIds, [id]);
      newGlobal = safeReplaceViewportIds(newGlobal, chatId, threadId, ids, tabId);
      continue;
    }

    const candidate = addViewportId(newGlobal, chatId, threadId, id, tabId);
    const newViewportIds = selectViewportIds(candidate, chatId, threadId, tabId);
    const isCut = viewportIds?.length && !newViewportIds?.includes(viewportIds[0]);
    // To what the user writes the list scrolls from anywhere.
    const isReadingFurtherUp = !isLocalMessageId(id) && selectReadingOffset(newGlobal, chatId, threadId, tabId) > 0;
    const isUnreadLost =
      firstUnreadId && viewportIds?.includes(firstUnreadId) && !newViewportIds?.includes(firstUnreadId);
    if (!isCut || !(isReadingFurtherUp || isUnreadLost)) newGlobal = candidate;
  }
  // A slice may have brought some of those before it already.
  return fillViewports(newGlobal, chatId, threadId);
}
