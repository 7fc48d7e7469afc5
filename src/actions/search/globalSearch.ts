import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, updateGlobalSearch, updateGlobalSearchContent } from '../../global/reducers';
import { selectGlobalSearch } from '../../global/selectors';
import type { GlobalSearchContent } from '../../shared/enums';
import { throttle } from '../../shared/schedulers';

/** The conditions of the search above the chat list. Messages are loaded page by page, when the list requests them. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Also searches for chats and people, unless the search is limited to one chat. */
    setGlobalSearchQuery: { query?: string; tabId?: number };
    /** Only finds messages of one day. `date` is the start of the day, in seconds. */
    setGlobalSearchDate: { date?: number; tabId?: number };
    /** Only finds messages of this chat. */
    setGlobalSearchChatId: { id?: string; tabId?: number };
    setGlobalSearchContent: { content?: GlobalSearchContent; tabId?: number };
    /** The closing animation has started. The state is removed when it has ended. */
    setGlobalSearchClosing: { isClosing?: boolean; tabId?: number };
    addRecentlyFoundChatId: { id: string };
    clearRecentlyFoundChats: undefined;
  }
}

const THROTTLE_MS = 500;
const MAX_RECENT_CHATS = 10;
const NO_MESSAGES = { resultsByType: undefined, foundTopicIds: undefined, fetchingStatus: undefined };

addActionHandler('setGlobalSearchQuery', (global, _actions, { query, tabId }) => {
  const { chatId } = selectGlobalSearch(global, tabId) ?? {};
  if (query && !chatId) searchPeersSoon(query, tabId);

  return updateGlobalSearch(
    global,
    {
      query,
      localResults: {},
      globalResults: {},
      ...NO_MESSAGES,
      fetchingStatus: query ? { chats: !chatId, messages: true } : undefined,
    },
    tabId,
  );
});

const searchPeersSoon = throttle(searchPeers, THROTTLE_MS, false);

async function searchPeers(query: string, tabId?: number) {
  const answer = await callApi('searchChats', { query });
  const global = getGlobal();
  const search = selectGlobalSearch(global, tabId);
  // Another search has started in the meantime.
  if (search?.query !== query || search.chatId) return;

  const fetchingStatus = { ...search.fetchingStatus, chats: false };
  if (!answer) {
    setGlobal(updateGlobalSearch(global, { fetchingStatus }, tabId));
    return;
  }

  const { accountChats, accountUsers, globalChats, globalUsers } = answer;
  const withPeers = addFoundPeers(global, {
    users: [...accountUsers, ...globalUsers],
    chats: [...accountChats, ...globalChats],
  });
  const localResults = { chatIds: takeIds(accountChats), userIds: takeIds(accountUsers) };
  const globalResults = { chatIds: takeIds(globalChats), userIds: takeIds(globalUsers) };
  setGlobal(updateGlobalSearch(withPeers, { fetchingStatus, localResults, globalResults }, tabId));
}

function takeIds(peers: { id: string }[]) {
  return peers.map(({ id }) => id);
}

addActionHandler('setGlobalSearchDate', (global, actions, { date, tabId }) => {
  setGlobal(updateGlobalSearch(global, { date, query: '', ...NO_MESSAGES }, tabId));
  actions.searchMessagesGlobal({ type: 'text', tabId });
});

// The query is set to `undefined` and not to an empty text, because an open search would hide the topics of a forum.
addActionHandler('setGlobalSearchChatId', (global, actions, { id, tabId }) => {
  setGlobal(updateGlobalSearch(global, { chatId: id, query: undefined, ...NO_MESSAGES }, tabId));
  actions.searchMessagesGlobal({ type: 'text', tabId });
});

addActionHandler('setGlobalSearchContent', (global, _actions, { content, tabId }) =>
  updateGlobalSearchContent(global, content, tabId),
);

addActionHandler('setGlobalSearchClosing', (global, _actions, { isClosing, tabId }) =>
  updateGlobalSearch(global, { isClosing }, tabId),
);

addActionHandler('addRecentlyFoundChatId', (global, _actions, { id }) => {
  const others = global.recentlyFoundChatIds?.filter((chatId) => chatId !== id) ?? [];
  return { ...global, recentlyFoundChatIds: [id, ...others].slice(0, MAX_RECENT_CHATS) };
});

addActionHandler('clearRecentlyFoundChats', (global) => ({ ...global, recentlyFoundChatIds: undefined }));
