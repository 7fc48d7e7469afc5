/*
 * Runs the actions that jump to messages, move the reply and start editing, against one open list
 * whose newest sent message is 159. The tests call actions and then read the focused message, the
 * draft or the editing id from the global state, while calls to the worker are only recorded and
 * answered by the test. `openList` replaces the whole state before each test, and a test that
 * needs a different list calls it again. Time is faked, so the end of a highlight comes only when
 * a test advances the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../../test/makers';
import { range } from '../../../../test/range';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { replaceChatMessages, replaceScheduledMessages, updateChatEntry } from '../../../global/reducers';
import { selectDraft, selectEditingId, selectEditingScheduledId, selectTabRecord } from '../../../global/selectors';
import type { MessageListType, ThreadState } from '../../../global/types';
import { indexByKey } from '../../../shared/collections';
import { FocusDirection } from '../../../shared/enums';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppMessage, AppTopic } from '../../../shared/types';
import '../../chats';
import '..';
import '.';

// Vitest moves this call above the imports, so the action handlers already get the recording
// `callApi` when they are loaded.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));

// `document` doesn't exist in this test, so the title can't be changed.
addActionHandler('updatePageTitle', () => {});

const actions = getActions();
const chat = makeChat({ lastMessage: makeMessage({ id: 159 }) });
const chatId = chat.id;
const threadId = -1;
/**
 * A function, because each update replaces the global state and a value read earlier would be
 * outdated.
 */
const focused = () => selectTabRecord(getGlobal()).focusedMessage;

/** Opens a list that shows the newest messages, 100 to 159. */
function openList(thread: ThreadState = {}, replyStack?: number[], type: MessageListType = 'thread') {
  const viewportIds = range(100, 159);
  // `thread` is spread last, so a test can replace `listedIds` while the viewport keeps 100 to
  // 159.
  const threadsById = { [threadId]: { listedIds: viewportIds, ...thread } };
  const tab = makeTab({
    messageLists: [{ chatId, threadId, type }],
    tabThreads: { [chatId]: { [threadId]: { viewportIds, replyStack } } },
  });
  const messages = makeHistory(
    chatId,
    viewportIds.map((id) => makeMessage({ id })),
    threadsById,
  );
  setGlobal(makeGlobal({ chats: [chat], messages, byTabId: { [tab.id]: tab } }));
}

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
  openList();
});

test('jumping to a message loads the history around it and scrolls from the right direction', async () => {
  actions.focusMessage({ chatId, messageId: 40 });
  // Advancing by 0 ms doesn't reach the end of the highlight, but lets pending promises settle.
  await vi.advanceTimersByTimeAsync(0);
  // 40 lies before 100, the first id of the viewport, so the list scrolls up.
  expect(focused()).toMatchObject({ messageId: 40, direction: FocusDirection.Up });
  expect(getCalls('fetchMessages')).toMatchObject([[{ offsetId: 40 }]]);

  actions.focusMessage({ chatId, messageId: 120 });
  await vi.advanceTimersByTimeAsync(0);
  // 120 is among the viewport ids, so there is neither a direction nor a second request.
  expect(focused()).toMatchObject({ messageId: 120, direction: undefined });
  expect(getCalls('fetchMessages')).toHaveLength(1);
});

test("a message of a forum that isn't loaded yet opens in its topic", async () => {
  const topics = { 7: { id: 7 } as AppTopic };
  const forum = makeChat({ id: '-1009', isForum: true, topics });
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { [chatId]: chat, [forum.id]: forum } } });
  // The reply to 7 with `isForumTopic` is what tells the topic. The message isn't in the state, so
  // `focusMessage` first finds no thread, fetches the message and then calls itself again with
  // thread 7.
  const replyInfo = { type: 'message', replyToMsgId: 7, isForumTopic: true } as const;
  const message = makeMessage({ id: 40, chatId: forum.id, replyInfo });
  answerCalls({ fetchMessage: async () => ({ message, users: [] }) });
  actions.focusMessage({ chatId: forum.id, messageId: 40, noForumTopicPanel: true });
  await vi.advanceTimersByTimeAsync(0);
  expect(focused()).toMatchObject({ messageId: 40, threadId: 7 });
  expect(selectTabRecord(getGlobal()).messageLists.at(-1)).toMatchObject({ chatId: forum.id, threadId: 7 });
});

test("a list that opens at a message doesn't scroll", () => {
  // The open list has the type 'thread', so 'pinned' makes this a new list. That decides before
  // the ids are compared; otherwise 5 would give `Up`.
  actions.focusMessage({ chatId, messageId: 5, messageListType: 'pinned' });
  expect(focused()?.direction).toBe(FocusDirection.Static);
});

