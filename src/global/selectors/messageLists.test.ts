/*
 * Checks the selectors that depend on the messages of a chat and their order: what is unread, what
 * the viewport shows, which bot keyboard applies and which thread a message belongs to. The states
 * come from makeState, which fills one chat and one tab. Ids grow with the age order of the
 * messages, so the expected values follow from comparing numbers.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppMessage, AppTopic } from '../../shared/types';
import type { GlobalState, ThreadState } from '../types';
import {
  selectBotKeyboardMessage,
  selectFirstUnreadId,
  selectIsViewportNewest,
  selectRealLastReadId,
  selectThreadIdFromMessage,
  selectVisibleUsers,
} from '.';

const MAIN = CHAT_MAIN_THREAD_ID;
const TOPIC_ID = 7;

type Fields = {
  chat?: Partial<AppChat>;
  messages: AppMessage[];
  threads?: Record<number, ThreadState>;
  viewportIds?: number[];
  state?: Pick<Partial<GlobalState>, 'currentUserId' | 'serviceNotifications'>;
};

/**
 * The tab has the chat's main thread open, even when a test is about a topic. The chat is returned
 * beside the fields of the global state, and tests that need its id split it off with a rest
 * pattern.
 */
function makeState({ chat: chatFields, messages, threads = {}, viewportIds, state }: Fields) {
  const chat = makeChat(chatFields);
  const tab = makeTab({
    messageLists: [{ chatId: chat.id, threadId: MAIN, type: 'thread' }],
    tabThreads: { [chat.id]: { [MAIN]: { viewportIds } } },
  });
  const messagesState = makeHistory(chat.id, messages, threads);
  return { chat, ...makeGlobal({ chats: [chat], messages: messagesState, byTabId: { [tab.id]: tab }, ...state }) };
}

/**
 * Id 13 is left out, so that a test can add it as a message outside the main list, and 11 is the
 * user's own.
 */
const HISTORY = [9, 10, 11, 12, 14].map((id) => makeMessage({ id, isOutgoing: id === 11 }));
const LISTED = { [MAIN]: { listedIds: [9, 10, 11, 12, 14] } };
const READ_TO_10: Partial<AppChat> = { lastReadInboxMessageId: 10, lastMessage: makeMessage({ id: 14 }) };

// In the first row, reading stopped at 10 and 11 is the user's own, so 12 is the first unread. In
// the third, 13 is expected although 12 in the main list is smaller, so the outlying lists take
// precedence. An own message counts as unread if it was scheduled.
test.each<[string, Fields, number | undefined]>([
  ['the first incoming one', { chat: { ...READ_TO_10, unreadCount: 2 }, messages: HISTORY, threads: LISTED }, 12],
  [
    'none when nothing is unread',
    { chat: { ...READ_TO_10, unreadCount: 0 }, messages: HISTORY, threads: LISTED },
    undefined,
  ],
  [
    'one around a jump before those of the list',
    {
      chat: { ...READ_TO_10, unreadCount: 9 },
      messages: [...HISTORY, makeMessage({ id: 13 })],
      threads: { [MAIN]: { listedIds: [12, 14], outlyingLists: [[13]] } },
    },
    13,
  ],
  [
    'an own message that was scheduled',
    {
      chat: { ...READ_TO_10, unreadCount: 1 },
      messages: [makeMessage({ id: 14, isOutgoing: true, isFromScheduled: true })],
      threads: LISTED,
    },
    14,
  ],
  [
    'none in a chat that is only looked at',
    { chat: { isNotJoined: true }, messages: HISTORY, threads: LISTED },
    undefined,
  ],
])('first unread message: %s', (_title, fields, expected) => {
  const { chat, ...global } = makeState(fields);
  expect(selectFirstUnreadId(global, chat.id, MAIN)).toBe(expected);
});

