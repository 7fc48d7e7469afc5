/*
 * Checks what the peer helpers return for ids, names, statuses, permissions, muting, folders,
 * searches and sorting. Before each test the clock is set to a fixed noon, so that ages in seconds
 * lead to predictable texts, and afterwards the real clock returns. Chats, users and messages come
 * from makers that take just the fields a case is about. Texts are compared as translation keys,
 * because the `translate` stub returns the key with its values instead of a sentence.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../test/makers';
import { GENERAL_TOPIC_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppTopic, AppUser, AppUserStatus } from '../../shared/types';
import {
  filterChatsByName,
  filterUsersByName,
  getAllowedAttachmentOptions,
  getCanPostInChat,
  getCleanPeerId,
  getFolderDescriptionText,
  getForumComposerPlaceholder,
  getIsChatMuted,
  getMessageSendingRestrictionReason,
  getPeerColorCount,
  getPeerColorKey,
  getSenderName,
  getUserFullName,
  getUserStatus,
  sortChatIds,
  sortTopics,
  sortUserIds,
} from '.';

// At noon, "some hours ago" is still the same day in all time zones.
const NOON = new Date(2026, 4, 20, 12).getTime();
/**
 * User statuses and ban dates are in seconds, while the fake clock takes milliseconds.
 */
const NOW = NOON / 1000;
/**
 * With a value, the result shows both parts, as in `LastSeen.MinutesAgo(1)`, so a case can check
 * the number as well as the key.
 */
const translate = (key: string, values?: unknown) => (values === undefined ? key : `${key}(${values})`);

// The helpers read the clock when they are called, so it has to be set before each test.
beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
});

afterEach(() => {
  vi.useRealTimers();
});

/**
 * Builds the lookup by id that the sorting and search helpers take next to a list of ids. An id
 * without an item is simply missing in it.
 */
function indexById<Item extends { id: string }>(items: Item[]) {
  return Object.fromEntries(items.map((item) => [item.id, item]));
}

// The colour is the remainder of the number divided by 7: 123 = 17 * 7 + 4 gives 4. The last two
// ids both start with "-100", but only the longer one loses it. The shorter one keeps these digits
// and becomes 1001234567.
test.each([
  ['42', 42, 0],
  ['-123', 123, 4],
  ['-1001234567890', 1234567890, 3],
  ['-1001234567', 1001234567, 4],
])('the id %s has the number %d, which determines its colour', (id, number, colorKey) => {
  expect(getCleanPeerId(id)).toBe(number);
  expect(getPeerColorKey({ id })).toBe(colorKey);
});

// A check for truthiness would take 0 for a missing colour and fall back to the one from the id,
// which is 4 for -123. No colour set is stored under 4 here, so the count falls back to 1.
test('the colour 0 counts as chosen', () => {
  const global = makeGlobal({ peerColors: { general: { 0: { colors: ['#1', '#2'] } } } });
  expect(getPeerColorKey({ id: '-123', color: { color: 0 } })).toBe(0);
  expect(getPeerColorCount({ id: '-123', color: { color: 0 } }, global)).toBe(2);
  expect(getPeerColorCount({ id: '-123' }, global)).toBe(1);
});

// An empty first name must not leave a space before the last name, and the phone number only
// stands in when both names are missing.
test.each<[string, Partial<AppUser>, string | undefined]>([
  ['both names', { firstName: 'Ada', lastName: 'Byron' }, 'Ada Byron'],
  ['a last name', { firstName: '', lastName: 'Byron' }, 'Byron'],
  ['a number alone', { firstName: undefined, phoneNumber: '12025550123' }, '+120 255 501 23'],
  ['no account any more', { type: 'userTypeDeleted' }, 'Deleted Account'],
])('a user with %s has a full name', (_title, fields, name) => {
  expect(getUserFullName(makeUser(fields))).toBe(name);
});

/**
 * A negative argument gives a time in the future, as when the clocks of server and device differ.
 */
const offline = (secondsAgo: number): AppUserStatus => ({ type: 'userStatusOffline', wasOnline: NOW - secondsAgo });

