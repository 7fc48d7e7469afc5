/*
 * Checks how reading messages and mentions changes the counters in the global, and which read
 * marks reach the worker. The calls to the worker are mocked and recorded, and a fake clock
 * controls the delay before a mark is sent. Most tests fill the global with `openChat`, run
 * actions or server updates, advance the clock, and then compare the chat with `sentMarks`. The
 * global is shared by the tests, so each one has to set up its own state first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls, startNextWorker } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { closeMessageNotifications } from '../../app/notifications';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateChatMessage, writeTabState } from '../../global/reducers';
import { selectChat, selectRealLastReadId, selectTabRecord } from '../../global/selectors';
import { sleep } from '../../shared/schedulers';
import type { AppChat, AppTopic } from '../../shared/types';
import '../chats';
import './focus';
import '.';

// Vitest moves these mocks above the imports, so the action modules loaded above already get the
// replacements.
vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn(), closeMessageNotifications: vi.fn() }));

const MAIN = -1;
const chatId = '-1001';
const actions = getActions();
const chatNow = () => selectChat(getGlobal(), chatId)!;
const sentMarks = () =>
  getCalls('markMessageListRead').map(([{ chat, threadId, maxId }]) => [chat.id, threadId, maxId]);

/** Opens a chat with the messages 10 to 19, which is read up to 12. */
function openChat(fields: Partial<AppChat>, threadId = MAIN) {
  // The ids are 10 to 19. With the read position at 12, the seven messages from 13 to 19 are
  // unread, which is why many tests start with a counter of 7.
  const ids = Array.from({ length: 10 }, (_, index) => 10 + index);
  const replyInfo = { type: 'message', replyToMsgId: threadId, isForumTopic: true } as const;
  const byId = Object.fromEntries(
    ids.map((id) => [id, makeMessage({ id, chatId, ...(threadId !== MAIN && { replyInfo }) })]),
  );
  // A thread has its own read position, separate from the chat's. It's only stored for threads
  // other than the main one, whose position is in the chat.
  const threadInfo = {
    isCommentsInfo: false,
    chatId,
    threadId,
    lastMessageId: 19,
    lastReadInboxMessageId: 12,
  } as const;
  const thread = { listedIds: ids, ...(threadId !== MAIN && { threadInfo }) };
  // `fields` comes last, so a test can override the defaults.
  const chat = makeChat({ id: chatId, lastMessage: byId[19], lastReadInboxMessageId: 12, ...fields });
  const tab = makeTab({
    isMasterTab: true,
    messageLists: [{ chatId, threadId, type: 'thread' }],
    tabThreads: { [chatId]: { [threadId]: { viewportIds: ids } } },
  });
  const messages = makeHistory(chatId, Object.values(byId), { [threadId]: thread });
  // The second chat gives tests something to switch to.
  setGlobal({ ...makeGlobal({ chats: [chat, makeChat({ id: '2' })], messages }), byTabId: { [tab.id]: tab } });
}

beforeEach(() => {
  // Has to run before a test starts any timer, or that timer would use the real clock.
  vi.useFakeTimers();
  vi.mocked(closeMessageNotifications).mockClear();
  answerCalls();
});
afterEach(() => {
  // Runs delayed sends while the fake clock still exists, so that none of them is left over for
  // the next test.
  vi.runAllTimers();
  vi.useRealTimers();
});

// Reading up to 14 and then 16 covers four messages, so 7 becomes 3. The second mark comes after
// 400 ms and restarts the wait of 500 ms: nothing is sent at 800 ms, and only 16 is sent at 900
// ms.
test('reading lowers the counter at once, and the server only gets the last position', () => {
  openChat({ unreadCount: 7 });
  for (const maxId of [14, 16]) {
    actions.markMessageListRead({ maxId });
    vi.advanceTimersByTime(400);
  }
  expect(chatNow()).toMatchObject({ unreadCount: 3, lastReadInboxMessageId: 16 });
  expect(sentMarks()).toEqual([]);
  vi.advanceTimersByTime(100);
  expect(sentMarks()).toEqual([[chatId, MAIN, 16]]);
});

// Only ten messages are stored, far fewer than the 500 unread ones. Reading up to 18 subtracts the
// six known ones from 13 to 18. As 19 is the chat's last message, the counter then drops to 0 and
// not to 493.
test('jumping to the end marks the whole chat as read', () => {
  openChat({ unreadCount: 500 });
  actions.markMessageListRead({ maxId: 18 });
  expect(chatNow().unreadCount).toBe(494);
  actions.markMessageListRead({ maxId: 19 });
  expect(chatNow().unreadCount).toBe(0);
});

// The lower id 14 comes second and must neither replace the waiting 19 nor move the stored
// position back. The main thread and thread 77 keep that position in different places, so both are
// tried.
test.each([MAIN, 77])("scrolling back doesn't change the read mark, in thread %d", (threadId) => {
  openChat({ unreadCount: 7 }, threadId);
  for (const maxId of [19, 14]) actions.markMessageListRead({ maxId });
  vi.advanceTimersByTime(500);
  expect(sentMarks()).toEqual([[chatId, threadId, 19]]);
  expect(selectRealLastReadId(getGlobal(), chatId, threadId)).toBe(19);
});

