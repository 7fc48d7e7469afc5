/*
 * Checks what updates about chats do to the global state. The tests send updates through the same
 * action as the app, then read chats, drafts, pins and the record of the tab. Requests end in a
 * fake whose answers come from answerCalls and whose calls are read with getCalls. Timers are fake
 * too, so delayed work only happens when a test advances them. A test has to call start first,
 * because that replaces the whole state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { replaceThreadParam, updateChatEntry, writeTabState } from '../../global/reducers';
import { selectDraft, selectTabRecord } from '../../global/selectors';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppChat, AppMessage, AppUpdate } from '../../shared/types';
import './unreadMarks';
import '.';

// Vitest moves this call above the imports, so the handlers imported above already get the fake.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHAT_ID = '5';
const update = (payload: AppUpdate) => getActions().apiUpdate(payload);
/**
 * A function, because the reducers replace the record instead of changing it; a stored reference
 * would keep showing the old values.
 */
const chat = () => getGlobal().chats.byId[CHAT_ID];
const reaction = { peerId: '5', reaction: { emoticon: '👍' }, addedDate: 1, isUnread: true };

/**
 * The chat is put into the active list by hand, because handlers such as the one for joining
 * ignore chats that are in no list. Tests about leaving or membership replace that list
 * afterwards.
 */
function start(fields: Partial<AppChat> = {}, messages: AppMessage[] = []) {
  const stored = makeChat({ id: CHAT_ID, lastMessage: makeMessage(), ...fields });
  const global = makeGlobal({
    currentUserId: '1',
    chats: [stored],
    messages: makeHistory(CHAT_ID, messages),
  });
  setGlobal({ ...global, chats: { ...global.chats, listIds: { active: [CHAT_ID] } } });
}

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
});

test('listening to a message only removes the marks of this message', () => {
  start({ unreadMentionsCount: 2, unreadMentions: [11, 12], unreadReactionsCount: 1, unreadReactions: [13] }, [
    makeMessage({ id: 11, hasUnreadMention: true }),
    makeMessage({ id: 13, reactions: { results: [], recentReactions: [reaction] } }),
    makeMessage({ id: 20 }),
  ]);
  // Message 20 has no marks, so nothing changes. Message 11 takes one mention away, and 13 the
  // last reaction, after which the count is undefined and not 0. The second 13 shows that a
  // repeated update doesn't count twice. Mention 12 stays although its message isn't loaded.
  const counts = [20, 11, 13, 13].map((id) => {
    update({ '@type': 'updateCommonBoxMessages', ids: [id], messageUpdate: { hasUnreadMention: false } });
    return [chat().unreadMentionsCount, chat().unreadReactionsCount];
  });
  expect(counts).toEqual([
    [2, 1],
    [1, 1],
    [1, undefined],
    [1, undefined],
  ]);
  expect(chat()).toMatchObject({ unreadMentions: [12], unreadReactions: [] });
});

test.each([
  ['before', 8, 'Typed here'],
  ['after', 10, 'Typed there'],
])('if another device has changed the draft %s the user typed here, the newer text is shown', (_, date, text) => {
  start();
  // Date 9 lies between the two dates of the table. The comparison of dates only applies to a
  // stored draft with isLocal, so without this flag the older text would win as well.
  const typed = { text: { text: 'Typed here' }, date: 9, isLocal: true };
  setGlobal(replaceThreadParam(getGlobal(), CHAT_ID, CHAT_MAIN_THREAD_ID, 'draft', typed));
  update({ '@type': 'draftMessage', chatId: CHAT_ID, draft: { text: { text: 'Typed there' }, date } });
  expect(selectDraft(getGlobal(), CHAT_ID, CHAT_MAIN_THREAD_ID)?.text?.text).toBe(text);
});

