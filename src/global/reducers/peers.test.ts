/*
 * Checks how the reducers for chats, users, members and blocked users treat data that is already
 * stored. Each test builds a global state with the makers, passes it to a reducer and compares the
 * returned state with the input. Identity matters as much as values: the table in the middle
 * expects the very same global back when an update brings nothing new. The other tests each follow
 * one rule about lists, contacts, names or counters.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeUser } from '../../../test/makers';
import type { AppUser } from '../../shared/types';
import {
  addBlockedUser,
  addChatListIds,
  addChatMemberEntries,
  addChats,
  addUserStatuses,
  addUsers,
  moveChatToList,
  reloadChatFullInfo,
  removeBlockedUser,
  removeChatFromChatLists,
  updateChatEntry,
  updateChatFullInfoEntry,
  updateChats,
  updateUserEntry,
} from '.';

const CHAT_ID = '-1001234567890';

test('changing a chat only copies the records that contain it', () => {
  const global = makeGlobal({ chats: [makeChat({ id: CHAT_ID }), makeChat({ id: '-5' })], users: [makeUser()] });
  const changed = updateChatEntry(global, CHAT_ID, { title: 'B' });

  // The new title must only show in the returned state. The second check fails if the reducer
  // writes into its input.
  expect(changed.chats.byId[CHAT_ID].title).toBe('B');
  expect(global.chats.byId[CHAT_ID].title).not.toBe('B');
  // The other chat, the lists and the users must be the same objects as before, so a deep copy
  // with equal contents would fail here.
  expect(changed.chats.byId['-5']).toBe(global.chats.byId['-5']);
  expect(changed.chats.listIds).toBe(global.chats.listIds);
  expect(changed.users).toBe(global.users);
});

test("a chat record doesn't replace the count of unread reactions by an older one", () => {
  const global = makeGlobal({ chats: [makeChat({ id: CHAT_ID, title: 'A', unreadReactionsCount: 3 })] });

  // Both fields come in one update: the title is taken, but the count of 0 is dropped and the
  // stored 3 stays.
  const changed = updateChatEntry(global, CHAT_ID, { title: 'B', unreadReactionsCount: 0 });
  expect(changed.chats.byId[CHAT_ID]).toMatchObject({ title: 'B', unreadReactionsCount: 3 });

  // The last argument lets the count of the update through, so the 3 that survived above becomes 0
  // here.
  const counted = updateChatEntry(global, CHAT_ID, { unreadReactionsCount: 0 }, undefined, true);
  expect(counted.chats.byId[CHAT_ID].unreadReactionsCount).toBe(0);
});

/**
 * The cases below spread or clone these two records, to offer a reducer new objects with known
 * contents.
 */
const storedChat = makeChat({ id: CHAT_ID, accessHash: 'a', usernames: [{ username: 'x', isActive: true }] });
const storedUser = makeUser({ id: '7', accessHash: 'a', isContact: true, color: { color: 3 } });

// Each case returns the result of one reducer for the state built in the test body. Some offer
// equal data, some offer poorer data such as a min record, and others name an id that isn't
// stored. The cloned records share no reference with the stored ones, so these cases only pass if
// contents are compared.
test.each<[string, (global: ReturnType<typeof makeGlobal>) => unknown]>([
  ['a min chat over a full one', (global) => updateChats(global, { [CHAT_ID]: { isMin: true, title: 'Min' } })],
  ['a full chat that is known', (global) => addChats(global, { [CHAT_ID]: { ...storedChat, title: 'Other' } })],
  ['a chat without a type', (global) => updateChatEntry(global, '-9', { id: '-9' })],
  ['a chat without changes', (global) => updateChatEntry(global, CHAT_ID, structuredClone(storedChat))],
  ['an equal title', (global) => updateChatEntry(global, CHAT_ID, { title: storedChat.title })],
  ['equal full info', (global) => updateChatFullInfoEntry(global, CHAT_ID, { members: [{ userId: '7' }] })],
  ['known members', (global) => addChatMemberEntries(global, storedChat, [{ userId: '7', isAdmin: true }])],
  ['listed chats', (global) => addChatListIds(global, 'active', [CHAT_ID])],
  ['a chat that no list holds', (global) => removeChatFromChatLists(global, '-9')],
  ['a chat in its list', (global) => moveChatToList(global, CHAT_ID, 0)],
  ['a min user over a full one', (global) => updateUserEntry(global, '7', { isMin: true, firstName: 'Min' })],
  ['a user without changes', (global) => updateUserEntry(global, '7', structuredClone(storedUser))],
  ['a full user that is known', (global) => addUsers(global, { 7: { ...storedUser, firstName: 'Other' } })],
  ['a status that is known', (global) => addUserStatuses(global, { 7: { type: 'userStatusEmpty' } })],
  ["unblocking a user who isn't blocked", (global) => removeBlockedUser(global, '7')],
])('%s changes nothing', (_, reduce) => {
  const base = makeGlobal({ users: [storedUser], chats: [storedChat] });
  // The cases need data to collide with: the chat is already in the active list, user 7 is already
  // its member, and the same user already has a status.
  const global = {
    ...base,
    chats: {
      ...base.chats,
      listIds: { active: [CHAT_ID] },
      fullInfoById: { [CHAT_ID]: { members: [{ userId: '7' }] } },
    },
    users: { ...base.users, statusesById: { 7: { type: 'userStatusOnline' as const, expires: 1 } } },
  };
  expect(reduce(global)).toBe(global);
});

