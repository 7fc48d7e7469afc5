/*
 * Runs the history actions against a simulated server and a fake clock, and checks which message
 * ids end up on screen and in the thread. A test puts a whole state in place with `open`,
 * describes the server with `serve` or `answerCalls`, dispatches an action, advances the clock and
 * reads the result through selectors. The store and the answers are shared by the whole module,
 * and `open` replaces the state, so further changes to the state have to come after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { range } from '../../../test/range';
import { getActions, getGlobal, setGlobal } from '../../global';
import { addMessages, deleteChatMessages, safeReplaceViewportIds, updateFocusedMessage } from '../../global/reducers';
import {
  selectChatMessage,
  selectScheduledIds,
  selectScheduledMessage,
  selectThread,
  selectThreadIdFromMessage,
  selectViewportIds,
} from '../../global/selectors';
import type { GlobalState, ThreadState } from '../../global/types';
import { MESSAGE_DELETED } from '../../shared/constants';
import { LoadMoreDirection } from '../../shared/enums';
import { sleep } from '../../shared/schedulers';
import type { AppChat } from '../../shared/types';
import '.';
import '../chats';
import { getViewportSlice } from './history';

// Vitest hoists these calls above the imports, so the action modules already get the replacements
// when they load.
vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const MAIN = -1;
const { Backwards, Forwards, Around } = LoadMoreDirection;
const actions = getActions();

function open(
  { id: chatId }: AppChat,
  threadId: number,
  thread: ThreadState = {},
  fields?: Pick<GlobalState, 'serviceNotifications'>,
) {
  const tab = makeTab({ messageLists: [{ chatId, threadId, type: 'thread' }] });
  const messages = makeHistory(chatId, [], { [threadId]: thread });
  setGlobal({ ...makeGlobal({ chats: [makeChat({ id: chatId })], messages, ...fields }), byTabId: { [tab.id]: tab } });
}

/** Answers requests for the history. The delay can depend on the offset. */
function serve(chatId: string, [first, last]: [number, number], getDelay: (offsetId: number) => number = () => 0) {
  // Offsets count from new to old, and a negative `addOffset` reaches past the offset to newer
  // ids. For offset 321, `addOffset` -1 and limit 41, the newest id is 321 and the oldest 321 + 1
  // - 41 = 281. Without an offset, counting starts just after the last message.
  answerCalls({
    fetchMessages: async ({ offsetId = last + 1, addOffset = 0, limit = 0 }) => {
      await sleep(getDelay(offsetId));
      const newest = Math.min(last, offsetId - 1 - addOffset);
      const ids = range(Math.max(first, offsetId - addOffset - limit), newest);
      return { messages: ids.map((id) => makeMessage({ id, chatId })), users: [], chats: [] };
    },
  });
}

// Delays and retries advance with the fake clock, so the waits in the tests decide which answers
// have arrived.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// The numbers follow from a slice of 40. Backwards from 100, the anchor is index 99, and the
// indexes 59 to 138 hold 60 to 139. Forwards, the anchor is one further. A jump takes 20 on each
// side. From 15, the range would start at index -26, so it is cut off and not all of it is local.
// Without an offset, the anchor is behind the last id, and only half a slice exists there.
test.each([
  [100, Backwards, 60, 139, true],
  [100, Forwards, 61, 140, true],
  [100, Around, 81, 120, true],
  [15, Backwards, 1, 54, false],
  [undefined, Around, 181, 200, false],
] as const)('around %s in direction %s the screen holds %i to %i', (offsetId, direction, first, last, areAllLocal) => {
  const slice = getViewportSlice(range(1, 200), offsetId, direction);
  expect(slice).toMatchObject({ newViewportIds: range(first, last), areSomeLocal: true, areAllLocal });
});

