/*
 * Feeds updates to the actions and checks the global state that results, while test answers
 * replace the calls to the server. A test stores its chats, usually with openGroup, delivers
 * updates through receive or actions.apiUpdate, and reads the outcome with chatNow, messageNow or
 * the selectors. Timers are faked: what is read right after an update is its immediate effect, and
 * the rest follows when the test advances the clock. Messages written on this device have
 * fractional ids until they are confirmed, so that 10.000001 sorts between 10 and 11.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../../test/makers';
import { range } from '../../../../test/range';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { addMessageTranslations, updateChatEntry, updateThreadInfo } from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentMessageList,
  selectDraft,
  selectFirstUnreadId,
  selectListedIds,
  selectMessageTranslations,
  selectPinnedIds,
  selectScheduledMessage,
  selectTabRecord,
  selectThreadInfo,
  selectViewportIds,
} from '../../../global/selectors';
import type { ReadingPlace, ThreadState } from '../../../global/types';
import type {
  AppChat,
  AppMessage,
  AppPhoto,
  AppPollResults,
  AppReactions,
  AppThreadInfo,
  AppTopic,
} from '../../../shared/types';
import '..';
import '../../chats';
import '../focus';
import '../../reactions';
import '../../stories';
import '../../ui/mediaViewer';
import '../../ui/toastsAndDialogs';

// Vitest moves these mocks above the imports, so the actions already get them when they are
// loaded. The replacement for callApi is the module that answerCalls and getCalls come from, which
// is how a test can set the answers and look up the calls.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
// Texts stay equal to their keys, with placeholders such as %d left unfilled, so the tests compare
// keys.
vi.mock('../../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const MAIN = -1;
/**
 * Must not be shorter than MESSAGE_ANIMATION_DELAY. Otherwise, the second phase of a deletion
 * wouldn't have run yet when a test looks at its result.
 */
const ANIMATION_MS = 350;
const actions = getActions();

const makeTopic = (id: number) => ({ id, unreadCount: 0 }) as AppTopic;
const chatNow = (id: string) => selectChat(getGlobal(), id)!;
/**
 * GROUP_ID is declared below. This works because a default value is evaluated when the function is
 * called, not when it is defined.
 */
const messageNow = (id: number, chatId = GROUP_ID) => selectChatMessage(getGlobal(), chatId, id);
const GROUP_ID = '-1001';
/**
 * A place in the middle of the long lists of 79 or 80 messages below, as opposed to 'end'.
 */
const FURTHER_UP: ReadingPlace = { messageId: 50, top: 30 };

type Stored = { chat?: Partial<AppChat>; messages?: AppMessage[]; threads?: Record<number, ThreadState> };

/** Opens a group with the given messages in this tab. */
function openGroup({ chat, messages = [], threads }: Stored, viewportIds = messages.map(({ id }) => id)) {
  // Every message gets the id of the group here, so tests can leave it out when they make the
  // messages.
  const byId = Object.fromEntries(messages.map((message) => [message.id, { ...message, chatId: GROUP_ID }]));
  // Object.values gives whole ids in ascending order, and then fractional ones in the order in
  // which they were added. With 1 to 79 and 79.000001, the last message is therefore the local
  // one. Without messages it is undefined, and a lastMessage in the chat parameter takes
  // precedence.
  const lastMessage = Object.values(byId).at(-1);
  const { chats, ...global } = makeGlobal({
    currentUserId: '1',
    chats: [makeChat({ id: GROUP_ID, lastMessage, ...chat }), makeChat({ id: '2' })],
    messages: makeHistory(GROUP_ID, Object.values(byId), threads ?? { [MAIN]: { listedIds: viewportIds } }),
  });
  // The tab shows the main thread of the group, which makes the group the open chat. Chat '2' is
  // stored and listed, but not open. If a test passes its own threads, they replace the default
  // entry, so the main thread only has listed ids if the test includes them.
  const tab = makeTab({
    messageLists: [{ chatId: GROUP_ID, threadId: MAIN, type: 'thread' }],
    tabThreads: { [GROUP_ID]: { [MAIN]: { viewportIds } } },
  });
  setGlobal({ ...global, chats: { ...chats, listIds: { active: [GROUP_ID, '2'] } }, byTabId: { [tab.id]: tab } });
}

function receive(message: AppMessage, shouldForceReply?: boolean) {
  const { id } = message;
  actions.apiUpdate({
    '@type': 'newMessage',
    id,
    chatId: GROUP_ID,
    message: { ...message, chatId: GROUP_ID },
    shouldForceReply,
  });
}

// The state is not reset here. Each test has to store its own before it delivers updates, or it
// would go on with what the previous test has left.
beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
});
afterEach(() => void vi.useRealTimers());

test('a message in the open chat updates the chat list after its animation, unless it was deleted at once', () => {
  openGroup({ messages: [makeMessage({ id: 10 })] });
  receive(makeMessage({ id: 11 }), true);
  receive(makeMessage({ id: 12 }));
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual([10, 11, 12]);
  // The open list shows the messages at once, but the chat list waits until they have appeared.
  expect(chatNow(GROUP_ID).lastMessage?.id).toBe(10);

  // Message 12 is deleted while its animation is still running. When the time is up, the last
  // message has to go from 10 to 11, without 12 coming back.
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [12], chatId: GROUP_ID });
  vi.advanceTimersByTime(ANIMATION_MS);
  expect(chatNow(GROUP_ID).lastMessage?.id).toBe(11);
  // Only message 11 was received with shouldForceReply, so the draft replies to it although 12
  // came later.
  expect(selectDraft(getGlobal(), GROUP_ID, MAIN)?.replyInfo?.replyToMsgId).toBe(11);
  expect(selectListedIds(getGlobal(), GROUP_ID, MAIN)).toEqual([10, 11]);
});

