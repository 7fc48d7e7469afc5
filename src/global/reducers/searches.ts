/*
 * Computes new states for the searches of a tab: the global one, and those for text and shared
 * media inside a chat thread. An update reads what the tab has stored, merges the changes with
 * patch and passes the result to writeTabState. New pages of results are appended to the stored
 * ids, after which countResults settles the total. Searches inside a chat are stored under a key
 * of chat and thread, and removeFoundMessages relies on the chat prefix of that key. The modal for
 * invite links is updated here as well.
 */
import type { GlobalSearchContent } from '../../shared/enums';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { getChatThreadKey, getFoundId } from '../helpers/keys';
import { selectTabRecord } from '../selectors/tabs';
import type {
  GlobalSearch,
  GlobalSearchType,
  GlobalState,
  LocalMediaSearch,
  LocalTextSearch,
  SearchResults,
  SharedMediaType,
} from '../types';
import { appendNew, appendNewDescending, patch, patchEntries, withoutItems } from './patch';
import { writeTabState } from './tabs';

/**
 * The current tab is only read if the caller gives no id. Reducers that call one another pass the
 * id on, so that all steps of an update reach the same tab.
 */
export function updateGlobalSearch(
  global: GlobalState,
  changes: Partial<GlobalSearch>,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeTabState(global, { globalSearch: patch(selectTabRecord(global, tabId)?.globalSearch, changes) }, tabId);
}

export function updateGlobalSearchContent(
  global: GlobalState,
  currentContent: GlobalSearchContent | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return updateGlobalSearch(global, { currentContent }, tabId);
}

export function updateGlobalSearchFetchingStatus(
  global: GlobalState,
  changes: NonNullable<GlobalSearch['fetchingStatus']>,
  tabId = readCurrentTabId(),
): GlobalState {
  // Merged with the stored status, so that the flag of one kind of search can change without
  // losing the others.
  const fetchingStatus = patch(selectTabRecord(global, tabId)?.globalSearch.fetchingStatus, changes);
  return updateGlobalSearch(global, { fetchingStatus }, tabId);
}

export function updateGlobalSearchResults(
  global: GlobalState,
  messages: readonly AppMessage[],
  totalCount: number | undefined,
  type: GlobalSearchType,
  nextOffsetId: number | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  // The arrival of a page also ends the loading of messages. The results below are written on top
  // of this state, because starting from global again would lose the change.
  const withStatus = updateGlobalSearchFetchingStatus(global, { messages: false }, tabId);
  // Reading from the former state is fine here, as the step above only touches the fetching
  // status.
  const resultsByType = selectTabRecord(global, tabId)?.globalSearch.resultsByType;
  const stored = resultsByType?.[type]?.foundIds;
  const foundIds = appendNew(
    stored,
    messages.map(({ chatId, id }) => getFoundId(chatId, id)),
  );
  // Replaces the whole entry of this type, so an offset from the former page doesn't outlive a
  // page that comes without one.
  const results = { totalCount: countResults(stored, foundIds, totalCount), nextOffsetId, foundIds };
  return updateGlobalSearch(withStatus, { resultsByType: patch(resultsByType, { [type]: results }) }, tabId);
}

export function updateLocalTextSearch(
  global: GlobalState,
  chatId: string,
  threadId: number,
  isActive: boolean,
  query: string | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return patchLocalTextSearch(global, chatId, threadId, { isActive, query }, tabId);
}

/** Also removes the query and its results. */
export function closeLocalTextSearch(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
): GlobalState {
  // Two steps are needed, since the results are a field of their own that a change of the query
  // leaves alone.
  const closed = updateLocalTextSearch(global, chatId, threadId, false, undefined, tabId);
  return replaceLocalTextSearchResults(closed, chatId, threadId, undefined, undefined, undefined, tabId);
}

export function replaceLocalTextSearchResults(
  global: GlobalState,
  chatId: string,
  threadId: number,
  foundIds: number[] | undefined,
  totalCount: number | undefined,
  nextOffsetId: number | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  // The three values form one new object. An undefined argument therefore clears its field instead
  // of keeping the stored value.
  return patchLocalTextSearch(global, chatId, threadId, { results: { foundIds, totalCount, nextOffsetId } }, tabId);
}

