/*
 * Searches the open chat or thread by text and by type of media, one page at a time. Choosing a
 * query or a type just changes the state, and the separate search actions then load the pages. The
 * `nextOffsetId` stored with the results marks where the next page starts. After a request the
 * state is read again, and the page is dropped if the user has left the list or the offset has
 * moved on. Messages go to the common store, while the search keeps their ids.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getChatThreadKey, getMessageContentIds, isSearchComplete } from '../../global/helpers';
import {
  addFoundPeers,
  addMessages,
  closeLocalTextSearch,
  replaceLocalTextSearchResults,
  updateLocalMediaSearchResults,
  updateLocalMediaSearchType,
  updateLocalTextSearch,
  updateLocalTextSearchResults,
  writeTabState,
} from '../../global/reducers';
import {
  selectChat,
  selectChatMessages,
  selectCurrentMediaSearch,
  selectCurrentMessageList,
  selectCurrentTextSearch,
  selectListedIds,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, SharedMediaType } from '../../global/types';
import { MESSAGE_SEARCH_SLICE, SHARED_MEDIA_SLICE } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';

/** Searching for messages in the open chat or thread. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    openLocalTextSearch: { tabId?: number } | undefined;
    closeLocalTextSearch: { tabId?: number } | undefined;
    setLocalTextSearchQuery: { query?: string; tabId?: number };
    /** Loads the next page of results. */
    searchTextMessagesLocal: { tabId?: number } | undefined;
    setLocalMediaSearchType: { mediaType?: SharedMediaType; tabId?: number };
    /** Loads the next pages of the selected type of media. */
    searchMediaMessagesLocal: { tabId?: number } | undefined;
    /** Adds messages that were sent after the first page had loaded. */
    addLatestMediaMessages: { mediaType: SharedMediaType; tabId?: number };
  }
}

addActionHandler('openLocalTextSearch', (global, _actions, payload) => {
  const list = selectCurrentMessageList(global, payload?.tabId);
  if (!list) return undefined;
  // Closes the results of a poll, which would cover the search.
  const newGlobal = writeTabState(global, { pollResults: {} }, payload?.tabId);
  return updateLocalTextSearch(newGlobal, list.chatId, list.threadId, true, undefined, payload?.tabId);
});

addActionHandler('closeLocalTextSearch', (global, _actions, payload) => {
  const list = selectCurrentMessageList(global, payload?.tabId);
  return list && closeLocalTextSearch(global, list.chatId, list.threadId, payload?.tabId);
});

addActionHandler('setLocalTextSearchQuery', (global, _actions, { query, tabId }) => {
  const list = selectCurrentMessageList(global, tabId);
  if (!list) return undefined;
  const { chatId, threadId } = list;
  // Setting the same query again keeps the pages that are already loaded.
  const hasChanged = selectCurrentTextSearch(global, tabId)?.query !== query;
  // The offset has to go together with the old ids. Otherwise the new query would continue in the
  // middle of its results.
  const newGlobal = hasChanged
    ? replaceLocalTextSearchResults(global, chatId, threadId, undefined, undefined, undefined, tabId)
    : global;
  return updateLocalTextSearch(newGlobal, chatId, threadId, true, query, tabId);
});

addActionHandler('searchTextMessagesLocal', async (global, _actions, payload) => {
  const tabId = payload?.tabId;
  const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
  const chat = chatId ? selectChat(global, chatId) : undefined;
  const { query, results } = selectCurrentTextSearch(global, tabId) ?? {};
  if (!chat || !threadId || !query || isSearchComplete(results)) return;

  // Undefined for the first page.
  const offsetId = results?.nextOffsetId;
  const page = await callApi('searchMessagesLocal', { chat, query, threadId, limit: MESSAGE_SEARCH_SLICE, offsetId });

  const newGlobal = getGlobal();
  const current = selectCurrentMessageList(newGlobal, tabId);
  const isOpen = current?.chatId === chatId && current?.threadId === threadId;
  const search = isOpen ? selectCurrentTextSearch(newGlobal, tabId) : undefined;
  // The offset also tells whether a parallel call was faster. If two calls start at offset 50 and
  // the first one stores 20 as the next offset, the second finds 20 instead of 50 and drops its
  // page, so that no page is added twice.
  if (!page || search?.query !== query || search.results?.nextOffsetId !== offsetId) return;

  const { totalCount, nextOffsetId } = page;
  const ids = page.messages.map(({ id }) => id);
  // People and messages are stored in the same update as the ids, so the page never shows a result
  // without its message.
  const withPage = addMessages(addFoundPeers(newGlobal, page), page.messages);
  setGlobal(updateLocalTextSearchResults(withPage, chat.id, threadId, ids, totalCount, nextOffsetId, tabId));
});