// The last number is the expected unread count after four messages. In the forum it is 2, because
// the count there goes by topics: 11 and 13 belong to topic 3, while 12 and 14 name no topic and
// go to topic 1.
test.each([
  ['the open chat', GROUP_ID, {}, 4],
  ['another chat', '2', {}, 4],
  ['topics', GROUP_ID, { isForum: true, topics: { 1: makeTopic(1), 3: makeTopic(3) } }, 2],
])('several messages for %s have the same result together as one by one', (_, chatId, chat, unreadCount) => {
  const replyInfo = { type: 'message', replyToMsgId: 3, isForumTopic: true } as const;
  // Message 14 arrives before 13, so the last message must be chosen by its id and not by its
  // arrival. Both ways of delivery get the same update objects.
  const updates = [11, 12, 14, 13].map((id) => {
    const message = makeMessage({ id, chatId, senderId: '5', replyInfo: id % 2 ? replyInfo : undefined });
    return { '@type': 'newMessage', id, chatId, message, shouldForceReply: id === 12 } as const;
  });
  const startedAt = Date.now();
  // Builds the same starting state for each run and returns two states, one read directly after
  // the updates and one after the animation. Differences that the animation would even out are
  // found this way, too.
  const readStateAfter = (receiveAll: () => void) => {
    vi.setSystemTime(startedAt); // drafts contain their date
    openGroup({ messages: [makeMessage({ id: 10 })], chat: { unreadCount: 0, lastReadInboxMessageId: 10, ...chat } });
    receiveAll();
    const stateAtOnce = getGlobal();
    vi.advanceTimersByTime(ANIMATION_MS);
    return [stateAtOnce, getGlobal()].map(({ chats, messages, byTabId }) => ({ chats, messages, byTabId }));
  };

  const inRow = readStateAfter(() => actions.apiUpdate({ '@type': 'newMessages', messages: updates }));
  // The comparison below would also succeed if both ways did nothing, so the final state is
  // checked against fixed values first.
  expect(inRow[1].chats.byId[chatId]).toMatchObject({ unreadCount, lastMessage: { id: 14 } });
  const oneByOne = readStateAfter(() => {
    for (const update of updates) actions.apiUpdate(update);
  });
  expect(inRow).toEqual(oneByOne);
});

test('messages that arrive while the history is loading are not skipped', async () => {
  // The answer ends with message 10, as if the server had put it together before 11 was sent.
  const messages = [8, 9, 10].map((id) => makeMessage({ id, chatId: GROUP_ID }));
  answerCalls({ fetchMessages: async () => ({ messages, users: [], chats: [] }) });
  // Without threads, the main thread has no listed ids, so there is a history to load.
  openGroup({ chat: { lastMessage: makeMessage({ id: 10 }), unreadCount: 1, lastReadInboxMessageId: 9 }, threads: {} });
  actions.loadViewportMessages();
  receive(makeMessage({ id: 11 }));
  // Advancing by 0 ms lets the pending promises finish, here the answer with the history, without
  // moving the clock.
  await vi.advanceTimersByTimeAsync(0);
  receive(makeMessage({ id: 12 }));
  // Adding 12 to [8, 9, 10] would hide that 11 is missing between them. The viewport therefore
  // stays as it was loaded, and the listed ids begin anew with 12.
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual([8, 9, 10]);
  expect(selectListedIds(getGlobal(), GROUP_ID, MAIN)).toEqual([12]);
});

test("comments that the server has already counted aren't counted again after a reconnect", () => {
  // The count of 7 includes everything up to message 12. Of 11, 12 and 13, only the last is above
  // this limit, so the result is 7 + 1 = 8.
  const counted = { messagesCount: 7, lastMessageId: 12, lastCountedMessageId: 12 };
  const threadInfo = { ...counted, isCommentsInfo: false, chatId: GROUP_ID, threadId: 3 } as const;
  openGroup({ messages: [makeMessage({ id: 3 })], threads: { 3: { threadInfo } } });
  for (const id of [11, 12, 13]) {
    receive(makeMessage({ id, replyInfo: { type: 'message', replyToMsgId: 3 } }));
  }
  expect(selectThreadInfo(getGlobal(), GROUP_ID, 3)).toMatchObject({ messagesCount: 8, lastMessageId: 13 });
});

test('a post counts its comments, and the answers to these, before anybody has opened them', () => {
  const channelId = '-1007';
  // Message 10 in the group is the copy of post 5 in the channel. Comments answer the copy, but
  // their number is kept with the post, in thread 5 of the channel.
  const forwardInfo = { date: 1, isChannelPost: true, channelPostId: 5, fromChatId: channelId };
  openGroup({ messages: [makeMessage({ id: 10, forwardInfo })] });
  const post = { isCommentsInfo: true, originChannelId: channelId, originMessageId: 5, messagesCount: 0 } as const;
  // Only the post has thread info. The group has none for message 10, as nobody has opened the
  // comments yet.
  setGlobal(updateThreadInfo(getGlobal(), channelId, 5, post));
  receive(makeMessage({ id: 11, replyInfo: { type: 'message', replyToMsgId: 10 } }));
  // This message answers comment 11, not the post itself. It can only be assigned to the post
  // through replyToTopId.
  receive(makeMessage({ id: 12, replyInfo: { type: 'message', replyToMsgId: 11, replyToTopId: 10 } }));
  expect(selectThreadInfo(getGlobal(), channelId, 5)).toMatchObject({ messagesCount: 2, lastMessageId: 12 });
});

