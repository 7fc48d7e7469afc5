/*
 * Runs the action handlers for opening chats and threads against simulated server answers and
 * checks what the tab shows. The mocks replace the server calls and the translations, and
 * `openTab` builds the global that a test starts from. A test then calls an action, moves the fake
 * clock if the action has to wait, and compares the open list, the toasts or the recorded calls.
 * What is checked before the clock moves must have happened synchronously. The tests share one
 * global, which `beforeEach` resets.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab } from '../../../../test/makers';
import { range } from '../../../../test/range';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { replaceTabThreadParam, updateThread } from '../../../global/reducers';
import { selectCurrentMessageList, selectTabRecord, selectViewportIds } from '../../../global/selectors';
import type { GlobalState, ReadingPlace, ThreadState } from '../../../global/types';
import { sleep } from '../../../shared/schedulers';
import '..';
import '../../messages/focus';
import '../../messages';
import '../../ui/toastsAndDialogs';

// Vitest moves these mocks above the imports, so the handlers already load with them. Calls then
// go to the test helpers, where `answerCalls` sets the answers and `getCalls` reads what was
// asked.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
vi.mock('../../../app/localization', () => ({ translate: (key: string) => key }));

const actions = getActions();
/**
 * Long enough to act while the answer is on its way: a step of 200 ms ends before it, steps of 500
 * ms and more after it.
 */
const ROUND_TRIP_MS = 400;
const lastMessage = makeMessage();
const group = makeChat({ id: '-1001', lastMessage });
const channel = makeChat({ id: '-1002', type: 'chatTypeChannel', lastMessage });
const friend = makeChat({ id: '3', lastMessage });

const tab = () => selectTabRecord(getGlobal());
const openList = () => {
  const { chatId, threadId } = selectCurrentMessageList(getGlobal()) ?? {};
  return [chatId, threadId];
};
const toasts = () => tab().notifications.map(({ message }) => message);

/**
 * The tests open the comments of post 5 in the channel. Their thread is 50 in the group, and its
 * first message is 51, so a mix-up of the ids would show.
 */
const discussion = {
  chats: [],
  users: [],
  messages: [],
  topMessages: [],
  unreadCount: 0,
  threadId: 50,
  lastReadInboxMessageId: undefined,
  lastReadOutboxMessageId: undefined,
  lastMessageId: undefined,
  chatId: group.id,
  firstMessageId: 51,
  threadInfoUpdates: [],
};

/**
 * Replaces the whole global. Without `chatId` the tab has no open list, and `thread` is stored
 * only together with a chat. The default -1 is the main thread.
 */
function openTab(chatId?: string, threadId = -1, thread?: ThreadState) {
  const messages: GlobalState['messages'] = {
    byChatId: thread && chatId ? { [chatId]: { byId: {}, threadsById: { [threadId]: thread } } } : {},
    sponsoredByChatId: {},
  };
  const { byTabId, ...global } = makeGlobal({ chats: [group, channel, friend], messages });
  const messageLists = chatId ? [{ chatId, threadId, type: 'thread' as const }] : [];
  const ownTab = makeTab({ messageLists });
  setGlobal({ ...global, byTabId: { ...byTabId, [ownTab.id]: ownTab } });
}

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls({
    async fetchDiscussionMessage() {
      await sleep(ROUND_TRIP_MS);
      return discussion;
    },
    fetchMessages: async () => ({ messages: [makeMessage({ id: 51, chatId: group.id })], users: [], chats: [] }),
  });
  openTab();
});

test('opening a chat only removes its unread mark, without reading its messages', () => {
  const marked = makeChat({ id: '4', lastMessage, hasUnreadMark: true, unreadCount: 5 });
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { [marked.id]: marked } } });
  actions.openChat({ id: marked.id });
  expect(getCalls('toggleDialogUnread')).toMatchObject([[{ hasUnreadMark: false }]]);
  expect(getCalls('markMessageListRead')).toEqual([]);
});

test.each([
  ['at its end opens at the new messages', 'end', undefined],
  ['further up opens at that place', { messageId: 2, top: 30 }, [1, 2, 3]],
] as const)('a chat that was read further on another device and left %s', (_, place, viewportIds) => {
  // The viewport ends at message 3 while the chat goes on to 300. Left at its end, the chat drops
  // this old viewport; left at message 2, it keeps it.
  const chat = makeChat({ id: '5', lastMessage: makeMessage({ id: 300 }) });
  const global = { ...getGlobal(), chats: { ...getGlobal().chats, byId: { [chat.id]: chat } } };
  const withViewport = replaceTabThreadParam(global, chat.id, -1, 'viewportIds', [1, 2, 3]);
  setGlobal(replaceTabThreadParam(withViewport, chat.id, -1, 'readingPlace', place));
  actions.openChat({ id: chat.id });
  expect(selectViewportIds(getGlobal(), chat.id, -1)).toEqual(viewportIds);
});