test('scrolling shows loaded messages at once, loads missing ones, and then one more slice', async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN, { listedIds: range(300, 400) });
  serve(chat.id, [1, 400], () => 100);
  const shown = () => {
    const ids = selectViewportIds(getGlobal(), chat.id, MAIN) ?? [];
    return [ids[0], ids.at(-1)];
  };
  setGlobal(updateFocusedMessage({ global: getGlobal(), chatId: chat.id, messageId: 340 }));
  actions.loadViewportMessages();
  expect(shown()).toEqual([321, 360]);

  // The list starts at 321, and 40 older ids are wanted, but only 21 are loaded. Those appear at
  // once, and the request then brings 281 to 321, which overlaps with the list at 321.
  actions.loadViewportMessages({ direction: Backwards });
  expect(shown()).toEqual([300, 360]);
  await vi.advanceTimersByTimeAsync(100);
  expect(shown()).toEqual([281, 360]);
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown()).toEqual([281, 360]);
  // The preload starts from 281 and adds 40 older ids to the thread without touching the screen.
  // The jump to 340 was fully local and made no request, so two calls remain.
  expect(selectThread(getGlobal(), chat.id, MAIN)?.listedIds?.[0]).toBe(241);
  expect(getCalls('fetchMessages')).toHaveLength(2);
});

test('messages of an open chat are requested again after a failure', async () => {
  const chat = makeChat({ id: '5' });
  open(chat, MAIN);
  answerCalls();
  actions.loadViewportMessages();
  // The first retry comes 1000 ms after the failure, so at 500 ms the server can still recover in
  // time. Were that retry to fail too, the next would come 2000 ms later, after the end of this
  // test.
  await vi.advanceTimersByTimeAsync(500);
  serve(chat.id, [1, 20]);
  await vi.advanceTimersByTimeAsync(2000);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)).toContain(20);
});

test('a slow jump is ignored if the user has moved on', async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN, { listedIds: range(300, 400) });
  // The answer around 200 comes first and fills the empty list. When the one around 50 arrives,
  // the latest recorded move has another offset, so its messages are stored but not shown.
  serve(chat.id, [1, 400], (offsetId) => (offsetId === 50 ? 1000 : 10));
  for (const messageId of [50, 200]) {
    setGlobal(updateFocusedMessage({ global: getGlobal(), chatId: chat.id, messageId }));
    actions.loadViewportMessages();
  }
  await vi.advanceTimersByTimeAsync(2000);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)).toContain(200);
});

function openAtEnd(chat: AppChat) {
  open(chat, MAIN, { listedIds: range(361, 400) });
  setGlobal(safeReplaceViewportIds(getGlobal(), chat.id, MAIN, range(361, 400)));
  serve(chat.id, [1, 400], () => 2000);
  // Reads the state at the time of the call, so one function serves for checks before and after a
  // wait.
  return () => selectViewportIds(getGlobal(), chat.id, MAIN) ?? [];
}

test("late older messages don't move the list if the user has changed the direction", async () => {
  const shown = openAtEnd(makeChat({ id: '-1001' }));
  actions.loadViewportMessages({ direction: Backwards });
  await vi.advanceTimersByTimeAsync(2000);
  actions.loadViewportMessages({ direction: Backwards });
  // The step back requests messages before 321. This step finds its slice among the loaded ids and
  // becomes the latest move, so the older answer must leave the screen alone.
  actions.loadViewportMessages({ direction: Forwards });
  const ids = shown();
  await vi.advanceTimersByTimeAsync(5000);
  expect(shown()).toEqual(ids);
});

// The slice forwards from 400 begins at 361. If it replaced the list, 321 to 360 would vanish
// under a user who has scrolled up to them, so the answer may only add ids.
test.each([
  ['the end of the chat', 400, range(321, 400)],
  ['messages that are not loaded yet', 500, range(321, 440)],
])("a late answer doesn't move the list if the user comes to %s and scrolls back up", async (_, newestId, ids) => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN, { listedIds: range(321, 400) });
  setGlobal(safeReplaceViewportIds(getGlobal(), chat.id, MAIN, range(321, 400)));
  serve(chat.id, [1, newestId], () => 2000);
  actions.loadViewportMessages({ direction: Forwards });
  await vi.advanceTimersByTimeAsync(2000);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)).toEqual(ids);
});

test("fast scrolling doesn't fill the list with late messages", async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN, { listedIds: range(321, 400) });
  setGlobal(safeReplaceViewportIds(getGlobal(), chat.id, MAIN, range(321, 400)));
  serve(chat.id, [1, 2000], () => 2000);
  // The length is taken after every answer, because a later scroll may shorten the list again.
  // Without that, ten answers of 40 new ids would make it 80 + 400 = 480 long.
  const lengths: number[] = [];
  for (let count = 0; count < 10; count++) {
    actions.loadViewportMessages({ direction: Forwards });
    await vi.advanceTimersByTimeAsync(2000);
    lengths.push(selectViewportIds(getGlobal(), chat.id, MAIN)!.length);
  }
  expect(Math.max(...lengths)).toBeLessThan(200);
});

