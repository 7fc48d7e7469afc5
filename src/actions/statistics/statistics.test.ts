/*
 * Tests the statistics actions with a replaced `callApi`, above all for answers that come late,
 * fail or repeat entries. Each test starts from a new state with one open channel and two
 * messages. It sets answers by the name of the call, runs actions, waits for `callsAnswered` and
 * reads the tab's state. `./room` is imported only to register the handlers.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectRightColumnContent, selectTabRecord } from '../../global/selectors';
import { RightColumnContent } from '../../shared/enums';
import type { AppChannelStatistics, AppPublicForward, GraphRecord } from '../../shared/types';
import '../ui/rightColumn';
import './room';

// Vitest moves this call above the imports, so the handlers already get the replacement. It is the
// same module that `answerCalls` comes from.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHAT = '-1001';
const actions = getActions();
const chat = makeChat({ id: CHAT, type: 'chatTypeChannel' });
const readTab = () => selectTabRecord(getGlobal());
/**
 * The type is enough, since charts are only compared here and never drawn.
 */
const graphOf = (type: GraphRecord['type']) => ({ type }) as GraphRecord;
const shareOf = (messageId: number) => ({ messageId, title: 'Reader', views: 1 }) as AppPublicForward;

/** Returns an answer that the test resolves later. */
function makeLateAnswer<Answer>() {
  // The promise runs its callback at once, so this is set before `arrive` can be called.
  let resolve!: (answer: Answer) => void;
  const promise = new Promise<Answer>((fulfil) => {
    resolve = fulfil;
  });
  // Also waits, so that the handler has gone on with the answer before the test reads the state.
  async function arrive(answer: Answer) {
    resolve(answer);
    await callsAnswered();
  }
  return { answer: () => promise, arrive };
}

beforeEach(() => {
  answerCalls();
  // Message 4 gets 40 views and 3 + 4 = 7 reactions, message 5 gets 50 views and 3 + 5 = 8.
  const messages = [4, 5].map((id) =>
    makeMessage({
      id,
      chatId: CHAT,
      viewsCount: id * 10,
      reactions: { results: [3, id].map((count) => ({ reaction: { emoticon: '👍' }, count })) },
    }),
  );
  const global = makeGlobal({ chats: [chat], messages: makeHistory(CHAT, messages) });
  const tab = makeTab({ messageLists: [{ chatId: CHAT, threadId: -1, type: 'thread' }] });
  // Without the full info, the load actions would return before any request.
  setGlobal({
    ...global,
    chats: { ...global.chats, fullInfoById: { [CHAT]: { canViewStatistics: true, statisticsDcId: 4 } } },
    byTabId: { [tab.id]: tab },
  });
});

test('statistics and boosts close other content that would cover them', async () => {
  const readContent = () => selectRightColumnContent(getGlobal());
  actions.toggleManagement({ force: true });
  actions.toggleStatistics();
  expect(readContent()).toBe(RightColumnContent.Statistics);
  actions.openBoostStatistics({ chatId: CHAT });
  expect(readContent()).toBe(RightColumnContent.BoostStatistics);
});

test('a chart that is computed on request is only requested once, and removed if that fails', async () => {
  // One finished chart and two tokens, of which the second will fail.
  const stats = {
    growthGraph: graphOf('line'),
    languagesGraph: 'languages',
    interactionsGraph: 'interactions',
  } as AppChannelStatistics;
  answerCalls({
    fetchChannelStatistics: () => ({ stats, users: [] }),
    fetchStatisticsAsyncGraph: ({ token }) => (token === 'languages' ? graphOf('area') : undefined),
  });
  actions.toggleStatistics();
  actions.loadStatistics({ chatId: CHAT });
  // The post is opened before the statistics have loaded, and stays open.
  actions.toggleMessageStatistics({ messageId: 5 });
  await callsAnswered();

  expect(getCalls('fetchStatisticsAsyncGraph')).toEqual([
    [{ token: 'languages', dcId: 4, isPercentage: true }],
    [{ token: 'interactions', dcId: 4, isPercentage: false }],
  ]);
  const { byChatId, currentMessageId } = readTab().statistics;
  // `toEqual` treats an undefined field like a missing one, so this only requires that the failed
  // token is gone.
  expect(byChatId[CHAT]).toEqual({ ...stats, languagesGraph: graphOf('area'), interactionsGraph: undefined });
  expect(currentMessageId).toBe(5);
});

test('data of the previous post is never shown for the next one', async () => {
  const [figures, shares] = [makeLateAnswer<object>(), makeLateAnswer<undefined>()];
  answerCalls({ fetchMessageStatistics: figures.answer });
  actions.toggleMessageStatistics({ messageId: 4 });
  actions.loadMessageStatistics({ chatId: CHAT, messageId: 4 });
  // Message 5 is opened while the figures of message 4 are still on their way, so they must be
  // dropped on arrival.
  actions.toggleMessageStatistics({ messageId: 5 });
  await figures.arrive({ viewsGraph: graphOf('line') });
  expect(readTab().statistics.currentMessage).toBeUndefined();

  answerCalls({ fetchMessagePublicForwards: shares.answer });
  actions.loadMessageStatistics({ chatId: CHAT, messageId: 5 });
  await callsAnswered();
  // No charts are answered this time, which leaves the counts of message 5. Its forwards are still
  // being requested.
  expect(readTab().statistics.currentMessage).toEqual({ viewsCount: 50, reactionsCount: 8 });
  actions.toggleStoryStatistics({ storyId: 5 });
  // Even a failed first page would store an empty list, so this shows that the record of the
  // closed message isn't written again.
  await shares.arrive(undefined);
  expect(readTab().statistics).toMatchObject({ currentStoryId: 5, currentMessage: undefined, currentStory: undefined });
});