test('a thread whose last message is read has no unread messages', () => {
  const threadInfo = {
    isCommentsInfo: false as const,
    chatId: '-1001234567890',
    threadId: TOPIC_ID,
    lastMessageId: 14,
  };
  // The two calls differ in the read mark alone: 14 equals lastMessageId, so nothing is left,
  // while 9 leaves 12 as the next message in the list.
  const readTo = (lastReadInboxMessageId: number) => {
    const thread = { listedIds: [9, 12, 14], threadInfo: { ...threadInfo, lastReadInboxMessageId } };
    const { chat, ...global } = makeState({ messages: HISTORY, threads: { [TOPIC_ID]: thread } });
    return selectFirstUnreadId(global, chat.id, TOPIC_ID);
  };
  expect(readTo(14)).toBeUndefined();
  expect(readTo(9)).toBe(12);
});

test('in the list of all topics, what was read in its topic is not unread', () => {
  const topic = (id: number, unreadCount: number) => ({ [id]: { id, unreadCount } as AppTopic });
  const read = (threadId: number, lastReadInboxMessageId: number): ThreadState => ({
    threadInfo: { isCommentsInfo: false, chatId: '-1001234567890', threadId, lastReadInboxMessageId },
  });
  const messages = [5, 6, 5, 6, 6].map((topicId, index) =>
    makeMessage({
      id: 10 + index,
      replyInfo: { type: 'message', replyToMsgId: topicId, isForumTopic: true },
    }),
  );
  const { chat, ...global } = makeState({
    chat: { isForum: true, lastReadInboxMessageId: 9, unreadCount: 1, topics: { ...topic(5, 0), ...topic(6, 1) } },
    messages,
    threads: { [MAIN]: { listedIds: [10, 11, 12, 13, 14] }, 5: read(5, 12), 6: read(6, 13) },
  });
  // The chat's own mark is 9, but topic 5 is read up to 12 and topic 6 up to 13. Messages 10 to 13
  // are thus read in their topics, and 14 is the first that isn't.
  expect(selectRealLastReadId(global, chat.id, MAIN)).toBe(13);
  expect(selectFirstUnreadId(global, chat.id, MAIN)).toBe(14);
});

test("the app's own notes in the service chat have their own read marks", () => {
  const messages = [10.1, 10.2].map((id) => makeMessage({ id, chatId: SERVICE_NOTIFICATIONS_USER_ID }));
  const { chat, ...global } = makeState({
    chat: { id: SERVICE_NOTIFICATIONS_USER_ID, lastReadInboxMessageId: 10 },
    messages,
    threads: { [MAIN]: { listedIds: [10.1, 10.2] } },
    state: {
      serviceNotifications: messages.map((message) => ({ id: message.id, message, isUnread: message.id > 10.1 })),
    },
  });
  // By the chat's mark of 10 both notes would be unread, but the isUnread flag of 10.1 is false.
  expect(selectFirstUnreadId(global, chat.id, MAIN)).toBe(10.2);
});

// In the fourth row, the last message has id 14.5, which is neither in the viewport nor in
// HISTORY, yet the list still counts as showing the newest one.
test.each<[string, number[] | undefined, number | undefined, boolean]>([
  ['an empty viewport', undefined, 14, true],
  ['a viewport that ends earlier', [9, 12], 14, false],
  ['a viewport with the last message', [12, 14], 14, true],
  ['a last message that was renamed by the server', [12, 14], 14.5, true],
  ['no last message', [9], undefined, true],
])('whether the list shows the newest message: %s', (_title, viewportIds, lastId, expected) => {
  const lastMessage = lastId ? makeMessage({ id: lastId }) : undefined;
  const { chat, ...global } = makeState({ chat: { lastMessage }, messages: HISTORY, viewportIds });
  expect(selectIsViewportNewest(global, chat.id, MAIN)).toBe(expected);
});

const KEYBOARD = { keyboardButtons: [[{ type: 'command' as const, text: 'Yes' }]] };
/**
 * In the keyboard tests message 1 comes from the current user, so these fields turn a message into
 * an answer to them.
 */
const reply = { replyInfo: { type: 'message' as const, replyToMsgId: 1 } };

