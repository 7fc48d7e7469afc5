/*
 * Checks which actions are offered for a message, a selection of messages and a topic. Each test
 * builds a small global state through makeState, calls the selectors on it and compares the flags
 * they return. The clock is frozen at NOW so that the ages of messages are exact, and the real
 * timers come back after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppMessage, AppPollSummary, AppSticker, AppUser } from '../../shared/types';
import type { GlobalState, MessageListType, ThreadState } from '../types';
import {
  type AllowedMessageActions,
  selectAllowedMessageActions,
  selectCanDeleteSelectedMessages,
  selectCanDeleteTopic,
  selectCanDownloadSelectedMessages,
  selectCanReportSelectedMessages,
} from '.';

const NOW = 1_700_000_000;
const HOUR = 3600;
const MAIN = CHAT_MAIN_THREAD_ID;
const SELF_ID = '1';
const GROUP: Partial<AppChat> = { id: '-1001234567890' };
const BASIC_GROUP: Partial<AppChat> = { id: '-123', type: 'chatTypeBasicGroup' };
const CHANNEL: Partial<AppChat> = { id: '-1009876543210', type: 'chatTypeChannel' };
const PRIVATE: Partial<AppChat> = { id: '2' };
const OWN: Partial<AppMessage> = { isOutgoing: true, senderId: SELF_ID };
const STICKER = { id: 's1' } as AppSticker;

beforeEach(() => {
  // Vitest takes milliseconds, while NOW and the dates of messages are in seconds.
  vi.useFakeTimers({ now: NOW * 1000 });
});

afterEach(() => {
  vi.useRealTimers();
});

/**
 * Users and threads are given in a short form that makeState expands; chats and messages are left
 * out because they have their own parameters.
 */
type StateFields = Omit<Partial<GlobalState>, 'users' | 'chats' | 'messages'> & {
  users?: AppUser[];
  threadsById?: Record<number, ThreadState>;
};

/**
 * Builds a state with one chat, its messages and the current user, who is present besides the
 * users given. The remaining fields are spread last, so they replace what is set here if the names
 * coincide.
 */
function makeState(
  chat: AppChat,
  messages: AppMessage[],
  { users = [], threadsById = {}, ...fields }: StateFields = {},
) {
  return makeGlobal({
    currentUserId: SELF_ID,
    users: [makeUser({ id: SELF_ID }), ...users],
    chats: [chat],
    messages: makeHistory(chat.id, messages, threadsById),
    ...fields,
  });
}

type Case = [
  title: string,
  chat: Partial<AppChat>,
  message: Partial<AppMessage>,
  expected: AllowedMessageActions,
  state?: StateFields,
];