// The ages lie close to the limits: 59 seconds is still "just now", and 119 seconds is rounded
// down to one minute. Counted back from noon, 7 hours lead to 05:00, 13 hours to 23:00 on the day
// before, and 37 hours to 23:00 on May 18. The last two cases have a recent status that must be
// ignored in favour of a fixed label.
test.each<[string, AppUserStatus | undefined, string, Partial<AppUser>?]>([
  ['59 seconds ago', offline(59), 'LastSeen.JustNow'],
  ['later than now', offline(-5), 'LastSeen.JustNow'],
  ['119 seconds ago', offline(119), 'LastSeen.MinutesAgo(1)'],
  ['61 minutes ago', offline(3660), 'LastSeen.HoursAgo(1)'],
  ['early this morning', offline(7 * 3600), 'LastSeen.TodayAt(05:00)'],
  ['yesterday', offline(13 * 3600), 'LastSeen.YesterdayAt(23:00)'],
  ['two days ago', offline(37 * 3600), 'LastSeen.AtDate(5/18/2026)'],
  ['online', { type: 'userStatusOnline', expires: NOW }, 'Online'],
  ['unknown', undefined, ''],
  ['a bot', offline(5), 'Bot', { type: 'userTypeBot' }],
  ['the service account', offline(5), 'servicenotifications', { id: SERVICE_NOTIFICATIONS_USER_ID }],
])('status: %s', (_title, status, expected, fields) => {
  expect(getUserStatus(translate, makeUser(fields), status)).toBe(expected);
});

// The values after the chat's fields are the thread id, whether the thread is one of comments, and
// the expected answer. An empty `adminRights` object is enough to write in a group despite the
// ban, whereas in a channel the right to edit messages isn't. A restriction whose `untilDate` has
// passed no longer counts.
test.each<[string, Partial<AppChat>, Parameters<typeof getCanPostInChat>[1], boolean, boolean]>([
  ['a group', {}, undefined, false, true],
  ['a group where writing is banned', { defaultBannedRights: { sendMessages: true } }, undefined, false, false],
  [
    'the same group for an admin',
    { defaultBannedRights: { sendMessages: true }, adminRights: {} },
    undefined,
    false,
    true,
  ],
  [
    'a group after a restriction has ended',
    { currentUserBannedRights: { sendMessages: true, untilDate: NOW - 60 } },
    undefined,
    false,
    true,
  ],
  ['a group before joining it', { isNotJoined: true }, undefined, false, false],
  ['comments before joining the group', { isNotJoined: true }, 7, true, true],
  ['a channel', { type: 'chatTypeChannel', adminRights: { editMessages: true } }, undefined, false, false],
  ['a closed topic', { isForum: true, topics: { 7: { id: 7, isClosed: true } as AppTopic } }, 7, false, false],
  [
    'an own closed topic',
    { isForum: true, topics: { 7: { id: 7, isClosed: true, isOwner: true } as AppTopic } },
    7,
    false,
    true,
  ],
])('writing in %s', (_title, fields, threadId, isMessageThread, expected) => {
  expect(getCanPostInChat(makeChat(fields), threadId, isMessageThread)).toBe(expected);
});

// The third argument marks a reply to a story. It lifts the chat's media bans, but takes away
// polls, which the same chat otherwise allows.
test('replies to stories can contain any media, but no polls and link previews', () => {
  const banned = makeChat({ defaultBannedRights: { sendMedia: true, sendPhotos: true, embedLinks: true } });
  expect(getAllowedAttachmentOptions(banned)).toMatchObject({ canSendPhotos: false, canAttachPolls: true });
  expect(getAllowedAttachmentOptions(banned, false, true)).toMatchObject({
    canAttachMedia: true,
    canSendPhotos: true,
    canAttachPolls: false,
    canAttachEmbedLinks: false,
  });

  // An id without "-" belongs to a user. Polls are off in such a chat unless the second argument
  // is set.
  const privateChat = makeChat({ id: '2' });
  expect(getAllowedAttachmentOptions(privateChat).canAttachPolls).toBe(false);
  expect(getAllowedAttachmentOptions(privateChat, true).canAttachPolls).toBe(true);
  // Without a chat no option may be on, whatever the two flags say.
  expect(Object.values(getAllowedAttachmentOptions(undefined, true, true))).not.toContain(true);
});