test('a message that arrives twice is counted once', () => {
  openGroup({ messages: [makeMessage({ id: 10 })] });
  receive(makeMessage({ id: 11, senderId: '5' }));
  // The second arrival comes after the animation, when the first one has been handled completely
  // and is the chat's last message.
  vi.advanceTimersByTime(ANIMATION_MS);
  receive(makeMessage({ id: 11, senderId: '5' }));
  expect(chatNow(GROUP_ID).unreadCount).toBe(1);
});

// The sender alone doesn't decide: in the third case it is the group itself and not user '1', yet
// the message is outgoing and so not unread. A message that had been scheduled counts as unread
// although it is outgoing.
test.each([
  ['of somebody else', { senderId: '5' }, 1],
  ['of the user', { senderId: '1', isOutgoing: true }, 0],
  ['that the user posts as a channel', { senderId: '-1001', isOutgoing: true }, 0],
  ['that the user had scheduled', { senderId: '1', isOutgoing: true, isFromScheduled: true }, 1],
])('a message %s is counted as unread or not, in the forum and in its topic', (_whose, fields, count) => {
  openGroup({ chat: { isForum: true, unreadCount: 0, topics: { 3: makeTopic(3) } } });
  const replyInfo = { type: 'message', replyToMsgId: 3, isForumTopic: true } as const;
  receive(makeMessage({ id: 9, replyInfo, ...fields }));
  expect(chatNow(GROUP_ID)).toMatchObject({ unreadCount: count, topics: { 3: { unreadCount: count } } });
});

test('a new message in a topic is unread before the list of topics shows it', () => {
  const replyInfo = { type: 'message', replyToMsgId: 3, isForumTopic: true } as const;
  // The topic was read up to message 8, which is also its last message, so nothing is unread at
  // the start.
  const threadInfo = { chatId: GROUP_ID, threadId: 3, lastMessageId: 8, lastReadInboxMessageId: 8 } as AppThreadInfo;
  openGroup({
    chat: { isForum: true, topics: { 3: { ...makeTopic(3), lastMessageId: 8 } } },
    messages: [makeMessage({ id: 8, replyInfo })],
    threads: { [MAIN]: { listedIds: [8] }, 3: { listedIds: [8], threadInfo } },
  });
  receive(makeMessage({ id: 9, replyInfo }));
  expect(chatNow(GROUP_ID).topics?.[3].lastMessageId).toBe(8);
  // The topic still names 8 as its last message, because the animation hasn't ended. Comparing
  // that with the read mark 8 would find nothing unread, so the first unread message must be found
  // without it.
  expect(selectFirstUnreadId(getGlobal(), GROUP_ID, 3)).toBe(9);
});

// A list of 80 messages is full. To show one more at the end, it keeps the newest 20, here 61 to
// 80, and adds the new one. This must not happen while the user is reading older messages, which
// would vanish from the screen. The whole id 81 of an outgoing message means that it comes from
// another device, whereas 80.000001 was written here and takes the user to the end.
test.each([
  ['reads on at the end', {}, 'end', {}, [...range(61, 80), 81]],
  ['has not come so far', { unreadCount: 50, lastReadInboxMessageId: 30 }, 'end', {}, range(1, 80)],
  ['reads further up', {}, FURTHER_UP, {}, range(1, 80)],
  ['reads further up, and writes on another device', {}, FURTHER_UP, { isOutgoing: true }, range(1, 80)],
  ['writes from further up', {}, FURTHER_UP, { id: 80.000001, isOutgoing: true }, [...range(61, 80), 80.000001]],
] as const)('a new message arrives in a full list while the user %s', (_, chat, place, fields, ids) => {
  const messages = range(1, 80).map((id) => makeMessage({ id }));
  openGroup({ messages, chat: { unreadCount: 0, lastReadInboxMessageId: 80, ...chat } });
  // The place has to be set before the message arrives, as it decides whether the list may be cut.
  actions.setReadingPlace({ chatId: GROUP_ID, threadId: MAIN, place });
  receive(makeMessage({ id: 81, ...fields }));
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual(ids);
});

test('a message that was sent after a long time removes no others from a full list', () => {
  // Together with the 79 others, the local message makes the list full. Its confirmation swaps one
  // id for another, so there are still 80 messages and no reason to drop any, even though the user
  // is reading further up.
  const local = makeMessage({ id: 79.000001, chatId: GROUP_ID, isOutgoing: true });
  openGroup({ messages: [...range(1, 79).map((id) => makeMessage({ id })), local] });
  actions.setReadingPlace({ chatId: GROUP_ID, threadId: MAIN, place: FURTHER_UP });
  const message = { ...local, id: 80 };
  actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: GROUP_ID, localId: local.id, message });
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual(range(1, 80));
});

