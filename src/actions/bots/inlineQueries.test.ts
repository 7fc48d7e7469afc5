/*
 * Tests inline queries from typing to the shown results, on fake timers and with a worker whose
 * answers take a fixed time. Looking up the bot takes 300 ms and a page of results 100 ms, or 5000
 * ms for the query 'slow', so the order of events can be worked out exactly.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectDraft, selectTabRecord } from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { sleep } from '../../shared/schedulers';
import '../messages/drafts';
import './inlineQueries';
import './inlineResults';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHAT_ID = '-1';
const bot = makeUser({ id: '2', type: 'userTypeBot' });
const actions = getActions();

const inlineBots = () => selectTabRecord(getGlobal()).inlineBots;
const ask = (query: string, offset?: string) =>
  actions.queryInlineBot({ chatId: CHAT_ID, username: 'books', query, offset });

function shownIds() {
  const { books } = inlineBots().byUsername;
  return books ? books.results.map(({ id }) => id) : undefined;
}

/**
 * The keys are the requested offsets. Neighbouring pages overlap, so the tests also show that
 * repeated results are dropped.
 */
const PAGES: Record<string, [ids: string[], nextOffset?: string]> = {
  '': [['a', 'b'], '2'],
  '2': [['b', 'c'], '3'],
  // Some bots return to an earlier offset after the last page.
  '3': [['a', 'b'], '2'],
};

beforeEach(() => {
  vi.useFakeTimers();
  setGlobal(makeGlobal({ chats: [makeChat({ id: CHAT_ID })] }));
  answerCalls({
    async fetchInlineBot() {
      await sleep(300);
      return { user: bot, chat: undefined };
    },
    async fetchInlineBotResults({ query, offset = '' }) {
      await sleep(query === 'slow' ? 5000 : 100);
      const [ids, nextOffset] = PAGES[offset];
      // The query becomes part of the id, so 'key' gives 'keya' and 'keyb', and a test can see
      // which query was answered.
      const results = ids.map((id) => ({ id: query + id, queryId: '1', type: 'article' }));
      return { results, nextOffset, cacheTime: 300, isGallery: false, users: [] } as never;
    },
  });
});

test('while typing, the bot is looked up once and only gets the last query', async () => {
  for (const query of ['', 'k', 'ke', 'key']) {
    ask(query);
    await vi.advanceTimersByTimeAsync(100);
  }
  // The queries start at 0, 100, 200 and 300 ms. The quiet time of 500 ms counts from the last
  // one, so a single request goes out at about 800 ms.
  await vi.advanceTimersByTimeAsync(2000);
  expect(getCalls('fetchInlineBot')).toHaveLength(1);
  expect(getCalls('fetchInlineBotResults').map(([{ query }]) => query)).toEqual(['key']);
  expect(shownIds()).toEqual(['keya', 'keyb']);
});

test('late answers are ignored', async () => {
  ask('slow');
  await vi.advanceTimersByTimeAsync(1000);
  ask('fast');
  // 'slow' is requested at about 800 ms and answered at 5800 ms. By then 'fast', answered at about
  // 1600 ms, has replaced it.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(shownIds()).toEqual(['fasta', 'fastb']);
  expect(inlineBots().isLoading).toBe(false);
});

test('further pages are added until one has nothing new', async () => {
  // Offset '2' adds 'c', and '3' brings nothing new, which ends the loading. The fourth query
  // therefore causes no request.
  for (const offset of [undefined, '2', '3', '2']) {
    ask('', offset);
    await vi.advanceTimersByTimeAsync(1000);
  }
  expect(shownIds()).toEqual(['a', 'b', 'c']);
  expect(getCalls('fetchInlineBotResults')).toHaveLength(3);
});

test('results are kept for as long as the bot allows', async () => {
  ask('key');
  await vi.advanceTimersByTimeAsync(1000);
  actions.resetAllInlineBots();
  expect(shownIds()).toHaveLength(2);
  // The answer came after 900 ms and is valid for 300 seconds, so it expires at 300,900 ms. The
  // first reset ran at 1000 ms, the second runs at 301,000 ms.
  await vi.advanceTimersByTimeAsync(300_000);
  actions.resetAllInlineBots();
  expect(shownIds()).toEqual([]);
});

test('a username that belongs to no inline bot is only looked up once', async () => {
  answerCalls();
  for (const query of ['a', 'b']) {
    ask(query);
    await vi.advanceTimersByTimeAsync(1000);
    // Even a forced reset must not drop the knowledge that there is no such bot.
    actions.resetInlineBot({ username: 'books', force: true });
  }
  expect(getCalls('fetchInlineBot')).toHaveLength(1);
  expect(getCalls('fetchInlineBotResults')).toEqual([]);
});

test("if a result can't be sent, its query returns to the input", async () => {
  const messageList = { chatId: CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' } as const;
  // The successful case runs first, so it starts without a draft left by the other one.
  for (const [isTaken, draft] of [
    [true, undefined],
    [false, { text: '@books key' }],
  ] as const) {
    answerCalls({ sendInlineBotResult: () => isTaken });
    actions.sendInlineBotResult({ id: 'a', queryId: '1', messageList, question: { text: '@books key' } });
    await vi.runAllTimersAsync();
    expect(selectDraft(getGlobal(), CHAT_ID, CHAT_MAIN_THREAD_ID)?.text).toEqual(draft);
  }
});