test("bans have an end date, are permanent, or follow the group's default permissions", () => {
  const reason = (days?: number) => {
    // `untilDate` stays undefined without a number of days. Otherwise it is in seconds, with 86400
    // to a day.
    const untilDate = days && Math.floor(Date.now() / 1000) + days * 86400;
    return getMessageSendingRestrictionReason(translate, {
      currentUserBannedRights: { sendMessages: true, untilDate },
    });
  };
  // `reason` reads the clock on each call, so from here on its dates are relative to the real
  // time.
  vi.useRealTimers();
  expect(reason(2)).toContain('SendMessages.Until(formatDateAtTime');
  // An end more than a year away is treated as permanent: 367 days give no date.
  expect(reason(367)).toContain('SendMessages.Forever');
  // A ban that ended yesterday gives no reason at all.
  expect(reason(-1)).toBeUndefined();
  expect(getMessageSendingRestrictionReason(translate, { defaultBannedRights: { sendMessages: true } })).toContain(
    'DefaultRestricted',
  );
  expect(getMessageSendingRestrictionReason(translate, {})).toBeUndefined();
});

test('a forum only asks to choose a topic while the general one is closed', () => {
  const makeForum = (isClosed: boolean) =>
    makeChat({ isForum: true, topics: { [GENERAL_TOPIC_ID]: { id: GENERAL_TOPIC_ID, isClosed } as AppTopic } });
  // Without a thread id, the closed general topic leads to the hint. With its id, the text is
  // about that topic being closed.
  expect(getForumComposerPlaceholder(translate, makeForum(true))).toBe('lng_forum_replies_only');
  expect(getForumComposerPlaceholder(translate, makeForum(false))).toBeUndefined();
  expect(getForumComposerPlaceholder(translate, makeForum(true), GENERAL_TOPIC_ID)).toBe('TopicClosedByAdmin');
});

test('a chat is muted by its own setting, or by that for its type', () => {
  const chat = makeChat({ id: '2' });
  // The settings haven't loaded yet.
  expect(getIsChatMuted(chat, {})).toBe(false);
  // The second argument holds the defaults by type of chat, and the third the exceptions by chat
  // id.
  expect(getIsChatMuted(chat, { hasPrivateChatsNotifications: false })).toBe(true);
  expect(getIsChatMuted(chat, { hasPrivateChatsNotifications: true })).toBe(false);
  expect(getIsChatMuted(chat, { hasPrivateChatsNotifications: true }, { 2: { isMuted: true } })).toBe(true);
  // An exception wins in both directions, here even over the chat's own `isMuted`.
  expect(getIsChatMuted({ ...chat, isMuted: true }, {}, { 2: { isMuted: false } })).toBe(false);
});

test('sender names are only shown in chats with several writers', () => {
  const user = makeUser({ id: '2', firstName: 'Ada' });
  expect(getSenderName(translate, '2', user)).toBeUndefined();
  expect(getSenderName(translate, '-5', user)).toBe('Ada');
  expect(getSenderName(translate, '-5', { ...user, isSelf: true })).toBe('FromYou');
  // A chat that writes in itself needs no name, but another chat writing there does.
  expect(getSenderName(translate, '-5', makeChat({ id: '-5' }))).toBeUndefined();
  expect(getSenderName(translate, '-5', makeChat({ id: '-6', title: 'News' }))).toBe('News');
});

