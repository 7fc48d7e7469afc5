/*
 * Looks up people for pickers while the user types. The action stores the new query at once and
 * requests results later; the answer goes into the same tab's userSearch, together with the users
 * it refers to.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, updateUserSearch } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { throttle } from '../../shared/schedulers';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Searches for people in pickers. */
    setUserSearchQuery: { query?: string; tabId?: number };
  }
}

const THROTTLE_MS = 500;

addActionHandler('setUserSearchQuery', (global, _actions, { query, tabId }) => {
  if (query) searchUsersSoon(query, tabId);
  // Old results go at once, and an empty query never shows a loading state.
  const changes = { query, fetchingStatus: Boolean(query), localUserIds: undefined, globalUserIds: undefined };
  return updateUserSearch(global, changes, tabId);
});

const searchUsersSoon = throttle(searchUsers, THROTTLE_MS, false);

async function searchUsers(query: string, tabId?: number) {
  const answer = await callApi('searchChats', { query });
  const global = getGlobal();
  // A late answer for "ga" is dropped once the query is "gard", as is one for a closed tab.
  if (selectTabRecord(global, tabId)?.userSearch.query !== query) return;

  const { accountUsers = [], globalUsers = [] } = answer ?? {};
  // Without an answer, loading still ends and both id lists stay undefined.
  const found = answer && {
    localUserIds: accountUsers.map(({ id }) => id),
    globalUserIds: globalUsers.map(({ id }) => id),
  };
  const withUsers = addUsers(global, indexByKey([...accountUsers, ...globalUsers], 'id'));
  setGlobal(updateUserSearch(withUsers, { fetchingStatus: false, ...found }, tabId));
}