test.each([
  ["doesn't come back while its text is being sent", false, undefined],
  ['arrives while a message is being sent that leaves it alone', true, 9],
])('a draft %s', (_what, shouldKeepDraft, date) => {
  start();
  const message = { text: 'See you at five', shouldKeepDraft };
  // No draft is stored here, so the dates aren't compared and the message in the outbox decides.
  // Both cases use the same text and differ only in shouldKeepDraft.
  setGlobal({ ...getGlobal(), outbox: { 1: { chatId: CHAT_ID, randomIds: ['1'], message } } });
  update({ '@type': 'draftMessage', chatId: CHAT_ID, draft: { text: { text: 'See you at five' }, date: 9 } });
  expect(selectDraft(getGlobal(), CHAT_ID, CHAT_MAIN_THREAD_ID)?.date).toBe(date);
  expect(chat().draftDate).toBe(date);
});

test('when a group gets another id, everybody who has it open moves along with their draft', async () => {
  const SUPERGROUP_ID = '-1001';
  const messageLists = ['2', CHAT_ID].map((chatId) => ({
    chatId,
    threadId: CHAT_MAIN_THREAD_ID,
    type: 'thread' as const,
  }));
  start();
  setGlobal(writeTabState(getGlobal(), { messageLists }));
  getActions().saveDraft({ chatId: CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, text: { text: 'Half a' } });
  await vi.runAllTimersAsync();

  // The move is announced in two steps: the old chat first learns its successor, then the record
  // of the successor arrives. The result is only checked after both.
  update({ '@type': 'updateChat', id: CHAT_ID, chat: { migratedTo: { chatId: SUPERGROUP_ID } } });
  update({ '@type': 'updateChat', id: SUPERGROUP_ID, chat: makeChat({ id: SUPERGROUP_ID }) });
  await vi.runAllTimersAsync();
  const draft = () => selectDraft(getGlobal(), SUPERGROUP_ID, CHAT_MAIN_THREAD_ID)?.text?.text;
  const openIds = () => selectTabRecord(getGlobal()).messageLists.map(({ chatId }) => chatId);
  // The new id takes the place of the old one in the stack, and chat 2 below it stays.
  expect([openIds(), draft()]).toEqual([['2', SUPERGROUP_ID], 'Half a']);

  // The composer stores the text when it closes.
  getActions().saveDraft({ chatId: CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, text: { text: 'Half a thought' } });
  // The text was saved under the old id but has to be found under the new one.
  expect(draft()).toBe('Half a thought');

  // The old messages can still be read.
  getActions().openChat({ id: CHAT_ID });
  await vi.runAllTimersAsync();
  expect(openIds()).toEqual(['2', SUPERGROUP_ID, CHAT_ID]);
});

test("an outdated record doesn't reset the read marks", () => {
  start({ lastReadOutboxMessageId: 8, lastReadInboxMessageId: 7, areStoriesHidden: true });
  // Both marks are lower than the stored 8 and 7 and must be ignored, while the title from the
  // same record is still taken over.
  const stale = { lastReadOutboxMessageId: 6, lastReadInboxMessageId: 5, title: 'New' };
  update({ '@type': 'updateChat', id: CHAT_ID, chat: stale });
  expect(chat()).toMatchObject({
    lastReadOutboxMessageId: 8,
    lastReadInboxMessageId: 7,
    title: 'New',
    // Partial records have no valid value for this field.
    areStoriesHidden: true,
  });
});

test("messages that were just read aren't counted again before the server knows", () => {
  start({ lastReadInboxMessageId: 9, unreadCount: 0 });
  const readMarks = {
    [`${CHAT_ID}_${CHAT_MAIN_THREAD_ID}`]: { chatId: CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, maxId: 9 },
  };
  const tell = (lastReadInboxMessageId: number, unreadCount: number) => {
    update({ '@type': 'updateChat', id: CHAT_ID, chat: { lastReadInboxMessageId, unreadCount } });
    return chat().unreadCount;
  };
  setGlobal({ ...getGlobal(), readMarks });
  // The record with mark 6 was made before the user read up to 9, so its count of 3 is ignored and
  // 0 stays. The record with mark 9 includes that reading, so its 1 is a newer message and counts.
  expect([tell(6, 3), tell(9, 1)]).toEqual([0, 1]);
});