test('a folder is described by its single type of chats, or by their number', () => {
  const folder = { id: 2, title: '', includedChatIds: [], excludedChatIds: [], groups: true };
  expect(getFolderDescriptionText(translate, folder, 3)).toBe('FilterGroups');
  // With two types no single label fits, so the number is used. Without a number, the first
  // matching type is named, and bots are tried before groups.
  expect(getFolderDescriptionText(translate, { ...folder, bots: true }, 3)).toBe('Chats(3)');
  expect(getFolderDescriptionText(translate, { ...folder, bots: true })).toBe('FilterBots');
});

test('chats are sorted by activity and users by online status, after those with priority', () => {
  // The dates 1 to 3 make -3 the latest chat. Only -1 is verified, and -9 is left out to see where
  // an unknown id ends up.
  const chats = indexById(
    [1, 2, 3].map((date) =>
      makeChat({ id: `-${date}`, lastMessage: makeMessage({ date }), isVerified: date === 1 || undefined }),
    ),
  );
  const chatIds = ['-9', '-1', '-2', '-3'];
  expect(sortChatIds(chatIds, chats)).toEqual(['-3', '-2', '-1', '-9']);
  // The priority ids come first in their given order, even the unknown -9. The flag then puts the
  // verified -1 before the later -3.
  expect(sortChatIds(chatIds, chats, true, ['-9', '-2'])).toEqual(['-9', '-2', '-1', '-3']);

  const statuses: Record<string, AppUserStatus> = {
    1: { type: 'userStatusLastWeek' },
    2: { type: 'userStatusRecently' },
    3: offline(3600),
    4: { type: 'userStatusOnline', expires: NOW + 60 },
  };
  const users = indexById(['1', '2', '3', '4', '5'].map((id) => makeUser({ id })));
  const userIds = ['5', '1', '2', '3', '4'];
  expect(sortUserIds(userIds, users, statuses)).toEqual(['4', '3', '2', '1', '5']);
  // Unlike with chats, users with priority are sorted by status among themselves: 1 was online
  // last week and precedes 5, which has no status.
  expect(sortUserIds(userIds, users, statuses, ['5', '1'])).toEqual(['1', '5', '4', '3', '2']);
});

test('a search finds Saved Messages by both of its names, and users by name or username', () => {
  const chats = indexById([makeChat({ id: '1', title: 'Ada Byron' }), makeChat({ id: '-2', title: 'Book club' })]);
  // The last argument is the current user's id, so chat 1 can be found as "Saved Messages" as well
  // as by its title.
  const find = (query?: string) => filterChatsByName(() => 'Saved Messages', ['1', '-2', '-3'], chats, query, '1');
  // Without a query, all ids return, even the unknown -3. With one, the beginnings of words match
  // in any order, so "club bo" finds "Book club".
  expect([find(), find('sav'), find('byr'), find('club bo')]).toEqual([['1', '-2', '-3'], ['1'], ['1'], ['-2']]);

  const users = indexById([makeUser({ id: '1', firstName: 'Ada', usernames: [{ username: 'engine' }] })]);
  // The id 2 has no user and is dropped.
  expect(filterUsersByName(['1', '2'], users, 'eng')).toEqual(['1']);
  expect(filterUsersByName(['1'], users, 'saved', '1', 'Saved Messages')).toEqual(['1']);
  expect(filterUsersByName(['1'], users, 'eve')).toEqual([]);
});

test('topics: pinned in their order, then the latest, then hidden ones', () => {
  const topics = [
    { id: 1, lastMessageId: 9, isHidden: true },
    { id: 2, lastMessageId: 5 },
    { id: 3, lastMessageId: 8 },
    { id: 4, lastMessageId: 1, isPinned: true },
    { id: 5, lastMessageId: 2, isPinned: true },
  ] as AppTopic[];
  const ids = (sorted: AppTopic[]) => sorted.map(({ id }) => id);
  // Topic 1 has the latest message, but is hidden and therefore last.
  expect(ids(sortTopics(topics, [5, 4]))).toEqual([5, 4, 3, 2, 1]);
  // With the flag, only `lastMessageId` counts, from 9 down to 1, so pinned and hidden topics get
  // no special place.
  expect(ids(sortTopics(topics, undefined, true))).toEqual([1, 3, 2, 5, 4]);
});
