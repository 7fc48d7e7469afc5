/*
 * Works out whether the requests of a whole chat, of one thread or of neither can be cancelled
 * when a tab moves on.
 */
import { callApi } from '../../../app/callApi';
import { selectCurrentMessageList } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';

/**
 * Called before a tab opens another message list. Cancels the
 * requests for the previous list, unless another tab shows it.
 */
export function abortPreviousChatRequests(
  global: GlobalState,
  chatId: string | undefined,
  threadId: number,
  tabId: number,
) {
  const previous = selectCurrentMessageList(global, tabId);
  if (!previous || (previous.chatId === chatId && previous.threadId === threadId)) return;

  const shownInOtherTabs = Object.keys(global.byTabId)
    .filter((id) => Number(id) !== tabId)
    .map((id) => selectCurrentMessageList(global, Number(id)))
    .filter((list) => list?.chatId === previous.chatId);
  // The tab's own next list counts for the chat, but not for the thread. Going from thread 5 to
  // thread 7 of a chat therefore cancels thread 5, unless another tab shows it. If no tab keeps
  // the chat, the call names no thread.
  const isChatShown = previous.chatId === chatId || shownInOtherTabs.length > 0;
  const isThreadShown = shownInOtherTabs.some((list) => list?.threadId === previous.threadId);
  if (isChatShown && isThreadShown) return;

  void callApi('abortChatRequests', {
    chatId: previous.chatId,
    threadId: isChatShown ? previous.threadId : undefined,
  });
}