addActionHandler('setLocalMediaSearchType', (global, _actions, { mediaType, tabId }) => {
  const list = selectCurrentMessageList(global, tabId);
  return list && updateLocalMediaSearchType(global, list.chatId, list.threadId, mediaType, tabId);
});

addActionHandler('searchMediaMessagesLocal', async (global, _actions, payload) => {
  const tabId = payload?.tabId;
  const list = selectCurrentMessageList(global, tabId);
  // Without a selected type there is nothing to load.
  const type = selectCurrentMediaSearch(global, tabId)?.currentType;
  if (!list || !type) return;

  // Loads two pages, so that the second one is there before the user has scrolled to the end of the first.
  if (await loadMediaPage(list, type, tabId)) await loadMediaPage(list, type, tabId);
});

addActionHandler('addLatestMediaMessages', (global, _actions, { mediaType, tabId }) => {
  const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
  const stored = selectCurrentMediaSearch(global, tabId)?.resultsByType?.[mediaType];
  // Before a first page is stored, there is nothing to add to. That page will contain the latest
  // messages anyway.
  if (!chatId || !threadId || !stored) return undefined;

  const { foundIds, totalCount = 0, nextOffsetId } = stored;
  // The results start with the newest message, so the first id is the limit. With found ids 90 and
  // 80 and listed ids 85, 90 and 95, just 95 is later. If nothing was found yet, the limit is 0
  // and all listed ids pass, except local ones.
  const latestId = foundIds?.[0] ?? 0;
  const laterIds = selectListedIds(global, chatId, threadId)?.filter((id) => id > latestId && !isLocalMessageId(id));
  const newIds = getMessageContentIds(selectChatMessages(global, chatId) ?? {}, laterIds ?? [], mediaType);
  if (!newIds.length) return undefined;
  // The stored total doesn't include the new messages: 40 found before and 2 new ones make 42. The
  // offset stays the same, because it belongs to the older end of the results.
  const newCount = totalCount + newIds.length;
  return updateLocalMediaSearchResults(global, chatId, threadId, mediaType, newIds, newCount, nextOffsetId, tabId);
});

/** Returns whether the page had any results. */
async function loadMediaPage({ chatId, threadId }: MessageListEntry, type: SharedMediaType, tabId?: number) {
  const key = getChatThreadKey(chatId, threadId);
  // The selector for media knows just the open list, so its result counts only while that is still
  // the list the page was requested for.
  const selectStored = (state: GlobalState) => {
    const current = selectCurrentMessageList(state, tabId);
    const isOpen = current && getChatThreadKey(current.chatId, current.threadId) === key;
    return isOpen ? selectCurrentMediaSearch(state, tabId) : undefined;
  };

  const chat = selectChat(getGlobal(), chatId);
  // Read from the current state and not passed in, so that the second of two calls in a row
  // continues after the first.
  const stored = selectStored(getGlobal())?.resultsByType?.[type];
  if (!chat || isSearchComplete(stored)) return false;

  const offsetId = stored?.nextOffsetId;
  const page = await callApi('searchMessagesLocal', { chat, type, threadId, limit: 2 * SHARED_MEDIA_SLICE, offsetId });
  const global = getGlobal();
  const search = selectStored(global);
  // The selected type isn't compared. If the user has switched to another type, the page is still
  // stored under the type it was requested for.
  if (!page || !search || search.resultsByType?.[type]?.nextOffsetId !== offsetId) return false;

  const { totalCount, nextOffsetId } = page;
  const ids = page.messages.map(({ id }) => id);
  const withPage = addMessages(addFoundPeers(global, page), page.messages);
  setGlobal(updateLocalMediaSearchResults(withPage, chatId, threadId, type, ids, totalCount, nextOffsetId, tabId));
  // Means that the page was stored, whatever the number of its messages.
  return true;
}