export function updateLocalTextSearchResults(
  global: GlobalState,
  chatId: string,
  threadId: number,
  newIds: readonly number[],
  totalCount: number | undefined,
  nextOffsetId: number | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const key = getChatThreadKey(chatId, threadId);
  // The record type claims a search for every key, so the cast brings back the undefined of a
  // thread that hasn't been searched yet.
  const search = selectTabRecord(global, tabId)?.localTextSearch.byChatThreadKey[key] as LocalTextSearch | undefined;
  const stored = search?.results?.foundIds;
  // These are bare message ids, as the chat is already part of the key. The global search has to
  // store chat and message together.
  const foundIds = appendNewDescending(stored, newIds);
  const count = countResults(stored, foundIds, totalCount);
  return replaceLocalTextSearchResults(global, chatId, threadId, foundIds, count, nextOffsetId, tabId);
}

export function updateLocalMediaSearchType(
  global: GlobalState,
  chatId: string,
  threadId: number,
  currentType: SharedMediaType | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return patchLocalMediaSearch(global, chatId, threadId, { currentType }, tabId);
}

export function updateLocalMediaSearchResults(
  global: GlobalState,
  chatId: string,
  threadId: number,
  type: SharedMediaType,
  newIds: readonly number[],
  totalCount: number | undefined,
  nextOffsetId: number | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  const key = getChatThreadKey(chatId, threadId);
  const search = selectTabRecord(global, tabId)?.localMediaSearch.byChatThreadKey[key] as LocalMediaSearch | undefined;
  const stored = search?.resultsByType?.[type]?.foundIds;
  const foundIds = appendNewDescending(stored, newIds);
  const results = { foundIds, totalCount: countResults(stored, foundIds, totalCount), nextOffsetId };
  // Only the entry of this media type is replaced, and the results of the other types stay.
  const resultsByType = patch(search?.resultsByType, { [type]: results });
  return patchLocalMediaSearch(global, chatId, threadId, { resultsByType }, tabId);
}

/** Removes deleted messages from the search results of every tab. */
export function removeFoundMessages(global: GlobalState, chatId: string, ids: readonly number[]): GlobalState {
  // The same messages are needed in two forms: searches inside a chat hold bare ids such as 7, and
  // the global search holds keys such as '-1_7' for message 7 of chat -1.
  const deletedIds = new Set(ids);
  const deletedKeys = new Set(ids.map((id) => getFoundId(chatId, id)));
  let newGlobal = global;
  // The loop reads the tabs of the original state while the writes add up in newGlobal. Each tab
  // is visited once, so what is read here is never out of date.
  for (const [tabId, { globalSearch, localTextSearch, localMediaSearch }] of Object.entries(global.byTabId)) {
    const changes = {
      globalSearch: withoutFoundOfTypes(globalSearch, deletedKeys),
      localTextSearch: patchSearchesOfChat(localTextSearch, chatId, (search) =>
        patch(search, { results: withoutFound(search.results, deletedIds) }),
      ),
      localMediaSearch: patchSearchesOfChat(localMediaSearch, chatId, (search) =>
        withoutFoundOfTypes(search, deletedIds),
      ),
    };
    // Object.entries gives the tab ids as strings, but tabs are addressed by number.
    newGlobal = writeTabState(newGlobal, changes, Number(tabId));
  }
  // This is still the global that was passed in if no search held any of the ids. That depends on
  // the helpers below returning their input when they remove nothing.
  return newGlobal;
}

export function updateInviteViaLinkModal(
  global: GlobalState,
  userIds: readonly string[],
  chatId: string,
  tabId = readCurrentTabId(),
): GlobalState {
  const stored = selectTabRecord(global, tabId)?.inviteViaLinkModal;
  // Users from earlier calls stay in the list, and those already listed aren't added twice.
  const restrictedUserIds = appendNew(stored?.restrictedUserIds, userIds);
  return writeTabState(global, { inviteViaLinkModal: patch(stored, { restrictedUserIds, chatId }) }, tabId);
}

