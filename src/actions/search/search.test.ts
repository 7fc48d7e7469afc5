/*
 * Runs the search actions against faked requests and fake timers, and checks what they ask for and
 * what they leave in the global. A typical test sets the answers with answerCalls, calls some
 * actions, lets time pass with settle, and then reads the state or the recorded calls. The tests
 * share one forum chat, which is put into a new global before each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { addMessages, updateCurrentMessageList, updateThread } from '../../global/reducers';
import {
  selectChat,
  selectCurrentMediaSearch,
  selectCurrentTextSearch,
  selectGlobalSearch,
  selectTabRecord,
} from '../../global/selectors';
import type { AppMessage, AppTopic } from '../../shared/types';
import '.';
import './chatMessages';
import './people';

// The actions get this helper module instead of the real callApi, so answerCalls decides what a
// request returns and getCalls sees its arguments.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const forum = makeChat({
  id: '-1001',
  isForum: true,
  topicsCount: 40,
  usernames: [{ username: 'gardeners' }] as never,
});
const chatId = forum.id;
const messagesOf = (...ids: number[]) => ids.map((id) => makeMessage({ id, chatId }));
/**
 * Counts down, as the answers list newer messages first: range(50, 3) is 50, 49, 48.
 */
const range = (from: number, count: number) => Array.from({ length: count }, (_, index) => from - index);
const readSearch = () => selectGlobalSearch(getGlobal())!;
/**
 * Global results are strings with the message id after an underscore. Undefined means that no
 * results are stored, unlike an empty list.
 */
const readFound = () => readSearch().resultsByType?.text?.foundIds?.map((id) => Number(id.split('_')[1]));
/**
 * One number serves as nextRate and nextOffsetId, so a test can recognize it in the next request.
 */
const answer = (messages: AppMessage[], totalCount: number, nextOffsetId?: number) => ({
  messages,
  totalCount,
  nextRate: nextOffsetId,
  nextOffsetId,
  users: [],
  chats: [],
});
/**
 * Has to be longer than the 500 ms for which people.ts throttles its requests. The async variant
 * also lets pending promises continue.
 */
const settle = () => vi.advanceTimersByTimeAsync(600);

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
  setGlobal(makeGlobal({ chats: [forum] }));
});
afterEach(async () => {
  // Runs the remaining timers, because code that waits for them would block later requests.
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
});

test('pages are loaded until all results are there, or until one has nothing new', async () => {
  const pages = [messagesOf(...range(50, 20)), messagesOf(...range(30, 5)), messagesOf(...range(50, 11))];
  // The page is taken out before the remaining ones are counted, so the three answers carry 58, 59
  // and 60 as their next rate.
  answerCalls({ searchMessagesGlobal: () => answer(pages.shift()!, 60, 60 - pages.length) });
  actions.setGlobalSearchQuery({ query: 'bakery' });
  for (let i = 0; i < 6; i++) {
    actions.searchMessagesGlobal({ type: 'text' });
    await settle();
  }
  const offsets = getCalls('searchMessagesGlobal').map(([{ offsetRate, offsetPeer, offsetId }]) => [
    offsetRate,
    offsetPeer?.id,
    offsetId,
  ]);
  // The rate comes from the previous answer, but the id is that of the last message found: the
  // first page runs from 50 to 31, the second from 30 to 26.
  expect(offsets).toEqual([
    [undefined, undefined, undefined],
    [58, chatId, 31],
    [59, chatId, 26],
  ]);
  // The third page only repeats 50 to 40, so the search ends with 25 ids although the answers
  // report 60, and the last three of the six rounds send nothing.
  expect(readFound()).toEqual(range(50, 25));
  expect(readSearch().fetchingStatus).toMatchObject({ messages: false });
});

test('a failed search ends its loading state and can be repeated', async () => {
  const pages = [undefined, answer(messagesOf(3), 1)];
  // The first request gets undefined, which is how a failure looks to the action.
  answerCalls({ searchMessagesGlobal: () => pages.shift() });
  actions.setGlobalSearchQuery({ query: 'bakery' });
  actions.searchMessagesGlobal({ type: 'text' });
  await settle();
  // The list is empty now, but this must not count as a complete result, or the second attempt
  // would send nothing.
  expect(readFound()).toEqual([]);
  expect(readSearch().fetchingStatus).toMatchObject({ messages: false });

  actions.searchMessagesGlobal({ type: 'text' });
  await settle();
  expect(readFound()).toEqual([3]);
});