test("late older messages don't remove new ones at the end of the list", async () => {
  const chat = makeChat({ id: '-1001' });
  const shown = openAtEnd(chat);
  actions.loadViewportMessages({ direction: Backwards });
  await vi.advanceTimersByTimeAsync(1000);
  // A repeated request from the same position doesn't delay the answer to the first one.
  actions.loadViewportMessages({ direction: Backwards });
  const message = makeMessage({ id: 401, chatId: chat.id });
  // The slice around 361 has room for 321 to 400, so 401 stays only because the answer is united
  // with the ids on screen.
  actions.apiUpdate({ '@type': 'newMessage', id: 401, chatId: chat.id, message });
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown()).toEqual(range(321, 401));
});

// With 0 as the last read id, the offset becomes 1, since 0 would count as no offset and open the
// chat at its end. In the second case, the page around 30 reaches up to 50 and holds that message
// alone. No loaded run surrounds 30, so the first fetched id is used to find one.
test.each([
  ['a chat without read messages opens at its first message', 0, 1],
  ['a chat opens even if the last read message and all before it were deleted', 30, 50],
])('%s', async (_, lastReadInboxMessageId, firstId) => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN);
  const stored = { ...chat, lastReadInboxMessageId, unreadCount: 9, lastMessage: makeMessage({ id: 200 }) };
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { [chat.id]: stored } } });
  serve(chat.id, [firstId, 200]);
  actions.loadViewportMessages();
  await vi.advanceTimersByTimeAsync(100);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)?.[0]).toBe(firstId);
});

test("an outdated answer doesn't restore deleted messages or old texts", async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN);
  serve(chat.id, [1, 30], () => 1000);
  actions.loadViewportMessages();
  await vi.advanceTimersByTimeAsync(100);
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [29], chatId: chat.id });
  // The update lacks `isOutgoing`, yet the check expects it beside the new text: the answer has to
  // complete the message without undoing the edit.
  const { isOutgoing: _, ...message } = makeMessage({ id: 28, chatId: chat.id, content: { text: { text: 'Edited' } } });
  actions.apiUpdate({ '@type': 'updateMessage', id: 28, chatId: chat.id, message });
  // This ends at 1100 ms. A repeated request would be answered at 2000 ms, so the first answer
  // itself has to be corrected.
  await vi.advanceTimersByTimeAsync(1000);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)?.slice(-3)).toEqual([27, 28, 30]);
  const edited = { isOutgoing: false, content: { text: { text: 'Edited' } } };
  expect(selectChatMessage(getGlobal(), chat.id, 28)).toMatchObject(edited);
});

test("a window without a connection doesn't restore messages that others have deleted", async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN);
  setGlobal(addMessages(getGlobal(), [makeMessage({ id: 30, chatId: chat.id })]));
  serve(chat.id, [1, 30], () => 1000);
  actions.loadViewportMessages();
  await vi.advanceTimersByTimeAsync(100);
  // The message is removed by the reducer, without an update. The pending request can tell from
  // the state: 30 was there when it asked and is gone when the answer comes.
  setGlobal(deleteChatMessages(getGlobal(), chat.id, [30]));
  await vi.advanceTimersByTimeAsync(800);
  // The first request keeps the old range and still returns 30 at 1000 ms. The repeated one meets
  // this server.
  serve(chat.id, [1, 29]);
  await vi.advanceTimersByTimeAsync(200);
  expect(selectViewportIds(getGlobal(), chat.id, MAIN)?.at(-1)).toBe(29);
});

test('the first comments are shown below the post', async () => {
  const chat = makeChat({ id: '-1001' });
  // The server sends comments without their post. An answer that begins with `firstMessageId`
  // marks the start of the thread, so the thread id 10 is put in front.
  open(chat, 10, { firstMessageId: 12 });
  serve(chat.id, [12, 15]);
  actions.loadViewportMessages();
  await vi.advanceTimersByTimeAsync(0);
  expect(selectViewportIds(getGlobal(), chat.id, 10)).toEqual([10, 12, 13, 14, 15]);
});