test("messages that arrive while the unread count loads don't keep the wrong one", async () => {
  start({ unreadCount: 23 });
  answerCalls({ requestChatUpdate: () => ({ ...chat(), isListed: true, unreadCount: 1, lastMessage: undefined }) });
  getActions().requestChatUpdate({ chatId: CHAT_ID });
  // This runs between the request and its answer. The 24 is based on the outdated 23, so the
  // answer has to replace it with 1.
  setGlobal(updateChatEntry(getGlobal(), CHAT_ID, { unreadCount: 24 }));
  await vi.runAllTimersAsync();
  expect(chat().unreadCount).toBe(1);
});

test.each([
  ['leaves the list', {}, [], []],
  ['stays while something is typed in it', { draftDate: 9 }, [], [CHAT_ID]],
  ['stays when it is a supergroup', { type: 'chatTypeSuperGroup' }, [], [CHAT_ID]],
  ['stays when a message has come since', {}, [makeMessage({ id: 9 })], [CHAT_ID]],
] as const)('a chat that others have emptied %s', async (_what, fields, messages, listedIds) => {
  start({ type: 'chatTypePrivate', ...fields });
  const emptied = { ...chat(), isListed: true, lastMessage: undefined };
  answerCalls({ requestChatUpdate: () => emptied });
  getActions().requestChatUpdate({ chatId: CHAT_ID });
  // The message arrives after the request was sent but before its answer is applied, so the
  // missing lastMessage in the answer is out of date.
  if (messages.length) setGlobal(updateChatEntry(getGlobal(), CHAT_ID, { lastMessage: messages[0] }));
  await vi.runAllTimersAsync();
  expect(getGlobal().chats.listIds.active).toEqual(listedIds);
  // Without a new message this expects undefined: the last message is cleared even in the chats
  // that stay in the list.
  expect(chat().lastMessage).toEqual(messages[0]);
});

test.each<[what: string, ...updates: AppUpdate[]]>([
  [
    'goes to the archive and back',
    { '@type': 'updateChatListType', id: CHAT_ID, folderId: 1 },
    { '@type': 'updateChatListType', id: CHAT_ID, folderId: 0 },
  ],
  ['is left', { '@type': 'updateChatLeave', id: CHAT_ID }],
])('a chat is unpinned when it %s', (_what, ...updates) => {
  start();
  update({ '@type': 'updatePinnedChatIds', ids: ['6', CHAT_ID] });
  // forEach also passes an index and the array, which update ignores because it takes a single
  // parameter.
  updates.forEach(update);
  expect(getGlobal().chats.orderedPinnedIds.active).toEqual(['6']);
});

test.each([
  ['closes with the membership', [CHAT_ID], undefined],
  ['stays for those who only look at them', [], CHAT_ID],
])('the list of topics %s', (_what, active, forumPanelChatId) => {
  start({ isForum: true });
  const global = writeTabState(getGlobal(), { forumPanelChatId: CHAT_ID });
  // An empty list stands for a user who has opened the forum without joining it.
  setGlobal({ ...global, chats: { ...global.chats, listIds: { active } } });
  update({ '@type': 'updateChatLeave', id: CHAT_ID });
  expect(selectTabRecord(getGlobal()).forumPanelChatId).toBe(forumPanelChatId);
});