test('the last of several jumps is highlighted for the full time', () => {
  actions.focusMessage({ chatId, messageId: 120 });
  vi.advanceTimersByTime(1000);
  actions.focusMessage({ chatId, messageId: 130 });
  // The second jump cancels the first timer, which would have fired at 1500 ms, and starts its own
  // at 1000 ms. The highlight thus lasts until 2500 ms: it is still there at 2499 and gone one
  // millisecond later.
  vi.advanceTimersByTime(1499);
  expect(focused()?.messageId).toBe(130);
  vi.advanceTimersByTime(1);
  expect(focused()?.messageId).toBeUndefined();
});

test('the highlight ends in every tab', () => {
  setGlobal({ ...getGlobal(), byTabId: { ...getGlobal().byTabId, 2: makeTab({ id: 2 }) } });
  actions.focusMessage({ chatId, messageId: 120 });
  // With a single timer for all tabs, this jump would cancel the reset of the first tab, and its
  // highlight would stay.
  actions.focusMessage({ chatId, messageId: 120, tabId: 2 });
  vi.advanceTimersByTime(1500);
  const tabs = Object.values(getGlobal().byTabId);
  expect(tabs.map(({ focusedMessage }) => focusedMessage?.messageId)).toEqual([undefined, undefined]);
});

test('going back returns to the messages from which the user has jumped, and then to the newest one', () => {
  // The stack is taken from its end: 120, then 110. Once it is empty, `focusNextReply` falls back
  // to the newest message, 159.
  openList({}, [110, 120]);
  const visited = [1, 2, 3].map(() => {
    actions.focusNextReply();
    return focused()?.messageId;
  });
  expect(visited).toEqual([120, 110, 159]);

  // Pinned ids are stored with the newest first, so the first one is expected here, not the last.
  openList({ pinnedIds: [150, 140] }, undefined, 'pinned');
  actions.focusLastMessage();
  expect(focused()?.messageId).toBe(150);

  // A fraction above 159 places the unsent message after the last sent one. The chat's last
  // message is still 159, so the id has to come from the listed ids.
  const failedId = 159.000001;
  openList({ listedIds: [159, failedId] });
  actions.focusLastMessage();
  expect(focused()?.messageId).toBe(failedId);
});

test('the reply moves from message to message and stops at both ends', () => {
  // Without a reply, the first step back picks 159 and the next one 158. Stepping forward returns
  // to 159, where further steps change nothing.
  const steps = [-1, -1, 1, 1, 1].map((targetIndexDelta) => {
    actions.replyToNextMessage({ targetIndexDelta });
    return selectDraft(getGlobal(), chatId, threadId)?.replyInfo?.replyToMsgId;
  });
  expect(steps).toEqual([159, 158, 159, 159, 159]);
});

test("unsent messages can't be replied to", () => {
  const lastMessage = makeMessage({ id: 159.000001 });
  openList({ listedIds: [158, 159, lastMessage.id] });
  setGlobal(updateChatEntry(getGlobal(), chatId, { lastMessage }));
  // The first round starts without a reply and has to skip the unsent message at the end. The
  // second starts at 159 and must not move on to it.
  for (const targetIndexDelta of [-1, 1]) {
    actions.replyToNextMessage({ targetIndexDelta });
    expect(selectDraft(getGlobal(), chatId, threadId)?.replyInfo).toMatchObject({ replyToMsgId: 159 });
  }
});

test('editing starts with the last message of the open list, and in an album with its caption', () => {
  const date = serverNowSeconds();
  const makeOwn = (id: number, fields: Partial<AppMessage> = {}) =>
    makeMessage({ id, date, isOutgoing: true, ...fields });
  const photo = { photo: { id: '1', sizes: [] } };
  const inAlbum = { groupedId: 'a', isInAlbum: true };
  // 159 is the newer message, but only 158 has a text, so editing has to start with 158.
  const album = [
    makeOwn(158, { ...inAlbum, content: { ...photo, text: { text: 'Caption' } } }),
    makeOwn(159, { ...inAlbum, content: photo }),
  ];
  // Ids follow the order of writing, not the dates of sending.
  const scheduled = [5, 6, 7].map((id) => makeOwn(id, { isScheduled: true, date: date + (id === 6 ? 900 : 100) }));

  function edit(type: MessageListType) {
    openList({ scheduledIds: [7, 6, 5] }, undefined, type);
    // This has to follow `openList`, which would overwrite these messages with its own history.
    const global = replaceChatMessages(getGlobal(), chatId, indexByKey(album, 'id'));
    setGlobal(replaceScheduledMessages(global, chatId, indexByKey(scheduled, 'id')));
    actions.editLastMessage();
    // Both ids are returned to show that editing starts in the open list and leaves the other one
    // alone.
    return [selectEditingId(getGlobal(), chatId, threadId), selectEditingScheduledId(getGlobal(), chatId)];
  }
  expect(edit('thread')).toEqual([158, undefined]);
  // 6 is sent last, 900 seconds from now instead of 100, so it wins over 7, the highest id.
  expect(edit('scheduled')).toEqual([undefined, 6]);
});