/** If a page has no new results, it was the last one, whatever total the server has sent. */
function countResults<Id>(stored: readonly Id[] = [], foundIds: readonly Id[], totalCount: number | undefined) {
  // If 1 id is stored and the page only repeats it, the length stays 1 and so the total becomes 1,
  // even if the server says 10. When the page adds an id, the given total is passed on, and it may
  // be undefined. An empty first page gives 0.
  return foundIds.length > stored.length ? totalCount : foundIds.length;
}

/**
 * The open state, the query and the results all go through here, so each can change while the
 * others stay.
 */
function patchLocalTextSearch(
  global: GlobalState,
  chatId: string,
  threadId: number,
  changes: Partial<LocalTextSearch>,
  tabId: number,
): GlobalState {
  const stored = selectTabRecord(global, tabId)?.localTextSearch;
  return writeTabState(global, { localTextSearch: patchThreadSearch(stored, chatId, threadId, changes) }, tabId);
}

function patchLocalMediaSearch(
  global: GlobalState,
  chatId: string,
  threadId: number,
  changes: Partial<LocalMediaSearch>,
  tabId: number,
): GlobalState {
  const stored = selectTabRecord(global, tabId)?.localMediaSearch;
  return writeTabState(global, { localMediaSearch: patchThreadSearch(stored, chatId, threadId, changes) }, tabId);
}

/**
 * Patches on two levels, first the search of the thread and then the map around it, so that other
 * threads keep their searches. For a thread without a search, the changes become its first one.
 */
function patchThreadSearch<Search extends object>(
  searches: { byChatThreadKey: Record<string, Search> } | undefined,
  chatId: string,
  threadId: number,
  changes: Partial<Search>,
) {
  const key = getChatThreadKey(chatId, threadId);
  const byKey = searches?.byChatThreadKey;
  return { byChatThreadKey: patch(byKey, { [key]: patch(byKey?.[key], changes) }) };
}

function patchSearchesOfChat<Search extends object>(
  searches: { byChatThreadKey: Record<string, Search> },
  chatId: string,
  change: (search: Search) => Search,
) {
  const byKey = searches.byChatThreadKey;
  // The underscore has to be part of the prefix: chat -1 matches '-1_4' and '-1_-1', but not
  // '-12_-1'. This finds all threads of the chat.
  const ofChat = Object.entries(byKey).filter(([key]) => key.startsWith(`${chatId}_`));
  const changed = new Map(ofChat.map(([key, search]) => [key, change(search)]));
  return patch(searches, { byChatThreadKey: patchEntries(byKey, changed) });
}

/**
 * The ids are strings in the global search and numbers in the media search of a chat, so their
 * type is left open.
 */
type SearchOfTypes<Id> = { resultsByType?: Record<string, SearchResults<Id> | undefined> };

function withoutFoundOfTypes<Id, Search extends SearchOfTypes<Id>>(search: Search, ids: ReadonlySet<Id>): Search {
  const { resultsByType } = search;
  if (!resultsByType) return search;
  const left = Object.entries(resultsByType).map(([type, results]) => [type, withoutFound(results, ids)] as const);
  // The compiler can't tell that a patched object is still the caller's own type, hence the cast.
  return patch<SearchOfTypes<Id>>(search, { resultsByType: patchEntries(resultsByType, new Map(left)) }) as Search;
}

function withoutFound<Id>(results: SearchResults<Id> | undefined, ids: ReadonlySet<Id>) {
  const { foundIds: stored, totalCount } = results ?? {};
  const foundIds = stored && withoutItems(stored, ids);
  // Handing back the same object tells the callers that nothing was removed, so they don't have to
  // copy anything either.
  if (!stored || !foundIds || foundIds === stored) return results;
  // Lowers the total by the number of removed ids: if 1 of 3 stored ids is left, 30 becomes 28. A
  // total that is 0 or undefined stays as it is, and so does the offset for the next page.
  return { ...results, foundIds, totalCount: totalCount && totalCount - (stored.length - foundIds.length) };
}
