/*
 * Queries inline bots while the user types, and keeps the results in the tab under the username of
 * the bot. A query makes sure that the bot has been looked up, waits for a pause in typing and
 * then fetches a page, which replaces or extends the results. An entry is missing before the
 * lookup, `false` if there is no such bot, and a record otherwise. The global can change during
 * every wait, so it is read again afterwards, and answers that no longer fit the record are
 * dropped.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { addFoundPeers, addUsers, writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord, selectUser } from '../../global/selectors';
import type { GlobalState, InlineBotData, TabState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { makeLatestRequests } from '../../shared/requests';
import type { NoneToVoid } from '../../shared/schedulers';
import { debounce } from '../../shared/schedulers';
import { serverNowSeconds } from '../../shared/serverTime';

type Query = {
  chatId: string;
  /** In lower case. */
  username: string;
  query: string;
  /** The offset of a further page. */
  offset?: string;
  tabId?: number;
};

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    queryInlineBot: Query;
    /** Closes the results of the bot. They are kept for the time that the bot allows, unless `force` is set. */
    resetInlineBot: { username: string; force?: boolean; tabId?: number };
    resetAllInlineBots: { tabId?: number } | undefined;
    /** Loads the inline bots that the user uses most. */
    loadTopInlineBots: undefined;
  }
}

const QUIET_MS = 500;
const TOP_BOTS_INTERVAL_SECONDS = 60;

/** Shared by all queries, since only the latest one counts while the user is typing. */
const runWhenQuiet = debounce((job: NoneToVoid) => job(), QUIET_MS, false);

/**
 * Holds a username only while its lookup is running, to prevent a second request. The result
 * itself is remembered in the tab.
 */
const lookedUpUsernames = new Set<string>();
let newestQuery: Query | undefined;
const resultRequests = makeLatestRequests();

addActionHandler('queryInlineBot', async (global, _actions, query) => {
  const { username, tabId } = query;
  const known = readBot(global, username, tabId);
  // `false` is a remembered miss, while `undefined` means that the username still has to be looked
  // up.
  if (known === false) return;

  // Must come before the early return below. If 'ke' is typed while the lookup for 'k' is running,
  // its call ends there, and the first call goes on with 'ke'.
  newestQuery = query;
  if (!known) {
    if (lookedUpUsernames.has(username)) return;

    lookedUpUsernames.add(username);
    const isFound = await findBot(username, tabId);
    lookedUpUsernames.delete(username);
    if (!isFound) return;
  }

  const newest = newestQuery;
  // If the newest query is for another bot, its own call takes care of it.
  if (newest.username === username && isAnswerMissing(newest)) runWhenQuiet(() => void fetchResults(newest));
});

addActionHandler('resetInlineBot', (global, _actions, { username, force, tabId }) => {
  const known = readBot(global, username, tabId);
  if (!known || (!force && Date.now() < known.cacheTime)) return undefined;
  // Keeps the id, so the bot needn't be looked up again.
  return writeBot(global, username, makeBotData(known.id), tabId);
});

addActionHandler('resetAllInlineBots', (global, actions, payload) => {
  const tabId = payload?.tabId ?? readCurrentTabId();
  const byUsername = selectTabRecord(global, tabId)?.inlineBots.byUsername ?? {};
  for (const username of Object.keys(byUsername)) actions.resetInlineBot({ username, tabId });
});

addActionHandler('loadTopInlineBots', async ({ topInlineBots: { lastRequestedAt } }) => {
  // Both times are in seconds. The time is stored only with an answer, so a request without one
  // can be repeated at once.
  if (lastRequestedAt && serverNowSeconds() - lastRequestedAt < TOP_BOTS_INTERVAL_SECONDS) return;

  const top = await callApi('fetchTopInlineBots');
  if (!top) return;
  const global = addUsers(getGlobal(), indexByKey(top.users, 'id'));
  setGlobal({ ...global, topInlineBots: { userIds: top.ids, lastRequestedAt: serverNowSeconds() } });
});

function readBot(global: GlobalState, username: string, tabId?: number) {
  const byUsername = selectTabRecord(global, tabId)?.inlineBots.byUsername;
  // A plain lookup of a username like 'constructor' would find an inherited property instead of an
  // entry.
  return byUsername && Object.hasOwn(byUsername, username) ? byUsername[username] : undefined;
}