test('a chat that was left at its end only opens with its newest messages', () => {
  const ids = range(1, 100);
  const chat = makeChat({ id: '5', lastMessage: makeMessage({ id: 100 }) });
  const countShown = (place: ReadingPlace) => {
    openTab(chat.id, -1, { listedIds: ids });
    const global = { ...getGlobal(), chats: { ...getGlobal().chats, byId: { [chat.id]: chat, [friend.id]: friend } } };
    const withViewport = replaceTabThreadParam(global, chat.id, -1, 'viewportIds', ids);
    setGlobal(replaceTabThreadParam(withViewport, chat.id, -1, 'readingPlace', place));
    actions.openChat({ id: friend.id });
    actions.openChat({ id: chat.id });
    const shownIds = selectViewportIds(getGlobal(), chat.id, -1)!;
    expect(shownIds.at(-1)).toBe(100);
    return shownIds.length;
  };
  // From message 50, all 100 loaded messages stay in the viewport. From the end, fewer than 70 do,
  // and both viewports still end at 100.
  expect(countShown({ messageId: 50, top: 30 })).toBe(100);
  expect(countShown('end')).toBeLessThan(70);
});

test("opening a long thread again keeps it open, although its first message isn't loaded", async () => {
  // Message 7 isn't among the listed ones and the record has no `firstMessageId`, so the thread is
  // known only because it is open.
  openTab(group.id, 7, { listedIds: [900, 901] });
  for (let i = 0; i < 2; i++) {
    actions.openThread({ chatId: group.id, threadId: 7 });
    await vi.advanceTimersByTimeAsync(500);
  }
  await vi.advanceTimersByTimeAsync(2000);
  expect(openList()).toEqual([group.id, 7]);
  expect(toasts()).toEqual([]);
  expect(getCalls('fetchDiscussionMessage')).toEqual([]);
});

test('a group with topics that the user has lost opens without its topics', () => {
  const lost = makeChat({ id: group.id, isForum: true, isRestricted: true });
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { [lost.id]: lost } } });
  actions.openChat({ id: lost.id });
  // Not even forced loading may send a request here, as the last check shows.
  actions.loadTopics({ chatId: lost.id, force: true });
  actions.loadTopicById({ chatId: lost.id, topicId: 1, shouldCloseChatOnError: true });
  expect(openList()).toEqual([lost.id, -1]);
  expect(tab().forumPanelChatId).toBeUndefined();
  expect([...getCalls('fetchTopics'), ...getCalls('fetchTopicById')]).toEqual([]);
});

test('a double click on a thread opens it once', async () => {
  openTab(group.id);
  actions.openThread({ chatId: group.id, threadId: 7 });
  // The first answer is due at 400 ms, so the second click at 200 ms finds no `firstMessageId` and
  // loads again, with its answer due at 600 ms. The first answer is then no longer wanted and must
  // change nothing.
  await vi.advanceTimersByTimeAsync(200);
  actions.openThread({ chatId: group.id, threadId: 7 });
  await vi.advanceTimersByTimeAsync(2000);
  expect(tab().messageLists).toHaveLength(2);
  expect(tab().loadingThread).toBeUndefined();
  expect(toasts()).toEqual([]);
});

test.each([
  ['opens another chat', () => actions.openChat({ id: friend.id }), [friend.id, -1]],
  ['goes back', () => actions.openPreviousChat(), [undefined, undefined]],
])("late comments don't open if the user %s", async (_what, leave, expected) => {
  openTab(channel.id);
  actions.openThread({ isComments: true, originChannelId: channel.id, originMessageId: 5 });
  expect(openList()).toEqual([channel.id, -1]);
  leave();
  await vi.advanceTimersByTimeAsync(1000);
  expect(openList()).toEqual(expected);
  expect(tab().loadingThread).toBeUndefined();
});