// The update of the title has no read position and closes nothing, so three calls are expected for
// four updates and actions.
test('notifications of read messages are closed, even if they were read on another device', () => {
  openChat({ unreadCount: 7 });
  actions.apiUpdate({ '@type': 'updateChat', id: chatId, chat: { title: 'Harbour' } });
  actions.apiUpdate({ '@type': 'updateChat', id: chatId, chat: { lastReadInboxMessageId: 13, unreadCount: 6 } });
  actions.apiUpdate({ '@type': 'updateChatInbox', id: chatId, chat: { lastReadInboxMessageId: 14, unreadCount: 5 } });
  actions.markMessageListRead({ maxId: 16 });
  vi.advanceTimersByTime(500);
  expect(vi.mocked(closeMessageNotifications).mock.calls).toEqual(
    [13, 14, 16].map((lastReadInboxMessageId) => [{ chatId, lastReadInboxMessageId }]),
  );
});

test("the app's own notes are marked as read with their chat", () => {
  const [id, noteId] = ['777000', 7.001];
  const message = makeMessage({ id: noteId, chatId: id });
  const tab = makeTab({ messageLists: [{ chatId: id, threadId: MAIN, type: 'thread' }] });
  setGlobal(
    makeGlobal({
      chats: [makeChat({ id, lastMessage: message, unreadCount: 1 })],
      serviceNotifications: [{ id: noteId, message, isUnread: true }],
      byTabId: { [tab.id]: tab },
    }),
  );
  // Returns the counter after the server has reported 0 unread messages. The server doesn't count
  // the app's own note, so the result stays 1 until the note is read.
  const hearOfServer = () => {
    actions.apiUpdate({ '@type': 'updateChat', id, chat: { unreadCount: 0 } });
    return selectChat(getGlobal(), id)?.unreadCount;
  };
  expect(hearOfServer()).toBe(1);
  actions.markMessageListRead({ maxId: noteId });
  vi.advanceTimersByTime(500);
  // The note's id is 7.001, but the server gets 7, without the fraction.
  expect(sentMarks()).toEqual([[id, MAIN, 7]]);
  expect(hearOfServer()).toBe(0);
});

test('the read mark is sent when the user opens another chat', () => {
  openChat({ unreadCount: 7 });
  actions.markMessageListRead({ maxId: 19 });
  // The chat changes before the delay has passed. The waiting mark of the first chat must be
  // neither lost nor replaced by that of the second.
  setGlobal(writeTabState(getGlobal(), { messageLists: [{ chatId: '2', threadId: MAIN, type: 'thread' }] }));
  actions.markMessageListRead({ maxId: 5 });
  vi.advanceTimersByTime(500);
  expect(sentMarks()).toEqual([
    [chatId, MAIN, 19],
    ['2', MAIN, 5],
  ]);
});

test("the next master sends read marks that the server doesn't know yet", async () => {
  openChat({ unreadCount: 7 });
  actions.markMessageListRead({ maxId: 16 });
  await vi.advanceTimersByTimeAsync(500);
  answerCalls({ markMessageListRead: () => Promise.resolve(true) });
  // The first worker got the mark but didn't confirm it, so it's still in `readMarks`. The new
  // worker gets it again, and the confirmation then removes it.
  startNextWorker();
  // Any change of the global would do here: it makes the listeners run and notice the new worker.
  setGlobal({ ...getGlobal(), connectionState: 'connectionStateConnecting' });
  await vi.advanceTimersByTimeAsync(0);
  expect(sentMarks()).toEqual([[chatId, MAIN, 16]]);
  expect(getGlobal().readMarks).toEqual({});
});

test('the master sends the read marks of a closed window', async () => {
  openChat({ unreadCount: 7 });
  const { byTabId, ...global } = getGlobal();
  const readMarks = { mark: { chatId, threadId: MAIN, maxId: 16 } };
  setGlobal({ ...global, readMarks, byTabId: { ...byTabId, 7: makeTab({ id: 7 }) } });
  await vi.advanceTimersByTimeAsync(0);
  // Starts a new record of calls, so the mark expected below was sent after window 7 had
  // disappeared.
  answerCalls();
  setGlobal({ ...getGlobal(), byTabId });
  await vi.advanceTimersByTimeAsync(0);
  expect(sentMarks()).toEqual([[chatId, MAIN, 16]]);
});

// The forum's counter is the number of unread topics, not messages. Reading up to 15 leaves four
// messages in the topic and the forum at 3. Only when the topic reaches 0 does the forum drop to
// 2.
test("reading the last message of a topic lowers the forum's counter", () => {
  const topic = { id: 77, unreadCount: 7 } as AppTopic;
  openChat({ isForum: true, unreadCount: 3, topics: { 77: topic } }, 77);
  const counts = [15, 19].map((maxId) => {
    actions.markMessageListRead({ maxId });
    return [chatNow().topics?.[77].unreadCount, chatNow().unreadCount];
  });
  expect(counts).toEqual([
    [4, 3],
    [0, 2],
  ]);
});

