/*
 * Opens, extends and closes the list of a channel's boosters, which each tab keeps in
 * `boostStatistics`. Opening stores just the chat id, and the rest follows when both requests have
 * been answered. Later pages are appended to that record. The panel can be closed or changed
 * during a request, so answers are checked against the tab's current state before they are stored.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, writeTabState } from '../../global/reducers';
import { appendNew } from '../../global/reducers/patch';
import { selectChat, selectTabRecord } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { uncoverStatistics } from './panels';

/** The boosts of a channel, and the people who have given them. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    openBoostStatistics: { chatId: string; tabId?: number };
    closeBoostStatistics: { tabId?: number } | undefined;
    loadMoreBoosters: { tabId?: number } | undefined;
  }
}

addActionHandler('openBoostStatistics', async (global, actions, { chatId, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  uncoverStatistics(global, actions, tabId);
  // The statistics of the channel would cover the boosts.
  setGlobal(writeTabState(global, { boostStatistics: { chatId }, isStatisticsShown: false }, tabId));
  const [list, boostStatus] = await Promise.all([
    callApi('fetchBoostsList', { chat }),
    callApi('fetchBoostsStatus', { chat }),
  ]);
  const newGlobal = getGlobal();
  // A closed panel has no chat id and another channel has a different one. In both cases the
  // answer is dropped.
  if (selectTabRecord(newGlobal, tabId)?.boostStatistics?.chatId !== chatId) return;
  if (!list || !boostStatus) {
    setGlobal(writeTabState(newGlobal, { boostStatistics: undefined }, tabId));
    return;
  }

  const { users, boosters, count, nextOffset } = list;
  // Even the first page can name somebody twice: 1, 1, 2 becomes 1, 2.
  const boosterIds = appendNew([], list.boosterIds);
  const boostStatistics = { chatId, boostStatus, boosters, boosterIds, count, nextOffset };
  setGlobal(writeTabState(addUsers(newGlobal, indexByKey(users, 'id')), { boostStatistics }, tabId));
});

addActionHandler('closeBoostStatistics', (global, _actions, payload) =>
  writeTabState(global, { boostStatistics: undefined }, payload?.tabId),
);

addActionHandler('loadMoreBoosters', async (global, _actions, payload) => {
  const { tabId } = payload ?? {};
  const before = selectTabRecord(global, tabId)?.boostStatistics;
  const chat = before && selectChat(global, before.chatId);
  // The flag set below keeps a second call from requesting the same offset.
  if (!chat || before.isLoadingBoosters) return;

  const loading = { ...before, isLoadingBoosters: true };
  setGlobal(writeTabState(global, { boostStatistics: loading }, tabId));
  const list = await callApi('fetchBoostsList', { chat, offset: before.nextOffset });
  const newGlobal = getGlobal();
  // Compared by identity: if the panel was closed or opened again meanwhile, the record is no
  // longer this very object.
  if (selectTabRecord(newGlobal, tabId)?.boostStatistics !== loading) return;

  // After a failure, `list` is undefined and spreads to nothing. The list and `nextOffset` then
  // stay as they were, so the same page can be requested again.
  const boostStatistics = {
    ...before,
    isLoadingBoosters: false,
    ...(list && {
      boosters: { ...before.boosters, ...list.boosters },
      boosterIds: appendNew(before.boosterIds, list.boosterIds),
      count: list.count,
      nextOffset: list.nextOffset,
    }),
  };
  setGlobal(
    writeTabState(list ? addUsers(newGlobal, indexByKey(list.users, 'id')) : newGlobal, { boostStatistics }, tabId),
  );
});