function writeBot(global: GlobalState, username: string, data: InlineBotData | false, tabId?: number) {
  const byUsername = selectTabRecord(global, tabId)?.inlineBots.byUsername;
  return writeInlineBots(global, { byUsername: { ...byUsername, [username]: data } }, tabId);
}

function writeInlineBots(global: GlobalState, changes: Partial<TabState['inlineBots']>, tabId?: number) {
  const tab = selectTabRecord(global, tabId);
  // A tab that has gone during a wait leaves the global unchanged.
  return tab ? writeTabState(global, { inlineBots: { ...tab.inlineBots, ...changes } }, tabId) : global;
}

function makeBotData(id: string): InlineBotData {
  // With a `cacheTime` of 0 the record counts as expired. Otherwise an empty query would match
  // `query` and never be fetched.
  return { id, query: '', offset: '', canLoadMore: true, results: [], cacheTime: 0 };
}

/** If the username doesn't belong to an inline bot, this is remembered, so that the server isn't asked again. */
async function findBot(username: string, tabId?: number) {
  const found = await callApi('fetchInlineBot', { username });
  const { user, chat } = found ?? {};
  const global = user ? addFoundPeers(getGlobal(), { users: [user], chats: chat ? [chat] : [] }) : getGlobal();
  setGlobal(writeBot(global, username, user ? makeBotData(user.id) : false, tabId));
  return Boolean(user);
}

/**
 * A new text always needs a request. For the same text, a further page depends on `canLoadMore`,
 * and the first page on whether the results have expired.
 */
function isAnswerMissing({ username, query, offset, tabId }: Query) {
  const known = readBot(getGlobal(), username, tabId);
  if (!known) return false;
  if (known.query !== query) return true;
  return offset ? known.canLoadMore : Date.now() >= known.cacheTime;
}

async function fetchResults({ chatId, username, query, offset, tabId }: Query) {
  const global = getGlobal();
  const known = readBot(global, username, tabId);
  const bot = known && selectUser(global, known.id);
  const chat = selectChat(global, chatId);
  if (!known || !bot || !chat) return;

  const isLatest = resultRequests.begin();
  // A first page clears the old results before the request. Its `offset` of undefined marks the
  // record as waiting, and the `cacheTime` of 0 lets the query be repeated if no answer comes.
  const asked = offset ? known : { ...known, query, offset: undefined, results: [], cacheTime: 0 };
  setGlobal(writeBot(writeInlineBots(global, { isLoading: true }, tabId), username, asked, tabId));

  const answer = await callApi('fetchInlineBotResults', { bot, chat, query, offset });
  // An older request must not end the loading state while a newer one is still running.
  if (isLatest()) setGlobal(writeInlineBots(getGlobal(), { isLoading: false }, tabId));
  const current = readBot(getGlobal(), username, tabId);
  // The user has typed more or scrolled on in the meantime.
  if (!answer || !current || current.query !== query || current.offset !== asked.offset) return;

  const knownIds = new Set(current.results.map(({ id }) => id));
  const news = answer.results.filter(({ id }) => !knownIds.has(id));
  // A page without new results ends the loading even if the bot names another offset. Otherwise a
  // bot that leads back to earlier pages could be asked without end.
  const nextOffset = news.length ? answer.nextOffset : undefined;
  // Only the first page contains the button and the other options that are shown with the results.
  const former = offset ? current : undefined;
  // The answer gives its `cacheTime` as a duration in seconds, but the record holds the moment of
  // expiry in milliseconds: 300 becomes now plus 300,000.
  setGlobal(
    writeBot(
      getGlobal(),
      username,
      {
        ...current,
        help: answer.help,
        cacheTime: Date.now() + answer.cacheTime * 1000,
        isGallery: news.length ? answer.isGallery : current.isGallery,
        switchPm: answer.switchPm ?? former?.switchPm,
        switchWebview: answer.switchWebview ?? former?.switchWebview,
        results: [...current.results, ...news],
        offset: nextOffset ?? '',
        canLoadMore: Boolean(nextOffset),
      },
      tabId,
    ),
  );
}