test('a sent message keeps its place and its local files', () => {
  openGroup({ messages: [makeMessage({ id: 10 })], chat: { unreadCount: 0, lastReadInboxMessageId: 10 } });
  const localPhoto: AppPhoto = { id: 'temp', sizes: [], blobUrl: 'blob:1' };
  // The photo exists only on this device so far: it has a blob URL, but neither sizes nor an id
  // from the server.
  const local = makeMessage({ id: 10.000001, chatId: GROUP_ID, isOutgoing: true, content: { photo: localPhoto } });
  receive(local);
  const message = { ...local, id: 12, sendingState: undefined };
  // Opened while the message still has its local id, so that the viewer has to follow the change
  // from 10.000001 to 12.
  actions.openMediaViewer({ chatId: GROUP_ID, threadId: MAIN, mediaId: local.id });
  actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: GROUP_ID, localId: local.id, message });
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual([10, 12]);
  expect(selectTabRecord(getGlobal()).mediaViewer.mediaId).toBe(12);
  // The read mark moves from 10 to 12 as well, so the user's own message doesn't appear as unread.
  expect(chatNow(GROUP_ID)).toMatchObject({ lastMessage: { id: 12 }, lastReadInboxMessageId: 12 });

  // Makes a photo as the server describes it, with sizes but without a blob URL.
  const sent = (id: string) => ({ content: { photo: { id, sizes: [{ type: 'x', width: 1, height: 1 }] } } });
  actions.apiUpdate({ '@type': 'updateMessage', id: 12, chatId: GROUP_ID, message: { id: 12, ...sent('5') } });
  // The id changes from 'temp' to '5', but it is still the photo that was sent. The blob URL is
  // kept, so the picture needn't be loaded again.
  expect(messageNow(12)).toMatchObject({
    previousLocalId: local.id,
    content: { photo: { id: '5', blobUrl: 'blob:1' } },
  });
  // This update arrives after the message was sent, so it has no effect.
  const waiting = { sendingState: 'messageSendingStatePending' } as const;
  actions.apiUpdate({ '@type': 'updateMessage', id: local.id, chatId: GROUP_ID, message: waiting });
  // Storing the update would bring the message back under its local id, next to message 12.
  expect(messageNow(local.id)).toBeUndefined();

  // The sent photo was replaced by another one.
  actions.apiUpdate({ '@type': 'updateMessage', id: 12, chatId: GROUP_ID, message: { id: 12, ...sent('6') } });
  // Here one server id replaces another. The blob URL belongs to the old photo and would show the
  // wrong picture.
  expect(messageNow(12)?.content.photo?.blobUrl).toBeUndefined();
});

test('deleting the newest messages updates the last message of the chat and its threads', () => {
  const replyInfo = { type: 'message', replyToMsgId: 3, replyToTopId: 3 } as const;
  // Messages 4, 5 and 7 are comments in thread 3, while 6 belongs only to the main thread. This
  // way, the two threads end up with different last messages. Spreading false adds nothing.
  const messages = [3, 4, 5, 6, 7].map((id) => makeMessage({ id, ...(id > 3 && id !== 6 && { replyInfo }) }));
  const threadInfo = {
    isCommentsInfo: false,
    chatId: GROUP_ID,
    threadId: 3,
    lastMessageId: 7,
    messagesCount: 3,
  } as const;
  // Both lists reach message 7, the newest one. If they ended earlier, moveLastMessage would
  // change nothing, as the newest remaining message couldn't be known.
  openGroup({
    messages,
    threads: { [MAIN]: { listedIds: [3, 4, 5, 6, 7] }, 3: { listedIds: [3, 4, 5, 7], threadInfo, pinnedIds: [7, 4] } },
  });
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [5, 7], chatId: GROUP_ID });
  // In the first phase the message is only marked, so that it can still be shown during the
  // animation. The last messages are already updated: 6 in the chat, and 4 in the thread, where 5
  // is being deleted, too.
  expect(messageNow(7)?.isDeleting).toBe(true);
  expect(chatNow(GROUP_ID).lastMessage?.id).toBe(6);
  expect(selectThreadInfo(getGlobal(), GROUP_ID, 3)?.lastMessageId).toBe(4);

  vi.advanceTimersByTime(ANIMATION_MS);
  expect(messageNow(7)).toBeUndefined();
  // Two of the three comments were deleted: 3 - 2 = 1.
  expect(selectThreadInfo(getGlobal(), GROUP_ID, 3)?.messagesCount).toBe(1);
  expect(selectPinnedIds(getGlobal(), GROUP_ID, 3)).toEqual([4]);
});

test('deleted messages leave the selection, and end it when none remains', () => {
  openGroup({ messages: [5, 6, 7].map((id) => makeMessage({ id })) });
  for (const messageId of [5, 6]) actions.toggleMessageSelection({ messageId });
  const readSelection = () => selectTabRecord(getGlobal()).selectedMessages?.messageIds;

  // Scheduled messages have ids of their own. The scheduled message 5 is not the selected message
  // 5, which must stay selected.
  actions.apiUpdate({ '@type': 'deleteScheduledMessages', ids: [5], chatId: GROUP_ID });
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [6, 7], chatId: GROUP_ID });
  // Read without advancing the clock, because the selection changes in the first phase. Message 7
  // was never selected, and deleting it does no harm.
  expect(readSelection()).toEqual([5]);
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [5], chatId: GROUP_ID });
  // An empty selection would keep the selection mode open, so it is removed altogether.
  expect(readSelection()).toBeUndefined();
});

test('deleted ids without a chat only apply to private chats and basic groups', () => {
  openGroup({ messages: [makeMessage({ id: 5 })] });
  const before = getGlobal().chats;
  // The group has a message with the id 5, but without a chat the update can't mean this one.
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [5] });
  // Compares the reference, so even an equal copy of the chats would fail.
  expect(getGlobal().chats).toBe(before);
  expect(getCalls('requestChatUpdate')).toEqual([]);
});