test('answers for an earlier query, date or chat are ignored', async () => {
  const answers: ((page: ReturnType<typeof answer>) => void)[] = [];
  // Each request hangs until the test resolves it, so answers can arrive after the search has
  // changed.
  const wait = () => new Promise<ReturnType<typeof answer>>((resolve) => answers.push(resolve));
  answerCalls({ searchMessagesGlobal: wait, searchMessagesLocal: wait, fetchTopics: () => undefined });

  actions.setGlobalSearchDate({ date: 1000 });
  actions.setGlobalSearchQuery({ query: 'fog' });
  actions.searchMessagesGlobal({ type: 'text' });
  actions.setGlobalSearchDate({ date: 2000 });
  actions.setGlobalSearchChatId({ id: chatId });
  expect(answers).toHaveLength(4);
  // These three answers are outdated. They must neither store message 1 nor end the loading state,
  // which belongs to the fourth request.
  for (const resolve of answers.slice(0, 3)) resolve(answer(messagesOf(1), 1));
  await settle();
  expect(readFound()).toBeUndefined();
  expect(readSearch().fetchingStatus?.messages).toBe(true);

  answers[3](answer(messagesOf(9), 1));
  await settle();
  expect(readFound()).toEqual([9]);
  const [[request]] = getCalls('searchMessagesLocal');
  // The chosen date covers one day in seconds, here 2000 to 88,400.
  expect(request).toMatchObject({ minDate: 2000, maxDate: 2000 + 86_400, chat: { id: chatId } });
});

test('a pasted link to a message finds this message first', async () => {
  answerCalls({
    searchMessagesGlobal: () => answer(messagesOf(...range(300, 20)), 300, 280),
    fetchMessage: ({ messageId }) => ({ message: makeMessage({ id: messageId, chatId }), users: [] }),
  });
  // The link contains the forum's username and the message id 15. Since fetchMessage returns
  // whatever id it is asked for, 15 in the results proves that the id was read from the link.
  actions.setGlobalSearchQuery({ query: 'https://vx.example/gardeners/15' });
  actions.searchMessagesGlobal({ type: 'text' });
  await settle();
  expect(readFound()).toEqual([15, ...range(300, 20)]);
  // The twenty messages found and the linked one make 21.
  expect(readSearch().resultsByType?.text?.totalCount).toBe(21);
});

test("finding topics doesn't change their total number", async () => {
  const topics = [4, 7].map((id) => ({ id, title: `Topic ${id}` }) as AppTopic);
  answerCalls({
    searchMessagesLocal: () => answer([], 0),
    // The count of 3 belongs to this search and must not replace the chat's 40, while the topics
    // themselves are added to the chat.
    fetchTopics: () => ({ topics, count: 3 }) as never,
  });
  actions.setGlobalSearchChatId({ id: chatId });
  await settle();
  expect(readSearch().foundTopicIds).toEqual([7, 4]);
  expect(selectChat(getGlobal(), chatId)).toMatchObject({ topicsCount: 40, topics: { 4: { title: 'Topic 4' } } });
});

test('while typing, people and chats are only searched for the last query', async () => {
  const found = { accountChats: [forum], accountUsers: [makeUser({ id: '5' })], globalChats: [], globalUsers: [] };
  answerCalls({ searchChats: ({ query }) => (query === 'gard' ? found : undefined) });
  for (const query of ['g', 'ga', 'gar', 'gard']) actions.setGlobalSearchQuery({ query });
  await settle();
  // The three shorter queries never reach the server, because they are replaced within the
  // throttle time.
  expect(getCalls('searchChats')).toEqual([[{ query: 'gard' }]]);
  expect(readSearch()).toMatchObject({
    localResults: { chatIds: [chatId], userIds: ['5'] },
    fetchingStatus: { chats: false },
  });

  actions.setUserSearchQuery({ query: 'gard' });
  await settle();
  const { userSearch } = selectTabRecord(getGlobal());
  expect(userSearch).toEqual({ query: 'gard', fetchingStatus: false, localUserIds: ['5'], globalUserIds: [] });
});