test('comments open in the discussion group, and their thread is known afterwards', async () => {
  openTab(channel.id);
  actions.openThread({ isComments: true, originChannelId: channel.id, originMessageId: 5 });
  await vi.advanceTimersByTimeAsync(1000);
  expect(openList()).toEqual([group.id, 50]);

  // Returns the open list without moving the clock, which tells a thread shown at once from one
  // that has to load. Without `chatId`, even a known thread would load.
  const openAgain = () => {
    actions.openPreviousChat();
    actions.openThread({ isComments: true, originChannelId: channel.id, originMessageId: 5, chatId: group.id });
    return openList();
  };
  expect(openAgain()).toEqual([group.id, 50]);

  // The record of the thread was removed with the old messages.
  setGlobal(updateThread(getGlobal(), group.id, 50, undefined));
  // The post still links to thread 50, but without its record there is no `firstMessageId`, so the
  // channel stays open until the thread has loaded again.
  expect(openAgain()).toEqual([channel.id, -1]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(openList()).toEqual([group.id, 50]);
});

test('a link to the comments of a deleted post returns to the previous chat', async () => {
  // These answers include none for `fetchDiscussionMessage`. `loadThread` treats a missing
  // discussion like a deleted post.
  answerCalls({
    getChatByUsername: async () => ({
      chat: { ...channel, usernames: [{ username: 'news', isActive: true }] },
      user: undefined,
    }),
  });
  openTab(friend.id);
  actions.openChatByUsername({ username: 'news', messageId: 5, commentId: 6 });
  expect(openList()).toEqual(['0', -1]);
  await vi.advanceTimersByTimeAsync(0);
  expect(openList()).toEqual([friend.id, -1]);
  expect(toasts()).toEqual(['ChannelPostDeleted']);
});

test.each([
  ['username', () => actions.openChatByUsername({ username: 'nobody' }), 'User does not exist'],
  ['number', () => actions.openChatByPhoneNumber({ phoneNumber: '1202' }), 'lng_username_by_phone_not_found'],
])('an unknown %s returns to the previous chat', async (_what, open, toast) => {
  openTab(friend.id);
  open();
  expect(openList()).toEqual(['0', -1]);
  // Moving the clock by 0 ms lets waiting promises finish without letting any time pass.
  await vi.advanceTimersByTimeAsync(0);
  expect(openList()).toEqual([friend.id, -1]);
  expect(toasts()).toEqual([toast]);
});

// The last two columns are the thread shown in a second tab and the expected cancellations. If no
// tab shows the chat any more, it is cancelled as a whole, without a `threadId`. If the second tab
// shows thread 7, only the main thread -1 is cancelled.
test.each([
  ['another chat', { id: friend.id }, undefined, [{ chatId: group.id }]],
  ['the same chat', { id: group.id }, undefined, []],
  [
    'another chat, while a second tab shows a thread of this one',
    { id: friend.id },
    7,
    [{ chatId: group.id, threadId: -1 }],
  ],
  ['another chat, while a second tab shows the same', { id: friend.id }, -1, []],
])('requests for lists that no tab shows any more are cancelled: %s', (_what, target, otherThreadId, expected) => {
  openTab(group.id);
  // -1 passes this check too, so only `undefined` leaves out the second tab.
  if (otherThreadId) {
    const messageLists = [{ chatId: group.id, threadId: otherThreadId, type: 'thread' as const }];
    setGlobal({ ...getGlobal(), byTabId: { ...getGlobal().byTabId, 2: makeTab({ id: 2, messageLists }) } });
  }
  actions.openChat(target);
  expect(getCalls('abortChatRequests')).toEqual(expected.map((call) => [call]));
});

test('forwarded messages are kept for their target chat, and dropped in any other', () => {
  const forwardMessages = { fromChatId: channel.id, messageIds: [1], toChatId: friend.id };
  for (const [id, isKept] of [
    [friend.id, true],
    [group.id, false],
  ] as const) {
    // Starts each round from the channel again, as the round before has opened another chat.
    openTab(channel.id);
    setGlobal({ ...getGlobal(), byTabId: { [tab().id]: { ...tab(), forwardMessages } } });
    actions.openChat({ id });
    expect(tab().forwardMessages).toEqual(isKept ? forwardMessages : {});
  }
});

test('the next chat in the list replaces the open one, and after the last one the chat closes', () => {
  const orderedIds = [friend.id, group.id];
  // No chat is open at first, so a step of 1 leads to the first id, then to the second, then past
  // the end. The count stays at 1 because a chat opened this way doesn't cover the one before.
  for (const expected of [friend.id, group.id, undefined]) {
    actions.openNextChat({ targetIndexDelta: 1, orderedIds });
    expect(openList()[0]).toBe(expected);
    expect(tab().messageLists.length).toBe(expected ? 1 : 0);
  }
});