test("the app's own notes have the right places among the messages of the service chat", async () => {
  const chat = makeChat({ id: '777000' });
  const serviceNotifications = [20.001, 395.002, 400.003].map((id) => ({
    id,
    message: makeMessage({ id, chatId: chat.id }),
    isDeleted: id === 395.002,
  }));
  open(chat, MAIN, {}, { serviceNotifications });
  serve(chat.id, [1, 400]);
  actions.loadViewportMessages();
  await vi.advanceTimersByTimeAsync(0);
  // The newest page starts at 382, so the note at 20.001 is left for an older slice, and the
  // deleted one is dropped. The note at 400.003 lies behind the last message, but a request
  // without an offset reaches the end of the chat and includes it.
  expect(selectThread(getGlobal(), chat.id, MAIN)?.listedIds).toEqual([...range(382, 400), 400.003]);
});

test('a reply to a deleted message stays in its topic', async () => {
  const group = makeChat({ id: '-1001', isForum: true });
  const replyInfo = { type: 'message', replyToMsgId: 5, replyToTopId: 3, isForumTopic: true } as const;
  const answer = makeMessage({ id: 7, chatId: group.id, replyInfo });
  setGlobal(makeGlobal({ chats: [group], messages: makeHistory(group.id, [answer]) }));
  answerCalls({ fetchMessage: () => MESSAGE_DELETED });
  actions.loadMessage({ chatId: group.id, messageId: 5, replyOriginForId: 7 });
  await vi.advanceTimersByTimeAsync(0);
  const shown = selectChatMessage(getGlobal(), group.id, 7)!;
  // The reply now points to the topic's first message, 3, instead of the deleted 5. `toEqual`
  // ignores undefined fields, so `replyToTopId` may be missing or undefined.
  expect(shown.replyInfo).toEqual({ type: 'message', replyToMsgId: 3, isForumTopic: true });
  expect(selectThreadIdFromMessage(getGlobal(), shown)).toBe(3);
});

test('a scheduled message from this device keeps its local id and media when the list is reloaded', async () => {
  const chat = makeChat({ id: '-1001' });
  open(chat, MAIN);
  const message = makeMessage({ id: 3, chatId: chat.id, isScheduled: true });
  answerCalls({ fetchScheduledHistory: async () => ({ messages: [message] }) });
  const localId = 2.000001;
  const local = { ...message, id: localId };
  actions.apiUpdate({ '@type': 'newScheduledMessage', id: localId, chatId: chat.id, message: local });
  // After this, the message has the server's id 3. The reloaded copy doesn't carry the local id,
  // so it has to be taken over from the stored message.
  actions.apiUpdate({ '@type': 'updateScheduledMessageSendSucceeded', chatId: chat.id, localId, message });

  actions.loadScheduledHistory({ chatId: chat.id });
  await vi.advanceTimersByTimeAsync(0);
  expect(selectScheduledMessage(getGlobal(), chat.id, 3)?.previousLocalId).toBe(localId);
  expect(selectScheduledIds(getGlobal(), chat.id, MAIN)).toEqual([3]);
});

test('a topic forgets scheduled messages that were sent, and comments keep theirs', async () => {
  const forum = makeChat({ id: '-1001', isForum: true });
  const discussion = makeChat({ id: '-1002' });
  const replyInfo = { type: 'message', replyToMsgId: 7 } as const;
  const comment = makeMessage({ id: 3, chatId: discussion.id, isScheduled: true, replyInfo });
  answerCalls({ fetchScheduledHistory: async ({ chat }) => ({ messages: chat.id === forum.id ? [] : [comment] }) });
  // Both chats use thread 7 with the same scheduled id, so the results differ only through the
  // kind of chat and its answer.
  for (const chat of [forum, discussion]) {
    open(chat, 7, { scheduledIds: [3] });
    actions.loadScheduledHistory({ chatId: chat.id });
    await vi.advanceTimersByTimeAsync(0);
    expect(selectScheduledIds(getGlobal(), chat.id, 7)).toEqual(chat === forum ? [] : [3]);
  }
});