test("clearing the history also removes unsent messages and the chat's place in the lists", () => {
  // The second message has a fractional id, so the server doesn't know it and wouldn't name it in
  // a deletion.
  openGroup({ messages: [makeMessage({ id: 5 }), makeMessage({ id: 5.000001 })] });
  actions.apiUpdate({ '@type': 'deleteHistory', chatId: GROUP_ID });
  expect(getGlobal().chats.listIds.active).toEqual(['2']);
  // The chat leaves the list at once, but its messages remain until the animation has ended.
  expect(messageNow(5)?.isDeleting).toBe(true);
  vi.advanceTimersByTime(ANIMATION_MS);
  expect(getGlobal().messages.byChatId[GROUP_ID].byId).toEqual({});
});

test('reloading the history keeps unsent messages', async () => {
  const messages = [4, 5].map((id) => makeMessage({ id, chatId: GROUP_ID }));
  answerCalls({ fetchMessages: async () => ({ messages, users: [], chats: [] }) });
  const unsent = makeMessage({ id: 5.000001, isOutgoing: true, sendingState: 'messageSendingStateFailed' });
  openGroup({ messages: [makeMessage({ id: 3 }), makeMessage({ id: 5 }), unsent] });
  actions.apiUpdate({ '@type': 'resetMessages', id: GROUP_ID });
  await vi.advanceTimersByTimeAsync(0);
  // Message 3 is missing from the answer and disappears. The failed message is missing there as
  // well, but it exists only on this device and would be lost.
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual([4, 5, unsent.id]);
});

test('a translation is removed if the text changes, but not if the view count does', () => {
  const content = { text: { text: 'Hallo' } };
  openGroup({ messages: [makeMessage({ id: 5, content })] });
  setGlobal(addMessageTranslations(getGlobal(), GROUP_ID, [5], 'en', [{ text: 'Hello' }]));
  // Applies a change to message 5 and returns the translation that is left afterwards.
  const change = (message: Partial<AppMessage>) => {
    actions.apiUpdate({ '@type': 'updateMessage', chatId: GROUP_ID, id: 5, message });
    return selectMessageTranslations(getGlobal(), GROUP_ID, 'en')[5]?.text?.text;
  };
  // The order matters: the view count changes first, while the translation still exists.
  expect([change({ viewsCount: 9 }), change({ content: { text: { text: 'Servus' } } })]).toEqual(['Hello', undefined]);
});

test("public poll results keep the user's own vote, which can be withdrawn", () => {
  const option = (name: string, votersCount: number, isChosen?: boolean) => ({ option: name, votersCount, isChosen });
  const summary = { question: 'Where?', answers: [] };
  // The user has chosen B, and A is known to be correct. The update below contains neither of
  // these facts.
  const stored: AppPollResults = {
    totalVoters: 4,
    recentVoterIds: ['5'],
    results: [{ ...option('A', 3), isCorrect: true }, option('B', 1, true)],
    solution: 'Because.',
  };
  const content = { poll: { id: '9', summary, results: stored } };
  // Two messages contain the same poll. Updates name only the poll, so they have to reach both.
  openGroup({ messages: [makeMessage({ id: 5, content }), makeMessage({ id: 6, content })] });
  const results = () => messageNow(5)?.content.poll?.results;

  // Results marked with isMin are the same for everybody, so they say nothing about what this user
  // has chosen.
  const news: AppPollResults = {
    isMin: true,
    totalVoters: 6,
    recentVoterIds: ['6'],
    results: [option('A', 4), option('B', 2)],
  };
  actions.apiUpdate({ '@type': 'updateMessagePoll', pollId: '9', pollUpdate: { results: news } });
  // The numbers and recent voters come from the update, while the user's choice, the correct
  // answer and the solution are kept. As toEqual ignores undefined properties, isMin may be
  // missing or undefined.
  expect(results()).toEqual({
    ...news,
    isMin: undefined,
    results: [{ ...option('A', 4), isCorrect: true }, option('B', 2, true)],
    solution: 'Because.',
  });

  // Voter '7' chooses C, which has no result yet and is added with one vote. Voter '1' is the
  // current user, so A goes from 4 to 5 and is marked as chosen. The total rises from 6 to 8.
  for (const [peerId, choice] of [
    ['7', 'C'],
    ['1', 'A'],
  ]) {
    actions.apiUpdate({ '@type': 'updateMessagePollVote', pollId: '9', peerId, options: [choice] });
  }
  expect(results()).toMatchObject({
    totalVoters: 8,
    recentVoterIds: ['6', '7', '1'],
    results: [option('A', 5, true), option('B', 2, true), { option: 'C', votersCount: 1 }],
  });

  // Without isMin, the results are complete and replace the stored ones. The missing choice now
  // means that the user has withdrawn the vote.
  const withoutVote = { totalVoters: 7 };
  actions.apiUpdate({ '@type': 'updateMessagePoll', pollId: '9', pollUpdate: { results: withoutVote } });
  expect(results()).toEqual(withoutVote);
  // The message was forwarded within the chat.
  expect(messageNow(6)?.content.poll).toEqual(messageNow(5)?.content.poll);
});

/**
 * Peers '7' and '8' have always reacted, and the parameters name those whose reaction is unread.
 * Without parameters, everything has been seen.
 */
const reactedBy = (...unreadPeerIds: string[]): AppReactions => ({
  results: [],
  recentReactions: ['7', '8'].map((peerId) => ({
    peerId,
    reaction: { emoticon: '👍' },
    addedDate: 0,
    isUnread: unreadPeerIds.includes(peerId),
  })),
});