test('a forum has no unread topics when all messages of its last unread topic were read', () => {
  const topics = { 77: { id: 77, unreadCount: 0 } as AppTopic, 88: { id: 88, unreadCount: 0 } as AppTopic };
  openChat({ isForum: true, unreadCount: 0, topics }, 77);
  const replyInfo = { type: 'message', replyToMsgId: 77, isForumTopic: true } as const;
  for (const id of [20, 21, 22]) {
    actions.apiUpdate({
      '@type': 'newMessage',
      chatId,
      id,
      message: makeMessage({ id, chatId, replyInfo, senderId: '5' }),
    });
  }
  // Three new messages raise the topic to 3 but the forum only to 1, because just the first of
  // them turns a read topic into an unread one.
  expect(chatNow()).toMatchObject({ unreadCount: 1, topics: { 77: { unreadCount: 3 } } });
  actions.markMessageListRead({ maxId: 22 });
  expect(chatNow()).toMatchObject({ unreadCount: 0, topics: { 77: { unreadCount: 0 } } });
});

test.each<[what: string, change: () => void, counts: number[]]>([
  ['is read as a whole', () => actions.markMessageListRead({ maxId: 15 }), [1, 1, 0]],
  [
    'is read on another device',
    () =>
      actions.apiUpdate({
        '@type': 'updateChatInbox',
        id: chatId,
        chat: { lastReadInboxMessageId: 15, unreadCount: 1 },
      }),
    [1, 4, 0],
  ],
  ['loses a topic', () => actions.apiUpdate({ '@type': 'deleteMessages', ids: [14], chatId }), [1, 4]],
])('the counter of a forum matches its topics when it %s', (_what, change, counts) => {
  // Topic 14 ends at message 15, so a read position of 15 finishes it. Reading here also takes 13
  // to 15 off topic 1, from 4 to 1, while the update from another device leaves that topic at 4.
  // Deleting message 14 removes the topic with the same id.
  const topics = { 14: { id: 14, lastMessageId: 15, unreadCount: 1 }, 1: { id: 1, lastMessageId: 19, unreadCount: 4 } };
  openChat({ isForum: true, unreadCount: 2, topicsCount: 2, topics: topics as unknown as AppChat['topics'] });
  change();
  const forum = chatNow();
  // Integer keys are listed in ascending order, so the counts are those of the forum, topic 1 and
  // topic 14.
  expect([forum.unreadCount, ...Object.values(forum.topics!).map(({ unreadCount }) => unreadCount)]).toEqual(counts);
});

test("mentions that were seen during the load don't return, and new ones are kept", async () => {
  openChat({ unreadMentionsCount: 3, unreadMentions: [12] });
  answerCalls({
    // The answer takes 500 ms and still lists 11, which is marked as read in the meantime. So 11
    // has to be left out, 12 stays and 13 is added.
    fetchUnreadMentions: async () => {
      await sleep(500);
      const messages = [11, 12, 13].map((id) => makeMessage({ id, chatId, hasUnreadMention: true }));
      return { messages, users: [], chats: [] };
    },
  });
  actions.fetchUnreadMentions({ chatId });
  actions.markMentionsRead({ messageIds: [11] });
  await vi.advanceTimersByTimeAsync(500);
  expect(chatNow().unreadMentions).toEqual([12, 13]);
  expect(getCalls('markMessagesRead')).toMatchObject([[{ messageIds: [11] }]]);
});

test('a recording that answers the user stays unheard when they see it, and the button goes on', () => {
  openChat({ unreadMentionsCount: 2, unreadMentions: [11, 12] });
  const content = { voice: { id: '1', duration: 3 } };
  setGlobal(updateChatMessage(getGlobal(), chatId, 11, { content }));
  actions.markMentionsRead({ messageIds: [11] });
  // Seeing a voice message isn't hearing it, so nothing is sent for 11. The button still has to
  // move on to 12 instead of stopping at 11 again.
  expect(getCalls('markMessagesRead')).toEqual([]);
  actions.focusNextMention();
  expect(selectTabRecord(getGlobal()).focusedMessage).toMatchObject({ messageId: 12 });
});

test('the button for mentions works even if only their number is known', async () => {
  // There is a count but no `unreadMentions`, so the ids have to be loaded before the button can
  // focus message 14.
  openChat({ unreadMentionsCount: 1 });
  const messages = [makeMessage({ id: 14, chatId, hasUnreadMention: true })];
  answerCalls({ fetchUnreadMentions: async () => ({ messages, users: [], chats: [] }) });
  actions.focusNextMention();
  await vi.advanceTimersByTimeAsync(500);
  expect(selectTabRecord(getGlobal()).focusedMessage).toMatchObject({ chatId, messageId: 14 });
});