test('public forwards load page by page, and a failed page can be requested again', async () => {
  // The first page answers the request that `loadMessageStatistics` starts itself. The second
  // request fails, and the third page begins with a repeated post.
  const pages = [
    { forwards: [shareOf(1), shareOf(2)], nextOffset: 'more' },
    undefined,
    { forwards: [shareOf(2), shareOf(3)], nextOffset: undefined },
  ];
  answerCalls({
    fetchMessagePublicForwards: () => {
      const page = pages.shift();
      return page && { ...page, count: 3, users: [], chats: [] };
    },
  });
  actions.toggleMessageStatistics({ messageId: 4 });
  actions.loadMessageStatistics({ chatId: CHAT, messageId: 4 });
  await callsAnswered();
  // Three calls lead to two requests: the first fails, the second asks for the same offset again,
  // and the third finds everything loaded.
  for (let i = 0; i < 3; i++) {
    actions.loadMessagePublicForwards({ chatId: CHAT, messageId: 4 });
    await callsAnswered();
    // Checked right after the failed page, which must leave the number and the offset in place.
    if (!i) expect(readTab().statistics.currentMessage).toMatchObject({ publicForwards: 3, nextOffset: 'more' });
  }
  expect(readTab().statistics.currentMessage).toMatchObject({
    publicForwards: 3,
    publicForwardsData: [1, 2, 3].map(shareOf),
    nextOffset: undefined,
  });
  expect(getCalls('fetchMessagePublicForwards').map(([{ offset }]) => offset)).toEqual([undefined, 'more', 'more']);
});

test('a story without views has statistics, too', async () => {
  // Story 1 isn't in the state, so its counts fall back to 0, and the unanswered request for
  // forwards gives an empty list.
  actions.toggleStoryStatistics({ storyId: 1 });
  actions.loadStoryStatistics({ chatId: CHAT, storyId: 1 });
  await callsAnswered();
  const nothing = { viewsCount: 0, forwardsCount: 0, reactionsCount: 0, publicForwards: 0, publicForwardsData: [] };
  expect(readTab().statistics.currentStory).toEqual(nothing);
});

/**
 * Repeated ids collapse in `boosters` but stay in `boosterIds`, so the handler has to remove them.
 */
const boostersOf = (boosterIds: string[], nextOffset?: string) => ({
  count: 9,
  users: boosterIds.map((id) => makeUser({ id })),
  boosters: Object.fromEntries(boosterIds.map((id) => [id, 1])),
  boosterIds,
  nextOffset,
});
const boostStatus = { level: 1, boosts: 9, currentLevelBoosts: 4, boostUrl: '' };

test("boosters are listed without duplicates, and a failed page doesn't change the list", async () => {
  // Repeats occur within the first page and between pages, as 2 is in the first and the last one.
  // The undefined entry is the failed request.
  const lists = [boostersOf(['1', '1', '2'], 'more'), undefined, boostersOf(['2', '3'])];
  answerCalls({ fetchBoostsStatus: () => boostStatus, fetchBoostsList: () => lists.shift() });
  actions.openBoostStatistics({ chatId: CHAT });
  await callsAnswered();
  actions.loadMoreBoosters();
  await callsAnswered();
  expect(readTab().boostStatistics).toMatchObject({
    boosterIds: ['1', '2'],
    nextOffset: 'more',
    isLoadingBoosters: false,
  });
  actions.loadMoreBoosters();
  await callsAnswered();
  expect(readTab().boostStatistics).toMatchObject({ boosterIds: ['1', '2', '3'], nextOffset: undefined });
});

test("late boosts don't reopen their panel, and a failed request closes it", async () => {
  const status = makeLateAnswer<typeof boostStatus>();
  answerCalls({ fetchBoostsStatus: status.answer, fetchBoostsList: () => boostersOf([]) });
  actions.openBoostStatistics({ chatId: CHAT });
  // The list could be answered by now, but the handler waits for both answers, so the panel is
  // closed before anything is stored.
  actions.closeBoostStatistics();
  await status.arrive(boostStatus);
  expect(readTab().boostStatistics).toBeUndefined();

  // Only the status is answered now, and the missing list is enough to close the panel.
  answerCalls({ fetchBoostsStatus: () => boostStatus });
  actions.openBoostStatistics({ chatId: CHAT });
  // The handler runs up to its first `await` at once, so the panel is open before any answer.
  expect(readTab().boostStatistics).toEqual({ chatId: CHAT });
  await callsAnswered();
  expect(readTab().boostStatistics).toBeUndefined();
});