test("the user's messages have unread reactions until all of these were seen", () => {
  openGroup({ messages: [makeMessage({ id: 5, isOutgoing: true }), makeMessage({ id: 6 })] });
  // The three steps build on each other. The count is one of messages and not of reactions, so it
  // stays 1 when a second reaction to message 5 is unread. Message 6 isn't the user's own and
  // never counts.
  const counts = [reactedBy('7'), reactedBy('7', '8'), reactedBy()].map((reactions) => {
    for (const id of [5, 6]) actions.apiUpdate({ '@type': 'updateMessageReactions', id, chatId: GROUP_ID, reactions });
    const { unreadReactionsCount, unreadReactions } = chatNow(GROUP_ID);
    return [unreadReactionsCount, unreadReactions];
  });
  expect(counts).toEqual([
    [1, [5]],
    [1, [5]],
    [0, []],
  ]);
});

test('reactions that were seen on another device are no longer counted, even if the count has to be loaded', async () => {
  const seenHere = makeMessage({ id: 6, isOutgoing: true, reactions: reactedBy('7') });
  // The chat has three messages with unread reactions, but only one of them, 6, is loaded.
  openGroup({ messages: [seenHere], chat: { unreadReactionsCount: 3 } });
  const tell = (id: number, reactions = reactedBy()) =>
    actions.apiUpdate({ '@type': 'updateMessageReactions', id, chatId: GROUP_ID, reactions });
  tell(6);
  // Message 6 was stored with an unread reaction, so the count can be lowered without a request: 3
  // - 1 = 2.
  expect(chatNow(GROUP_ID)).toMatchObject({ unreadReactionsCount: 2, unreadReactions: [] });

  const messages = [makeMessage({ id: 4, chatId: GROUP_ID, isOutgoing: true, reactions: reactedBy('7') })];
  answerCalls({ fetchUnreadReactions: async () => ({ messages, users: [], chats: [], totalCount: 1 }) });
  // These messages aren't loaded, so it is unknown whether the count included them. Only the
  // server can tell, and one request has to be enough for all three.
  for (const id of [1, 2, 3]) tell(id);
  await vi.runAllTimersAsync();
  // The count and the ids now come from the answer, and they agree: one message, with the id 4.
  expect(chatNow(GROUP_ID)).toMatchObject({ unreadReactionsCount: 1, unreadReactions: [4] });

  // The ids of all unread reactions are known, so they aren't requested again.
  tell(1);
  await vi.runAllTimersAsync();
  expect(getCalls('fetchUnreadReactions')).toHaveLength(1);
});

test('a reaction to a message from another device is counted until the message is deleted', () => {
  openGroup({ messages: [makeMessage({ id: 5 })] });
  const reactions = reactedBy('7');
  const message = makeMessage({ id: 9, chatId: GROUP_ID, isOutgoing: true, reactions });
  const tell = { '@type': 'updateMessageReactions', id: 9, chatId: GROUP_ID, reactions } as const;
  // The message already brings its unread reaction. The update that follows repeats it and must
  // not raise the count to 2.
  actions.apiUpdate({ '@type': 'newMessage', id: 9, chatId: GROUP_ID, message });
  actions.apiUpdate(tell);
  expect(chatNow(GROUP_ID)).toMatchObject({ unreadReactionsCount: 1, unreadReactions: [9] });

  actions.apiUpdate({ '@type': 'deleteMessages', ids: [9], chatId: GROUP_ID });
  // This update comes late, while the message is still stored and being deleted. It must not be
  // counted again.
  actions.apiUpdate(tell);
  expect(chatNow(GROUP_ID).unreadReactionsCount).toBeUndefined();
});

test("a message that the server's count includes is not counted again", () => {
  // The count of 2 covers everything up to the last message, 12. So 11 and 12 change nothing, and
  // only 13 raises the count to 3.
  const lastMessage = makeMessage({ id: 12, chatId: '2' });
  setGlobal(makeGlobal({ chats: [makeChat({ id: '2', lastMessage, unreadCount: 2 })] }));
  const counts = [11, 12, 13].map((id) => {
    const message = makeMessage({ id, chatId: '2', senderId: '2' });
    actions.apiUpdate({ '@type': 'newMessage', id, chatId: '2', message });
    return chatNow('2').unreadCount;
  });
  expect(counts).toEqual([2, 2, 3]);
});

test('the chat list shows the new text of a message whose chat was never opened', () => {
  // The message is stored only as the last message of the chat, not in a history.
  const lastMessage = makeMessage({ id: 10, chatId: '2', isOutgoing: true });
  setGlobal(makeGlobal({ chats: [makeChat({ id: '2', lastMessage })] }));
  // The update lacks isOutgoing, as if the server had left it out. The stored value has to
  // survive, so the update is merged and doesn't replace the message.
  const { isOutgoing: _, ...edited } = { ...lastMessage, content: { text: { text: 'At nine' } } };
  actions.apiUpdate({ '@type': 'updateMessage', id: 10, chatId: '2', message: edited });
  expect(chatNow('2').lastMessage).toEqual({ ...edited, isOutgoing: true });
});

