/*
 * Tests how message views, translations and poll results pass from faked server answers into the
 * global state. Each test starts with one chat of three messages, viewed five times each. Time is
 * faked, so a test has to advance the timers itself before delayed requests and their answers take
 * effect.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectChatMessage, selectMessageTranslations, selectTabRecord } from '../../../global/selectors';
import '.';
import '../pollResults';

vi.mock('../../../app/callApi', () => import('../../../../test/actions'));

const actions = getActions();
const chat = makeChat({ id: '-1001' });
const chatId = chat.id;

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
  const messages = makeHistory(
    chatId,
    [1, 2, 3].map((id) => makeMessage({ id, chatId, viewsCount: 5 })),
  );
  setGlobal(makeGlobal({ chats: [chat], messages }));
});
afterEach(() => void vi.useRealTimers());

test('views within a second are sent in one request', async () => {
  const viewsInfo = [{ id: 1, views: 6, forwards: 2, threadInfo: undefined }];
  answerCalls({ fetchMessageViews: () => ({ viewsInfo, users: [], chats: [] }) });
  actions.scheduleForViewsIncrement({ chatId, ids: [1, 2] });
  await vi.advanceTimersByTimeAsync(900);
  // Message 2 is scheduled twice, 900 ms apart, but the single request lists it once.
  actions.scheduleForViewsIncrement({ chatId, ids: [2, 3] });
  await vi.advanceTimersByTimeAsync(2000);
  expect(getCalls('fetchMessageViews')).toMatchObject([[{ ids: [1, 2, 3], shouldIncrement: true }]]);
  expect(selectChatMessage(getGlobal(), chatId, 1)).toMatchObject({ viewsCount: 6, forwardsCount: 2 });
  // The answer only covers message 1, so message 2 keeps its count of 5.
  expect(selectChatMessage(getGlobal(), chatId, 2)).toMatchObject({ viewsCount: 5 });
});

test('a failed translation ends its loading state and can be requested again', async () => {
  const read = () => selectMessageTranslations(getGlobal(), chatId, 'pl')[1];
  actions.requestMessageTranslation({ chatId, id: 1, toLanguageCode: 'pl' });
  actions.translateMessages({ chatId, messageIds: [1], toLanguageCode: 'pl' });
  // The pending state is visible before any timer runs. The request then fails, as no answer is
  // set for it.
  expect(read()).toEqual({ isPending: true });
  await vi.runAllTimersAsync();
  expect(read()).toEqual({ isPending: false });
  actions.requestMessageTranslation({ chatId, id: 1, toLanguageCode: 'pl' });
  // Requesting again clears the entry with `isPending: false`, so nothing marks the message as
  // already tried.
  expect(read()).toBeUndefined();
});

test('voters are listed without duplicates, and only in the tab with the open poll', async () => {
  // Voter 7 is already in the open list, and 8 is new: 6, 7 plus 7, 8 has to give 6, 7, 8.
  const votes = ['7', '8'].map((peerId) => ({ peerId, date: 1 }));
  const answer = { count: 2, votes, users: [], chats: [], nextOffset: 'next', shouldResetVoters: undefined };
  answerCalls({ loadPollOptionResults: () => answer });
  const openPoll = (messageId: number) => {
    const pollResults = { chatId, messageId, voters: { a: ['6', '7'] } };
    setGlobal(writeTabState(getGlobal(), { pollResults }));
  };
  const load = async (shouldResetVoters?: boolean) => {
    actions.loadPollOptionResults({ chat, messageId: 1, option: 'a', shouldResetVoters });
    await vi.runAllTimersAsync();
    return selectTabRecord(getGlobal()).pollResults;
  };
  openPoll(1);
  expect(await load()).toMatchObject({ voters: { a: ['6', '7', '8'] }, offsets: { a: 'next' } });
  // A reset replaces the list instead of extending it, so voter 6 disappears.
  expect(await load(true)).toMatchObject({ voters: { a: ['7', '8'] } });

  // A new list tells the component that the request has ended.
  const { voters } = selectTabRecord(getGlobal()).pollResults;
  answerCalls({ loadPollOptionResults: () => undefined });
  const afterRefusal = await load(true);
  expect(afterRefusal).toMatchObject({ voters: { a: ['7', '8'] } });
  // Compares identity, not content: the voters are the same, but the array must be another one.
  expect(afterRefusal!.voters!.a).not.toBe(voters!.a);

  answerCalls({ loadPollOptionResults: () => answer });
  // Poll 2 is open now, while `load` still asks for message 1, so its answer must leave the voters
  // alone.
  openPoll(2);
  expect(await load()).toMatchObject({ voters: { a: ['6', '7'] } });
});
