/*
 * Checks the reducers for messages, threads, viewports and open lists by running them on small
 * states from the makers and reading the result. A check with `toBe` is about identity: a reducer
 * that changes nothing has to return the very object it was given. The ids from `range` include
 * both ends, so a run ending at 9 touches one starting at 10. Viewports and stacks of lists belong
 * to a tab, while listed ids and the last viewport belong to a thread.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { range } from '../../../test/range';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { mergeIdLists } from '../helpers/idLists';
import { MESSAGE_LIST_SLICE, MESSAGE_LIST_VIEWPORT_LIMIT } from '../sliceSizes';
import type { GlobalState, ThreadState } from '../types';
import {
  addChatMessagesById,
  addViewportId,
  deleteChatMessages,
  deleteChatScheduledMessages,
  listLoadedIds,
  replaceScheduledMessages,
  safeReplaceViewportIds,
  toggleSelectedMessage,
  updateChatMessage,
  updateCurrentMessageList,
  updateThread,
  updateThreadInfo,
  updateTopicEntries,
} from '.';

const CHAT_ID = '-1001234567890';
const CHANNEL_ID = '-1009876543210';
const MAIN = CHAT_MAIN_THREAD_ID;

function makeGlobalWithMessages(messages: AppMessage[], threadsById: Record<number, ThreadState> = {}): GlobalState {
  return makeGlobal({
    chats: [makeChat({ id: CHAT_ID })],
    messages: makeHistory(CHAT_ID, messages, threadsById),
  });
}

function readThread(global: GlobalState, threadId = MAIN, chatId = CHAT_ID) {
  return global.messages.byChatId[chatId]?.threadsById[threadId];
}

function readViewport(global: GlobalState, threadId = MAIN) {
  return global.byTabId[readCurrentTabId()].tabThreads[CHAT_ID]?.[threadId]?.viewportIds;
}

test('adding messages never replaces a stored one', () => {
  const stored = makeMessage({ id: 5 });
  const global = makeGlobalWithMessages([stored]);

  // The given message has the same id but is another object, so the unchanged state proves that it
  // was ignored.
  expect(addChatMessagesById(global, CHAT_ID, { 5: makeMessage({ id: 5 }) })).toBe(global);

  const added = addChatMessagesById(global, CHAT_ID, { 5: makeMessage({ id: 5 }), 6: makeMessage({ id: 6 }) });
  expect(added.messages.byChatId[CHAT_ID].byId[5]).toBe(stored);
  expect(added.messages.byChatId[CHAT_ID].byId[6].id).toBe(6);
});

test('a change of an unknown message is only stored if it contains the whole message', () => {
  const global = makeGlobalWithMessages([]);
  // Nothing is stored under 5, so the change alone would make a record without an id.
  expect(updateChatMessage(global, CHAT_ID, 5, { isPinned: true })).toBe(global);
  expect(updateChatMessage(global, CHAT_ID, 5, makeMessage({ id: 5 })).messages.byChatId[CHAT_ID].byId[5].id).toBe(5);
});

test('listed ids stay ascending, and loading history leaves the viewport as it is', () => {
  const listed = listLoadedIds(makeGlobalWithMessages([]), CHAT_ID, MAIN, range(100, 199), true);
  const global = safeReplaceViewportIds(listed, CHAT_ID, MAIN, range(130, 189));

  // Both runs contain 100, which must appear once in the joined list. The viewport from 130 to 189
  // must not grow with it.
  const changed = listLoadedIds(global, CHAT_ID, MAIN, range(95, 100), false);
  expect(readThread(changed).listedIds).toEqual(range(95, 199));
  expect(readViewport(changed)).toBe(readViewport(global));
  expect(listLoadedIds(changed, CHAT_ID, MAIN, range(95, 150), false)).toBe(changed);
  expect(safeReplaceViewportIds(global, CHAT_ID, MAIN, range(130, 189))).toBe(global);
});

// Each row gives the stored lists, the loaded run and the expected lists. Lists join if the run
// overlaps them or continues them without a gap, as 10 follows 9. With deleted messages the outer
// ids decide: 5 lies within 1 to 9 and 35 within 30 to 40, so all three become one list. An empty
// list is dropped from the result.
test.each([
  ['beside', [range(1, 9), range(30, 40)], range(12, 20), [range(1, 9), range(12, 20), range(30, 40)]],
  ['touching one', [range(1, 9), range(30, 40)], range(10, 20), [range(1, 20), range(30, 40)]],
  ['between two', [range(1, 3), range(7, 9)], range(4, 6), [range(1, 9)]],
  ['over several', [range(1, 9), range(20, 22), range(30, 40)], range(5, 35), [range(1, 40)]],
  [
    'over gaps of deleted messages',
    [
      [1, 9],
      [30, 40],
    ],
    [5, 20, 35],
    [[1, 5, 9, 20, 30, 35, 40]],
  ],
  ['before a list that was emptied', [[], range(30, 40)], range(1, 2), [range(1, 2), range(30, 40)]],
])('a list of ids %s', (_, lists, run, expected) => {
  expect(mergeIdLists(lists, run)).toEqual(expected);
});

test('a slice of the history stays apart from the listed ids until the gap between them has loaded', () => {
  const load = (global: GlobalState, ids: number[]) => listLoadedIds(global, CHAT_ID, MAIN, ids, false);
  // The first run becomes the listed ids. The second ends at 5, so 6 to 19 are missing and it has
  // to wait in an outlying list.
  const apart = load(load(makeGlobalWithMessages([]), range(20, 30)), range(1, 5));
  expect(readThread(apart)).toMatchObject({ listedIds: range(20, 30), outlyingLists: [range(1, 5)] });
  // The run shares 5 with the outlying list and 20 with the listed ids, so it closes the gap and
  // all three become 1 to 30.
  expect(readThread(load(apart, range(5, 20)))).toMatchObject({ listedIds: range(1, 30), outlyingLists: [] });
});

test('a full viewport makes room for a new message by dropping its older part', () => {
  const ids = range(1, MESSAGE_LIST_VIEWPORT_LIMIT);
  const global = safeReplaceViewportIds(makeGlobalWithMessages([]), CHAT_ID, MAIN, ids);

  expect(addViewportId(global, CHAT_ID, MAIN, 5)).toBe(global);

  const changed = addViewportId(global, CHAT_ID, MAIN, 1000);
  // Half a slice of the newest ids is kept before the new one, instead of dropping a single id,
  // and the thread remembers the same array as its last viewport.
  expect(readViewport(changed)).toEqual([...ids.slice(-MESSAGE_LIST_SLICE / 2), 1000]);
  expect(readThread(changed).lastViewportIds).toBe(readViewport(changed));
});

test('deleted messages leave every list of every thread that shows them', () => {
  // Message 3 is a reply in thread 2, so it is listed both there and in the main thread. The
  // fractional id 4.5 belongs to a message that was not sent yet.
  const inComments = { type: 'message', replyToTopId: 2 } as const;
  const messages = [makeMessage({ id: 1 }), makeMessage({ id: 2 }), makeMessage({ id: 3, replyInfo: inComments })];
  const base = makeGlobalWithMessages([...messages, makeMessage({ id: 4.5, replyInfo: inComments })], {
    [MAIN]: { listedIds: [1, 2, 3], pinnedIds: [3, 1], outlyingLists: [[3], [8, 9]], lastViewportIds: [1, 2, 3] },
    2: {
      listedIds: [3, 4.5],
      threadInfo: { isCommentsInfo: false, chatId: CHAT_ID, threadId: 2, messagesCount: 7 },
    },
  });
  const otherTab = makeTab({ id: 12 });
  const withTab = { ...base, byTabId: { ...base.byTabId, 12: otherTab } };
  // Opens thread 2 in the current tab only, so one thread is cleaned through a tab and the other
  // through its stored `lastViewportIds`.
  const global = safeReplaceViewportIds(withTab, CHAT_ID, 2, [3, 4.5]);

  // 77 isn't stored and must not affect the count: of the 7 messages in thread 2 only message 3 is
  // subtracted, which leaves 6. The outlying list [3] stays as an empty list, a case that
  // `mergeIdLists` has to cope with.
  const changed = deleteChatMessages(global, CHAT_ID, [4.5, 3, 77]);
  expect(Object.keys(changed.messages.byChatId[CHAT_ID].byId)).toEqual(['1', '2']);
  expect(readThread(changed)).toMatchObject({
    listedIds: [1, 2],
    pinnedIds: [1],
    outlyingLists: [[], [8, 9]],
    // The main thread is not open in any tab. The next tab that opens it starts with these messages.
    lastViewportIds: [1, 2],
  });
  // Messages that were never sent are not included in the count.
  expect(readThread(changed, 2)).toMatchObject({
    listedIds: [],
    lastViewportIds: [],
    threadInfo: { messagesCount: 6 },
  });
  expect(readViewport(changed, 2)).toEqual([]);
  expect(changed.byTabId[12]).toBe(otherTab);
  expect(deleteChatMessages(global, CHAT_ID, [77])).toBe(global);
});

test('deleting a mirrored channel post closes its comments in every tab', () => {
  const post = makeMessage({
    id: 2,
    forwardInfo: {
      date: 1,
      isChannelPost: true,
      isLinkedChannelPost: true,
      fromChatId: CHANNEL_ID,
      fromMessageId: 20,
    },
  });
  // The post has to be stored in the channel, as `deleteChatMessages` skips the channel's thread
  // otherwise.
  const base = addChatMessagesById(makeGlobalWithMessages([post]), CHANNEL_ID, {
    20: makeMessage({ id: 20, chatId: CHANNEL_ID }),
  });
  // Puts the comments of post 2 on top of the main list. Only the top list of a tab is closed, so
  // the main list has to remain.
  const global = updateCurrentMessageList(
    updateCurrentMessageList(updateThread(base, CHANNEL_ID, 20, { firstMessageId: 20 }), CHAT_ID),
    CHAT_ID,
    2,
  );

  const changed = deleteChatMessages(global, CHAT_ID, [2]);
  expect(changed.byTabId[readCurrentTabId()].messageLists).toEqual([
    { chatId: CHAT_ID, threadId: MAIN, type: 'thread' },
  ]);
  expect(readThread(changed, 20, CHANNEL_ID)).toBeUndefined();
});

test('deleting a message closes the list of its answers', () => {
  const global = updateCurrentMessageList(makeGlobalWithMessages([makeMessage({ id: 2 })]), CHAT_ID, 2);
  expect(deleteChatMessages(global, CHAT_ID, [2]).byTabId[readCurrentTabId()].messageLists).toEqual([]);
});

test('deleted scheduled messages leave the lists of all threads', () => {
  const base = makeGlobalWithMessages([], { [MAIN]: { scheduledIds: [1, 2] }, 5: { scheduledIds: [2] }, 6: {} });
  const byId = { 1: makeMessage({ id: 1 }), 2: makeMessage({ id: 2 }) };
  // Built by hand to have a hash other than the 0 that `replaceScheduledMessages` starts with, so
  // that losing it would show.
  const global = { ...base, scheduledMessages: { byChatId: { [CHAT_ID]: { byId, hash: 3 } } } };

  const changed = deleteChatScheduledMessages(global, CHAT_ID, [2]);
  expect(changed.scheduledMessages.byChatId[CHAT_ID]).toEqual({ byId: { 1: byId[1] }, hash: 3 });
  expect(readThread(changed).scheduledIds).toEqual([1]);
  expect(readThread(changed, 5).scheduledIds).toEqual([]);
  expect(readThread(changed, 6)).toBe(readThread(global, 6));
});

test('the counters of comments are the same at the post and in the discussion', () => {
  // The info is written for post 20 of the channel, but it names thread 2 of the discussion, which
  // has to receive the count too.
  const global = updateThreadInfo(makeGlobal(), CHANNEL_ID, 20, {
    isCommentsInfo: true,
    originChannelId: CHANNEL_ID,
    originMessageId: 20,
    chatId: CHAT_ID,
    threadId: 2,
    messagesCount: 4,
  });
  expect(readThread(global, 2).threadInfo).toMatchObject({ messagesCount: 4 });
  expect(updateThreadInfo(global, CHANNEL_ID, 20, { messagesCount: 4 })).toBe(global);
});

test('topics bring their threads with them', () => {
  const topic = { date: 1, title: 'T', iconColor: 0, fromId: '1', lastMessageId: 90 };
  const counters = { unreadCount: 0, unreadMentionsCount: 0, unreadReactionsCount: 0 };
  const global = updateTopicEntries(makeGlobalWithMessages([]), CHAT_ID, 9, [
    { ...topic, ...counters, id: 7 },
    { ...topic, ...counters, id: 8 },
  ]);
  expect(global.chats.byId[CHAT_ID]).toMatchObject({
    topicsCount: 9,
    topics: { 7: { title: 'T' }, 8: { title: 'T' } },
  });
  // `toEqual` allows no further fields with a value, so the unread counters of the topic must not
  // end up in the thread.
  expect(readThread(global, 8)).toEqual({
    firstMessageId: 8,
    threadInfo: { lastMessageId: 90, threadId: 8, chatId: CHAT_ID },
  });
});

test('the stack of open lists', () => {
  const readStack = (global: GlobalState) =>
    global.byTabId[readCurrentTabId()].messageLists.map(({ chatId, threadId }) => `${chatId}:${threadId}`);
  const opened = updateCurrentMessageList(updateCurrentMessageList(makeGlobal(), '1'), '2', 5);

  expect(readStack(opened)).toEqual(['1:-1', '2:5']);
  expect(updateCurrentMessageList(opened, '2', 5)).toBe(opened);
  expect(readStack(updateCurrentMessageList(opened, undefined))).toEqual(['1:-1']);
  // The fifth argument drops the whole stack, the sixth only its top list.
  expect(readStack(updateCurrentMessageList(opened, '3', undefined, undefined, true))).toEqual(['3:-1']);
  expect(readStack(updateCurrentMessageList(opened, '3', undefined, undefined, false, true))).toEqual(['1:-1', '3:-1']);
  // A list of chat '0' doesn't stay in the stack below the next one.
  expect(readStack(updateCurrentMessageList(updateCurrentMessageList(opened, '0'), '3'))).toEqual([
    '1:-1',
    '2:5',
    '3:-1',
  ]);
});

test('selecting single messages, albums and ranges, until another list opens', () => {
  // Takes the place of the plain message 3 in the state, so that the range from 2 to 4 contains a
  // message that can't be selected.
  const news = makeMessage({ id: 3, content: { action: { type: 'chatCreate', text: '' } } });
  const messages = range(1, 9).map((id) => makeMessage({ id, groupedId: id === 4 || id === 5 ? 'album' : undefined }));
  const loaded = makeGlobalWithMessages([...messages, news], { [MAIN]: { listedIds: range(1, 9) } });
  // In the history 7 and 8 are single messages. Only their scheduled versions form a group, so
  // selecting both proves that the scheduled ones were searched.
  const withMessages = replaceScheduledMessages(loaded, CHAT_ID, {
    7: makeMessage({ id: 7, groupedId: 'scheduled' }),
    8: makeMessage({ id: 8, groupedId: 'scheduled' }),
  });
  const start = safeReplaceViewportIds(withMessages, CHAT_ID, MAIN, range(1, 9));
  const toggle = (global: GlobalState, id: number, groupedId?: string, withShift = false) =>
    toggleSelectedMessage(global, CHAT_ID, MAIN, 'thread', id, groupedId, undefined, withShift);
  const readSelected = (global: GlobalState) => global.byTabId[readCurrentTabId()].selectedMessages?.messageIds;

  const album = toggle(start, 4, 'album');
  expect(readSelected(album)).toEqual([4, 5]);
  // Either message of an album removes both, and an empty selection is stored as undefined.
  expect(readSelected(toggle(album, 5, 'album'))).toBeUndefined();
  expect(readSelected(toggle(start, 7, 'scheduled'))).toEqual([7, 8]);
  expect(readSelected(updateCurrentMessageList(album, CHANNEL_ID))).toBeUndefined();
  // The range runs from 8 back to 6. It adds 6 and 7 in ascending order behind the ids selected
  // before, and 8 isn't added twice.
  expect(readSelected(toggle(toggle(album, 8), 6, undefined, true))).toEqual([4, 5, 8, 6, 7]);
  // Albums are selected as a whole, and messages that can't be selected are left out.
  expect(readSelected(toggle(toggle(start, 2), 4, 'album', true))).toEqual([2, 4, 5]);
});