test('the buttons for mentions and reactions skip deleted messages', () => {
  const unread = { peerId: '7', reaction: { emoticon: '👍' }, addedDate: 0, isUnread: true };
  // Mention 9 belongs to a message that isn't loaded and isn't deleted, so it has to remain.
  // Message 7 has nothing unread and must not lower a count.
  openGroup({
    messages: [
      makeMessage({ id: 5, hasUnreadMention: true }),
      makeMessage({ id: 6, isOutgoing: true, reactions: { results: [], recentReactions: [unread] } }),
      makeMessage({ id: 7 }),
    ],
    chat: { unreadMentions: [5, 9], unreadMentionsCount: 2, unreadReactions: [6], unreadReactionsCount: 1 },
  });
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [5, 6, 7], chatId: GROUP_ID });
  // Checked before the animation ends, because the buttons could otherwise still jump to a message
  // that is disappearing.
  expect(chatNow(GROUP_ID)).toMatchObject({ unreadMentions: [9], unreadMentionsCount: 1, unreadReactions: [] });
  expect(chatNow(GROUP_ID).unreadReactionsCount).toBeUndefined();
});

test.each([
  [GROUP_ID, 12],
  ['2', 4],
])('sending to chat %s only marks earlier messages as read if the chat is open', (chatId, lastReadInboxMessageId) => {
  openGroup({ messages: [makeMessage({ id: 10 })] });
  // Both chats start with the same read mark, 4, so the different results come only from whether
  // the chat is open.
  setGlobal(updateChatEntry(getGlobal(), chatId, { unreadCount: 3, lastReadInboxMessageId: 4 }));
  const message = makeMessage({ id: 12, chatId, isOutgoing: true });
  actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId, localId: 10.000001, message });
  expect(chatNow(chatId)).toMatchObject({ lastReadInboxMessageId });
});

test('sent messages stay visible if the chat list has them before their confirmation', () => {
  openGroup({ messages: [makeMessage({ id: 10 })] });
  const localIds = [10.000001, 10.000002];
  for (const id of localIds) receive(makeMessage({ id, isOutgoing: true }));
  const sent = [11, 12].map((id) => makeMessage({ id, chatId: GROUP_ID, isOutgoing: true }));

  // The chat already names 12 as its last message, while the list still contains only the local
  // ids. The confirmations that follow must not take 11 and 12 for messages that are known and
  // shown.
  actions.apiUpdate({ '@type': 'updateChat', id: GROUP_ID, chat: { lastMessage: sent[1] } });
  sent.forEach((message, index) => {
    const localId = localIds[index];
    actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: GROUP_ID, localId, message });
  });
  expect(selectViewportIds(getGlobal(), GROUP_ID, MAIN)).toEqual([10, 11, 12]);
});

test('a message that another device has deleted before its confirmation is removed', () => {
  openGroup({ messages: [makeMessage({ id: 5 })] });
  const localId = 5.000001;
  const message = makeMessage({ id: 6, chatId: GROUP_ID, isOutgoing: true });
  const entry = { chatId: GROUP_ID, randomIds: ['1'], localIds: [localId], message: { text: 'Hi' } };
  setGlobal({ ...getGlobal(), outbox: { 1: entry } });
  // The message is stored as 5.000001. When the deletion of 6 arrives, no message has this id yet,
  // so the deletion only makes sense together with the later confirmation.
  receive({ ...message, id: localId });
  actions.apiUpdate({ '@type': 'deleteMessages', ids: [6], chatId: GROUP_ID });
  actions.apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: GROUP_ID, localId, message });
  expect(chatNow(GROUP_ID).lastMessage?.id).toBe(5);
  vi.advanceTimersByTime(ANIMATION_MS);
  // Neither the local id nor 6 may remain in the list.
  expect(selectListedIds(getGlobal(), GROUP_ID, MAIN)).toEqual([5]);
});

test('the scheduled messages are reloaded when one of them has already been sent', () => {
  openGroup({});
  // The date is fixed once, 60 seconds from the start. Both calls of confirm use it, but only the
  // second one comes when it has been reached.
  const message = makeMessage({ id: 5, chatId: GROUP_ID, isScheduled: true, date: Math.floor(Date.now() / 1000) + 60 });
  const confirm = () =>
    actions.apiUpdate({ '@type': 'updateScheduledMessageSendSucceeded', chatId: GROUP_ID, localId: 4.000001, message });
  const sent = makeMessage({ id: 8, isOutgoing: true, isFromScheduled: true });
  const loads = () => getCalls('fetchScheduledHistory').length;

  confirm();
  expect(loads()).toBe(0);
  // A message that had been scheduled has arrived, so the stored scheduled messages may be out of
  // date.
  receive(sent);
  expect(loads()).toBe(1);

  actions.apiUpdate({ '@type': 'deleteScheduledMessages', ids: [5], chatId: GROUP_ID });
  // Scheduled message 5 was deleted before this one arrived, so nothing is left that would have to
  // be reloaded.
  receive({ ...sent, id: 9 });
  expect(loads()).toBe(1);

  // The time of message 5 has now come. It may have been sent before its confirmation, so the
  // confirmation itself causes the reload.
  vi.advanceTimersByTime(60_000);
  confirm();
  expect(loads()).toBe(2);
});

test('a rejected scheduled message is marked as failed, and can be deleted without a request', () => {
  openGroup({ messages: [makeMessage({ id: 5 })] });
  const message = makeMessage({ id: 5.000001, chatId: GROUP_ID, isScheduled: true });
  const { id: localId } = message;
  actions.apiUpdate({ '@type': 'newScheduledMessage', id: localId, chatId: GROUP_ID, message });
  // The update doesn't say that the message is scheduled. It has to be found by its local id, as
  // it isn't in the history.
  actions.apiUpdate({ '@type': 'updateMessageSendFailed', chatId: GROUP_ID, localId, error: 'SCHEDULE_TOO_MUCH' });
  const stored = () => selectScheduledMessage(getGlobal(), GROUP_ID, localId);
  expect(stored()?.sendingState).toBe('messageSendingStateFailed');

  actions.deleteScheduledMessages({ messageIds: [localId] });
  vi.advanceTimersByTime(ANIMATION_MS);
  expect(stored()).toBeUndefined();
  // The server never accepted this message, so it has nothing to delete there.
  expect(getCalls('deleteScheduledMessages')).toEqual([]);
});