test('recently found chats are kept in a short list, the latest first', () => {
  // Ids 1 to 11 exceed the ten places, so 1 drops out. Adding 5 again moves it to the front
  // instead of listing it twice, and 2 keeps its place.
  for (let id = 1; id <= 11; id++) actions.addRecentlyFoundChatId({ id: `${id}` });
  actions.addRecentlyFoundChatId({ id: '5' });
  expect(getGlobal().recentlyFoundChatIds).toEqual(['5', '11', '10', '9', '8', '7', '6', '4', '3', '2']);
});

test('the open chat is searched page by page, newest first, and closing the search removes its results', async () => {
  setGlobal(updateCurrentMessageList(getGlobal(), chatId));
  const pages = [messagesOf(9, 8), messagesOf(8, 5)];
  // Message 8 is on both pages but may be listed only once. With 9, 8 and 5 the total of 3 is
  // reached, so the last two of the four rounds send nothing.
  answerCalls({ searchMessagesLocal: () => answer(pages.shift() ?? [], 3, 8) });
  actions.openLocalTextSearch();
  actions.setLocalTextSearchQuery({ query: 'fog' });
  for (let i = 0; i < 4; i++) {
    actions.searchTextMessagesLocal();
    await settle();
  }
  expect(getCalls('searchMessagesLocal')).toHaveLength(2);
  expect(selectCurrentTextSearch(getGlobal())?.results).toMatchObject({ foundIds: [9, 8, 5], totalCount: 3 });

  // Setting the same query again keeps the results; a different one discards them.
  actions.setLocalTextSearchQuery({ query: 'fog' });
  expect(selectCurrentTextSearch(getGlobal())?.results?.foundIds).toEqual([9, 8, 5]);
  actions.setLocalTextSearchQuery({ query: 'frog' });
  expect(selectCurrentTextSearch(getGlobal())?.results?.foundIds).toBeUndefined();
  // The search is closed while this request is still running, and its late answer must not bring
  // the state back.
  actions.searchTextMessagesLocal();
  actions.closeLocalTextSearch();
  await settle();
  expect(selectCurrentTextSearch(getGlobal())).toBeUndefined();
});

test('the second page of shared media loads automatically if there is one', async () => {
  setGlobal(updateCurrentMessageList(getGlobal(), chatId));
  const pages = [messagesOf(9, 8), messagesOf(7), messagesOf(3)];
  // The totals are 4, 4 and 1. Two media messages of 4 leave more to load, so message 7 follows
  // without another action, while the single link is complete after one request. That makes three
  // requests.
  answerCalls({ searchMessagesLocal: () => answer(pages.shift()!, pages.length ? 4 : 1, pages.length) });
  actions.setLocalMediaSearchType({ mediaType: 'media' });
  actions.searchMediaMessagesLocal();
  await settle();
  expect(selectCurrentMediaSearch(getGlobal())?.resultsByType?.media?.foundIds).toEqual([9, 8, 7]);

  actions.setLocalMediaSearchType({ mediaType: 'links' });
  actions.searchMediaMessagesLocal();
  await settle();
  expect(getCalls('searchMessagesLocal')).toHaveLength(3);
});

test("a new picture is added to the shared media, but a text isn't", async () => {
  setGlobal(updateCurrentMessageList(getGlobal(), chatId));
  answerCalls({ searchMessagesLocal: () => answer(messagesOf(9, 8), 2) });
  actions.setLocalMediaSearchType({ mediaType: 'media' });
  actions.searchMediaMessagesLocal();
  await settle();

  const photo = { id: 'p', sizes: [] };
  const later = [makeMessage({ id: 10, chatId }), makeMessage({ id: 11, chatId, content: { photo } })];
  setGlobal(updateThread(addMessages(getGlobal(), later), chatId, -1, { listedIds: [8, 9, 10, 11] }));
  // The second call finds message 11 already listed, and must not add it or raise the total again.
  for (let i = 0; i < 2; i++) actions.addLatestMediaMessages({ mediaType: 'media' });
  expect(selectCurrentMediaSearch(getGlobal())?.resultsByType?.media).toMatchObject({
    foundIds: [11, 9, 8],
    totalCount: 3,
  });
});