// Flags that a row doesn't name are not compared. The first two rows sit on either side of the
// time limit: 47 hours is 169200 seconds, less than the 172800 allowed, while 48 hours is exactly
// 172800 and fails the strict comparison. The rows dated 1 show that the user's own chat and a
// channel's editors have no such limit.
test.each<Case>([
  ['own text of 47 hours', GROUP, { ...OWN, date: NOW - 47 * HOUR }, { canEdit: true, canReport: false }],
  ['own text of 48 hours', GROUP, { ...OWN, date: NOW - 48 * HOUR }, { canEdit: false, canDelete: true }],
  ['old text in the own chat', { id: SELF_ID }, { ...OWN, date: 1 }, { canEdit: true, canDeleteForAll: false }],
  [
    'old post of an editor',
    { ...CHANNEL, adminRights: { editMessages: true } },
    { date: 1 },
    { canEdit: true, canReply: false, canPin: false, canCopyLink: true },
  ],
  [
    'own forwarded text',
    GROUP,
    { ...OWN, date: NOW, forwardInfo: { date: 1, isChannelPost: false } },
    { canEdit: false },
  ],
  [
    'text of somebody else',
    GROUP,
    { isForwardingAllowed: true },
    { canReply: true, canEdit: false, canReport: true, canDelete: false, canForward: true, canSelect: true },
  ],
  [
    'failed local message',
    GROUP,
    { ...OWN, id: 1.5, sendingState: 'messageSendingStateFailed', isForwardingAllowed: true },
    {
      canDelete: true,
      canReply: false,
      canPin: false,
      canUnpin: false,
      canEdit: false,
      canForward: false,
      canSelect: false,
      canCopyLink: false,
    },
  ],
  ['message on its way', GROUP, { ...OWN, id: 1.5, sendingState: 'messageSendingStatePending' }, { canDelete: false }],
  ['private message', PRIVATE, {}, { canDelete: true, canDeleteForAll: true, canReport: false, canCopyLink: false }],
  [
    'message of a bot',
    PRIVATE,
    {},
    { canDelete: true, canDeleteForAll: false },
    { users: [makeUser({ id: '2', type: 'userTypeBot' })] },
  ],
  ['foreign message in a basic group', BASIC_GROUP, {}, { canDelete: true, canDeleteForAll: false }],
  ['own message in a basic group', BASIC_GROUP, OWN, { canDeleteForAll: true }],
  ['pinned message', GROUP, {}, { canPin: false, canUnpin: true }, { threadsById: { [MAIN]: { pinnedIds: [1] } } }],
  ['pinned message whose list has not loaded', GROUP, { isPinned: true }, { canPin: false, canUnpin: true }],
  ['message where pinning is banned', { ...GROUP, defaultBannedRights: { pinMessages: true } }, {}, { canPin: false }],
  ['protected chat', { ...GROUP, isProtected: true }, { isForwardingAllowed: true }, { canForward: false }],
  [
    'a note of the app itself',
    { id: SERVICE_NOTIFICATIONS_USER_ID },
    { id: 1.5 },
    { canReply: false, canDelete: false, canForward: false, canCopy: true },
  ],
  ['sticker', GROUP, { content: { sticker: STICKER } }, { canFaveSticker: true, canUnfaveSticker: false }],
  [
    'service message',
    GROUP,
    { content: { action: { type: 'other', text: '' } } },
    { canCopy: false, canSelect: false },
  ],
])('%s', (_title, chatFields, messageFields, expected, state) => {
  const chat = makeChat(chatFields);
  const message = makeMessage({ chatId: chat.id, ...messageFields });
  expect(selectAllowedMessageActions(makeState(chat, [message], state), message, MAIN)).toMatchObject(expected);
});

// All three polls have a chosen option, so the summary alone makes the difference for canRevote. A
// quiz can still be closed by its sender, and a poll can't be edited even when it is open.
test.each<[string, Partial<AppPollSummary>, boolean]>([
  ['an open poll', {}, true],
  ['a closed poll', { closed: true }, false],
  ['a quiz', { quiz: true }, false],
])('voting in %s', (_title, summary, canRevote) => {
  const chat = makeChat(GROUP);
  const results = { results: [{ option: 'a', votersCount: 1, isChosen: true }] };
  const message = makeMessage({
    ...OWN,
    chatId: chat.id,
    content: { poll: { id: 'p', summary: { question: '?', answers: [], ...summary }, results } },
  });
  const actions = selectAllowedMessageActions(makeState(chat, [message]), message, MAIN);
  expect(actions).toMatchObject({ canRevote, canClosePoll: !summary.closed, canEdit: false });
});

test('no actions are allowed in a restricted chat', () => {
  const chat = makeChat({ ...GROUP, isRestricted: true });
  expect(selectAllowedMessageActions(makeState(chat, []), makeMessage(), MAIN)).toEqual({});
});