test('the typing status ends after six seconds, or with the message', () => {
  start();
  const type = (timestamp: number) =>
    update({ '@type': 'updateChatTypingStatus', id: CHAT_ID, typingStatus: { action: 'lng_user_typing', timestamp } });
  const isTyping = () => Boolean(getGlobal().messages.byChatId[CHAT_ID].threadsById[-1].typingStatus);
  // The first status would end at 6000 ms, but by then the second one from 4000 ms has replaced
  // it, so its timer does nothing. The status is still there at 8000 ms and ends at 10000 ms.
  type(1);
  vi.advanceTimersByTime(4000);
  type(2);
  vi.advanceTimersByTime(4000);
  expect(isTyping()).toBe(true);
  vi.advanceTimersByTime(2000);
  expect(isTyping()).toBe(false);

  type(3);
  const receive = (message: AppMessage) => update({ '@type': 'newMessage', id: message.id, chatId: CHAT_ID, message });
  // The user's own message says nothing about the other person, so the status stays until a
  // message from chat partner 5 comes.
  receive(makeMessage({ chatId: CHAT_ID, isOutgoing: true }));
  expect(isTyping()).toBe(true);
  receive(makeMessage({ chatId: CHAT_ID, senderId: '5' }));
  expect(isTyping()).toBe(false);
});

test("a new pinned chat replaces pins of chats that aren't in the list", () => {
  start();
  const { chats } = getGlobal();
  const orderedPinnedIds = { active: ['11', '12', '13', '14', '15', '16'] };
  // Pins 11 and 14 are missing from this list. They are dropped, the other four keep their order,
  // and the new pin goes to the front.
  const listIds = { active: [CHAT_ID, '12', '13', '15', '16'] };
  setGlobal({ ...getGlobal(), chats: { ...chats, listIds, orderedPinnedIds } });
  update({ '@type': 'updateChatPinned', id: CHAT_ID, isPinned: true });
  expect(getGlobal().chats.orderedPinnedIds.active).toEqual([CHAT_ID, '12', '13', '15', '16']);
});

test('people who leave a basic group are removed from its count and its admins', () => {
  start();
  // Updates of members are ignored for a chat without full info, so it has to be stored first.
  update({ '@type': 'updateChatFullInfo', id: CHAT_ID, fullInfo: { about: 'A group' } });
  const [owner, admin] = [
    { userId: '1', isOwner: true as const },
    { userId: '2', isAdmin: true as const },
  ];
  update({ '@type': 'updateChatMembers', id: CHAT_ID, replacedMembers: [owner, admin] });
  // This admin is already in the list, so the count must stay at 2.
  update({ '@type': 'updateChatMembers', id: CHAT_ID, addedMember: admin });
  expect(chat().membersCount).toBe(2);
  update({ '@type': 'updateChatMembers', id: CHAT_ID, deletedMemberId: '2' });
  expect(chat().membersCount).toBe(1);
  expect(getGlobal().chats.fullInfoById[CHAT_ID]).toEqual({
    about: 'A group',
    members: [owner],
    adminMembersById: { 1: owner },
  });
});

test('new chats cause a reload of the top chats, at most once in three seconds', async () => {
  start();
  // The ten updates are 400 ms apart and cover 4000 ms, so the test runs past the three seconds
  // and also sees the reload that is allowed after them.
  for (let i = 0; i < 10; i++) {
    update({ '@type': 'updateChat', id: '77', chat: { unreadCount: 1 } });
    await vi.advanceTimersByTimeAsync(400);
  }
  expect(getCalls('fetchChats')).toHaveLength(4);
});

test('changes from another device are only loaded for open chats', () => {
  start();
  update({ '@type': 'updateChatJoin', id: CHAT_ID });
  vi.runAllTimers();
  expect(getCalls('fetchFullChat')).toEqual([]);

  const messageLists = [{ chatId: CHAT_ID, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const }];
  setGlobal(writeTabState(getGlobal(), { messageLists }));
  update({ '@type': 'updateChatJoin', id: CHAT_ID });
  vi.runAllTimers();
  // The calls of the whole test are collected, so a single entry also proves that the first update
  // has loaded nothing.
  expect(getCalls('fetchFullChat')).toMatchObject([[{ id: CHAT_ID }]]);
});