// The rows list what follows message 1, so their first message has id 2. A selective keyboard
// counts when it answers the user's message and is passed over otherwise, which leaves the older
// one with id 2. A selective hiding that answers nobody is passed over in the same way.
test.each<[string, Partial<AppMessage>[], number | undefined]>([
  ['the newest keyboard', [KEYBOARD, KEYBOARD, {}], 3],
  ['none once it was hidden', [KEYBOARD, { shouldHideKeyboardButtons: true }], undefined],
  ['a keyboard newer than the hiding', [{ shouldHideKeyboardButtons: true }, KEYBOARD], 3],
  ['not one for somebody else', [KEYBOARD, { ...KEYBOARD, isKeyboardSelective: true }], 2],
  ['one that answers the user', [KEYBOARD, { ...KEYBOARD, ...reply, isKeyboardSelective: true }], 3],
  [
    'the one that was hidden for somebody else',
    [KEYBOARD, { shouldHideKeyboardButtons: true, isHideKeyboardSelective: true }],
    2,
  ],
])('bot keyboard: %s', (_title, following, expected) => {
  const messages = [{ senderId: '1' }, ...following].map((fields, index) => makeMessage({ ...fields, id: index + 1 }));
  const viewportIds = messages.map(({ id }) => id);
  const { chat, ...global } = makeState({ messages, viewportIds, state: { currentUserId: '1' } });
  expect(selectBotKeyboardMessage(global, chat.id)?.id).toBe(expected);
});

// The message has id 5, which is the expected thread where it starts a topic itself. A missing
// topic gives 1 in a forum, while a group falls back to MAIN. In a group, replyToTopId wins over
// replyToMsgId and holds even when the reply is to another chat.
test.each<[string, Partial<AppChat>, Partial<AppMessage>, number]>([
  ['the start of a topic', { isForum: true }, { content: { action: { type: 'topicCreate', text: '' } } }, 5],
  ['a topic', { isForum: true }, { replyInfo: { type: 'message', replyToMsgId: 7, isForumTopic: true } }, 7],
  ['a forum without a topic', { isForum: true }, { replyInfo: { type: 'message', replyToMsgId: 7 } }, 1],
  ['a thread of a group', {}, { replyInfo: { type: 'message', replyToMsgId: 8, replyToTopId: 7 } }, 7],
  ['a group without a reply', {}, {}, MAIN],
  ['a group, about another chat', {}, { replyInfo: { type: 'message', replyToMsgId: 8, replyToPeerId: '9' } }, MAIN],
  [
    'a thread, about another chat',
    {},
    { replyInfo: { type: 'message', replyToMsgId: 8, replyToPeerId: '9', replyToTopId: 7 } },
    7,
  ],
  ['a basic group', { type: 'chatTypeBasicGroup' }, { replyInfo: { type: 'message', replyToMsgId: 8 } }, MAIN],
])('the thread of a message in %s', (_title, chat, fields, threadId) => {
  const message = makeMessage({ id: 5, ...fields });
  expect(selectThreadIdFromMessage(makeState({ chat, messages: [message] }), message)).toBe(threadId);
});

test('an answer belongs to the topic of its question before the server tells so', () => {
  const question = makeMessage({ id: 9, replyInfo: { type: 'message', replyToMsgId: 7, isForumTopic: true } });
  // The answer has no isForumTopic mark, so topic 7 has to be found through message 9.
  const answer = makeMessage({ id: 10, replyInfo: { type: 'message', replyToMsgId: 9 } });
  const global = makeState({ chat: { isForum: true }, messages: [question, answer] });
  expect(selectThreadIdFromMessage(global, answer)).toBe(7);
});

test('visible senders are users, without duplicates', () => {
  const user = { id: '1' } as never;
  const messages = ['1', '-100', '1'].map((senderId, index) => makeMessage({ id: index + 1, senderId }));
  const global = makeState({ messages, viewportIds: [1, 2, 3] });
  // Of the three senders, '-100' is no user and '1' appears twice, which leaves one. The users are
  // put in here because makeState has no field for them.
  expect(selectVisibleUsers({ ...global, users: { ...global.users, byId: { 1: user } } })).toEqual([user]);
});