test("a message with a deleted or protected story can't be forwarded", () => {
  const chat = makeChat(PRIVATE);
  // The story belongs to peer '3' while the message is in chat '2', so the lookup has to use the
  // peer named in storyData.
  const message = makeMessage({
    chatId: '2',
    isForwardingAllowed: true,
    content: { storyData: { id: 5, peerId: '3' } },
  });
  const stories = makeGlobal().stories;
  const makeStories = (story: object) => ({
    ...stories,
    byPeerId: { 3: { byId: { 5: { id: 5, peerId: '3', ...story } as never }, orderedIds: [5], pinnedIds: [] } },
  });
  const canForward = (story: object) =>
    selectAllowedMessageActions(makeState(chat, [message], { stories: makeStories(story) }), message, MAIN).canForward;

  expect([canForward({}), canForward({ isDeleted: true }), canForward({ noForwards: true })]).toEqual([
    true,
    false,
    false,
  ]);
});

// The limit is checked as count + 1 < 10: eight messages give 9 and pass, nine give 10 and fail.
// In the last row the count is low enough, but the final message isn't the user's own.
test.each([
  ['eight own messages', 8, {}, true],
  ['nine own messages', 9, {}, false],
  ['an answer of somebody else', 8, { isOutgoing: false }, false],
] as const)('the owner of a topic with %s', (_title, count, lastMessage, canDelete) => {
  const chat = makeChat({ ...GROUP, isForum: true, topics: { 7: { id: 7, isOwner: true } as never } });
  const messages = Array.from({ length: count }, (_, index) => makeMessage({ id: 10 + index, ...OWN }));
  messages[count - 1] = { ...messages[count - 1], ...lastMessage };
  const threadsById = { 7: { listedIds: messages.map(({ id }) => id) } };
  expect(selectCanDeleteTopic(makeState(chat, messages, { threadsById }), chat.id, 7)).toBe(canDelete);
});

test('a selection allows the actions of all its messages, and downloads if one has a file', () => {
  const chat = makeChat(GROUP);
  const photo = { id: 'p', sizes: [] };
  const messages = [
    makeMessage({ id: 1, ...OWN }),
    makeMessage({ id: 2, content: { photo } }),
    makeMessage({ id: 3, content: { photo } }),
  ];
  // This message has the same id as one in the history but belongs to the user, so the result for
  // id 2 reveals which of the two lists was read.
  const scheduledMessages = { byChatId: { [chat.id]: { byId: { 2: makeMessage({ id: 2, ...OWN }) }, hash: 0 } } };
  // Both the open list and the selection have to be set in the tab, since the selectors have
  // nothing to work on if either is absent.
  const selectFrom = (type: MessageListType, ...messageIds: number[]) => {
    const tab = makeTab({
      messageLists: [{ chatId: chat.id, threadId: MAIN, type }],
      selectedMessages: { chatId: chat.id, messageIds },
    });
    return makeState(chat, messages, { scheduledMessages, byTabId: { [tab.id]: tab } });
  };
  const select = (...messageIds: number[]) => selectFrom('thread', ...messageIds);

  // canDeleteForAll is false although the message is the user's own, because that choice isn't
  // offered outside private chats and basic groups.
  expect(selectCanDeleteSelectedMessages(select(1))).toEqual({ canDelete: true, canDeleteForAll: false });
  expect(selectCanDeleteSelectedMessages(select(1, 2)).canDelete).toBe(false);
  expect(selectCanDeleteSelectedMessages(selectFrom('scheduled', 2)).canDelete).toBe(true);
  // The user's own message 1 can't be reported, which rules out the action for the pair.
  expect(selectCanReportSelectedMessages(select(1, 2))).toBe(false);
  expect(selectCanReportSelectedMessages(select(2, 3))).toBe(true);
  // Message 1 has no file, but one photo among the selected messages is enough.
  expect(selectCanDownloadSelectedMessages(select(1, 2))).toBe(true);
  // Without a selection there are no flags at all, not even false ones.
  expect(selectCanDeleteSelectedMessages(makeState(chat, messages))).toEqual({});
});