// Both rows store member 7 and then reload full info that has no members field. The value of
// canViewMembers alone decides whether the old members survive.
test.each([
  ['stay if the user has left the chat before they were loaded', true, [{ userId: '7' }]],
  ['are removed if they are hidden', false, undefined],
])('the members of a chat %s', (_what, canViewMembers, members) => {
  const base = makeGlobal({ chats: [storedChat] });
  const fullInfoById = { [CHAT_ID]: { members: [{ userId: '7' }] } };
  const global = { ...base, chats: { ...base.chats, fullInfoById } };
  const reloaded = reloadChatFullInfo(global, CHAT_ID, { canViewMembers, about: 'Seeds' });
  expect(reloaded.chats.fullInfoById[CHAT_ID]).toEqual({ canViewMembers, about: 'Seeds', members });
});

test('archiving moves a chat only between lists that are loaded', () => {
  const base = makeGlobal({ chats: [makeChat({ id: CHAT_ID })] });
  // Only the active list exists here, so the archived one counts as not loaded.
  const global = { ...base, chats: { ...base.chats, listIds: { active: ['-5', CHAT_ID] } } };

  const archived = moveChatToList(global, CHAT_ID, 1);
  // The chat leaves the active list, and no archived list is started for it. Its folderId still
  // records the move.
  expect(archived.chats.listIds).toEqual({ active: ['-5'] });
  expect(archived.chats.byId[CHAT_ID].folderId).toBe(1);
});

test('new contacts come first, in the order given, and only once the contacts are loaded', () => {
  // JavaScript enumerates such integer keys in ascending order, so the users arrive as 2, 3, 4.
  const contacts: Record<string, AppUser> = {
    2: makeUser({ id: '2', isContact: true }),
    3: makeUser({ id: '3', isContact: true }),
    4: makeUser({ id: '4' }),
  };
  expect(addUsers(makeGlobal(), contacts).contactList).toBeUndefined();
  // User 3 is already listed and keeps its place after 9, user 4 isn't a contact, so only 2 is put
  // in front.
  expect(addUsers(makeGlobal({ contactList: { userIds: ['9', '3'] } }), contacts).contactList?.userIds).toEqual([
    '2',
    '9',
    '3',
  ]);
});

test('a private chat has the name of its user', () => {
  // The chat and the user share the id '7', which ties the title to the name.
  const global = makeGlobal({ users: [storedUser], chats: [makeChat({ id: '7', title: 'Ann' })] });
  const renamed = updateUserEntry(global, '7', { firstName: 'Anna', lastName: 'Reed' });
  expect(renamed.chats.byId['7'].title).toBe('Anna Reed');
});

test('a blocked user is counted once, even if reported twice', () => {
  // The total of 5 is larger than the one listed id, so it has to be counted up and down and can't
  // be taken from the length of the list.
  const base = makeGlobal({ users: [makeUser({ id: '7' })], blocked: { ids: ['8'], totalCount: 5 } });
  // The empty full info gives the reducers an entry in which to set isBlocked.
  const global = { ...base, users: { ...base.users, fullInfoById: { 7: {} } } };

  // The first call makes the total 5 + 1 = 6, and the second must not make it 7. Unblocking twice
  // below must likewise stop at 5.
  const blocked = addBlockedUser(addBlockedUser(global, '7'), '7');
  expect(blocked.blocked).toEqual({ ids: ['7', '8'], totalCount: 6 });
  expect(blocked.users.fullInfoById['7'].isBlocked).toBe(true);

  const unblocked = removeBlockedUser(removeBlockedUser(blocked, '7'), '7');
  expect(unblocked.blocked).toEqual({ ids: ['8'], totalCount: 5 });
  expect(unblocked.users.fullInfoById['7'].isBlocked).toBe(false);
});