test.each([
  ['USER_IS_BLOCKED', 'You were blocked by this user'],
  ['A wait of 30 seconds is required', 'A wait of %d seconds is required'],
])('a message refused with %s is the last one in the chat list, and the user is told why', (error, reason) => {
  openGroup({ messages: [makeMessage({ id: 5 })] });
  const localId = 5.000001;
  receive(makeMessage({ id: localId, isOutgoing: true }));
  actions.apiUpdate({ '@type': 'updateMessageSendFailed', chatId: GROUP_ID, localId, error });
  // The failed message becomes the last one at once, without waiting for the animation.
  expect(chatNow(GROUP_ID).lastMessage).toMatchObject({ id: localId, sendingState: 'messageSendingStateFailed' });
  // An array in toMatchObject must have the same length, so exactly one notification is expected.
  expect(selectTabRecord(getGlobal()).notifications).toMatchObject([{ message: reason }]);
});

test('a message that is pinned in a topic is pinned in the whole chat, too', () => {
  const replyInfo = { type: 'message', replyToMsgId: 3, isForumTopic: true } as const;
  openGroup({ chat: { isForum: true }, messages: [makeMessage({ id: 5, replyInfo }), makeMessage({ id: 6 })] });
  // Message 5 belongs to topic 3 and to the whole chat, and 6 isn't in topic 3. The main thread
  // first has both pinned, and loses only 6 afterwards.
  actions.apiUpdate({ '@type': 'updatePinnedIds', chatId: GROUP_ID, messageIds: [5, 6], isPinned: true });
  actions.apiUpdate({ '@type': 'updatePinnedIds', chatId: GROUP_ID, messageIds: [6], isPinned: false });
  expect([MAIN, 3].map((threadId) => selectPinnedIds(getGlobal(), GROUP_ID, threadId))).toEqual([[5], [5]]);
  expect([5, 6].map((id) => messageNow(id)?.isPinned)).toEqual([true, false]);
});

test('messages in an unknown topic load it once, and updates of known topics always reload them', async () => {
  const topic = { id: 3, title: 'Sails', lastMessageId: 9 } as AppTopic;
  const answer = { topic, users: [], chats: [], messages: [] };
  // Only topic 3 exists for the server, so a request with another id, such as 7 from replyToMsgId,
  // would leave the topic unknown.
  answerCalls({ fetchTopicById: ({ topicId }) => (topicId === 3 ? answer : undefined) });
  openGroup({ chat: { isForum: true } });

  const replyInfo = { type: 'message', replyToMsgId: 7, replyToTopId: 3, isForumTopic: true } as const;
  // Both messages arrive before the answer, so the second one must not start another request.
  for (const id of [8, 9]) receive(makeMessage({ id, replyInfo }));
  await vi.advanceTimersByTimeAsync(0);
  expect(chatNow(GROUP_ID).topics?.[3].title).toBe('Sails');
  receive(makeMessage({ id: 10, replyInfo }));
  expect(getCalls('fetchTopicById')).toMatchObject([[{ topicId: 3 }]]);

  actions.apiUpdate({ '@type': 'updateTopic', chatId: GROUP_ID, topicId: 3 });
  const readMark = { chatId: GROUP_ID, threadId: 3, lastReadInboxMessageId: 9 };
  // The first mark is new and loads the topic. The second one equals the stored mark and requests
  // nothing. With the first load and the one by updateTopic, this makes three.
  for (let i = 0; i < 2; i++) actions.apiUpdate({ '@type': 'updateThreadInfos', threadInfoUpdates: [readMark] });
  expect(getCalls('fetchTopicById')).toHaveLength(3);
});

test('a deleted topic is only closed in tabs that still show it', async () => {
  openGroup({ chat: { isForum: true } });
  // No answer is set for fetchTopicById, so loading fails as it would for a deleted topic.
  const load = async (topicId: number) => {
    actions.loadTopicById({ chatId: GROUP_ID, topicId, shouldCloseChatOnError: true });
    await vi.advanceTimersByTimeAsync(0);
    return selectCurrentMessageList(getGlobal())?.threadId;
  };
  actions.processOpenChatOrThread({ chatId: GROUP_ID, threadId: 3 });
  // The calls run one after the other. Topic 4 isn't open, so the tab stays in 3. When 3 itself is
  // missing, the tab returns to the main thread.
  expect([await load(4), await load(3)]).toEqual([3, MAIN]);
});

test('notes from the server for this device are shown after the messages of the service chat', () => {
  const chat = makeChat({ id: '777000', lastMessage: makeMessage({ id: 500, chatId: '777000' }) });
  setGlobal(makeGlobal({ currentUserId: '1', chats: [chat] }));
  // By these ids, the notes would sort before message 500. They get new ones that follow the last
  // message: 500.001, and then 500.002.
  for (const id of [0.1, 0.2]) {
    const message = makeMessage({ id, chatId: chat.id });
    actions.apiUpdate({ '@type': 'updateServiceNotification', message });
  }
  expect(selectListedIds(getGlobal(), chat.id, MAIN)).toEqual([500.001, 500.002]);
  expect(chatNow(chat.id)).toMatchObject({ unreadCount: 2, lastMessage: { id: 500.002 } });
});
