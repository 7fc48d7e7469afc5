import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateChats } from '../../global/reducers';
import { selectChat, selectChatFullInfo, selectTabRecord } from '../../global/selectors';
import { ManagementProgress } from '../../shared/enums';
import type { AppInviteLink } from '../../shared/types';
import '../chats';
import '../ui/limitModal';
import '../ui/rightColumn';
import './joinRequests';
import './room';

// Vitest moves this call above the imports, so the action modules get the replacement although
// they are imported further up.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
/**
 * The type matters: a basic group has to be converted before it can get a username. Tests that
 * don't want this put another chat under the same id.
 */
const group = makeChat({ id: '-6', type: 'chatTypeBasicGroup' });
const makeLink = (link: string, fields: Partial<AppInviteLink> = {}) => ({ link, date: 1, adminId: '1', ...fields });

/**
 * Reads the state anew at each call, so it can be polled. The record is undefined until an action
 * writes to it.
 */
const readManagement = (chatId = '-6') => selectTabRecord(getGlobal()).management.byChatId[chatId];

beforeEach(() => {
  // Without arguments, this clears the answers of the test before.
  answerCalls();
  // The username actions are called without a chat id, so they depend on the chat that is open in
  // this tab.
  const tab = makeTab({ messageLists: [{ chatId: '-6', threadId: -1, type: 'thread' }] });
  const users = [makeUser({ id: '1' }), makeUser({ id: '2' })];
  setGlobal(makeGlobal({ currentUserId: '1', users, chats: [group], byTabId: { [tab.id]: tab } }));
});

// Each row has a title, the answer of the server, the expected management fields and the limit
// whose modal should open. An answer without `result` means that the name is reserved for others,
// while no answer at all leaves the availability unknown.
test.each([
  ['a free name', { result: true }, { isUsernameAvailable: true }, undefined],
  ['a taken name', { result: false }, { isUsernameAvailable: false }, undefined],
  ['a wrong name', { result: false, error: 'USERNAME_INVALID' }, { error: 'USERNAME_INVALID' }, undefined],
  ['a name that only others may take', {}, { isUsernameAvailable: false }, 'channelsPublic'],
  ['a name that could not be checked', undefined, { isUsernameAvailable: undefined }, undefined],
])('shows the right result for %s', async (_, answer, management, limit) => {
  // The cast is needed because some rows have no `result` or no answer.
  answerCalls({ checkChatUsername: () => answer as { result: boolean } });
  actions.checkPublicLink({ username: 'garden' });
  await vi.waitFor(() => expect(readManagement()).toMatchObject({ checkedUsername: 'garden', ...management }));
  // Rows without a limit expect undefined here, which also proves that no modal was opened.
  expect(selectTabRecord(getGlobal()).limitReachedModal?.limit).toBe(limit);
});

test('a name that the server refuses is checked again, so that it can be sent again if it is free', async () => {
  // Replaces the basic group, so that no conversion comes before the request for the username.
  setGlobal(updateChats(getGlobal(), { '-6': makeChat({ id: '-6' }) }));
  // Only the check gets an answer. The request to set the name gets none, which counts as a
  // refusal.
  answerCalls({ checkChatUsername: () => ({ result: true }) });
  actions.updatePublicLink({ username: 'garden' });
  await vi.waitFor(() =>
    expect(readManagement()).toMatchObject({ checkedUsername: 'garden', isUsernameAvailable: true }),
  );
  // The successful check afterwards must not hide that saving has failed.
  expect(selectTabRecord(getGlobal()).management.progress).toBe(ManagementProgress.Error);
});

test("a basic group is converted before it gets a username, and a removed username doesn't return", async () => {
  // The editable name is removed by setting an empty username. The other one can't be edited, only
  // deactivated, so the test needs both kinds.
  const usernames = [
    { username: 'garden', isActive: true as const, isEditable: true as const },
    { username: 'bought', isActive: true as const },
  ];
  const chat = makeChat({ id: '-1007', usernames });
  // The converted chat has to be in the state under its own id before the conversion returns it.
  setGlobal(updateChats(getGlobal(), { [chat.id]: chat }));
  answerCalls({ migrateChat: () => chat, setChatUsername: () => true, deactivateAllUsernames: () => true });
  // Opens the management of the old group, so that the test can check below that it is still open
  // under the new id.
  actions.toggleManagement({ force: true });
  actions.updatePublicLink({ username: '', shouldDisableUsernames: true });

  // The checks that follow read the final state, so they have to wait until the whole save is
  // complete.
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).management.progress).toBe(ManagementProgress.Complete));
  expect(readManagement('-1007')).toMatchObject({ isActive: true });
  // The request must carry the converted chat, not the basic group.
  expect(getCalls('setChatUsername')).toEqual([[{ chat, username: '' }]]);
  expect(getCalls('deactivateAllUsernames')).toHaveLength(1);
  // The editable name is gone and the purchased one is no longer active. `toEqual` ignores
  // undefined fields, so `isActive` may be missing or undefined here.
  expect(selectChat(getGlobal(), chat.id)?.usernames).toEqual([{ username: 'bought' }]);
});

test('a chat with only purchased usernames can become private', async () => {
  const chat = makeChat({ id: '-6', usernames: [{ username: 'bought', isActive: true }] });
  setGlobal(updateChats(getGlobal(), { '-6': chat }));
  answerCalls({ deactivateAllUsernames: () => true });
  actions.updatePublicLink({ username: '', shouldDisableUsernames: true });
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).management.progress).toBe(ManagementProgress.Complete));
  // There is no editable name to remove, so deactivating is the only request needed.
  expect(getCalls('setChatUsername')).toEqual([]);
});

test('invite links move between the lists as they are changed, revoked and deleted', async () => {
  const [first, second] = [makeLink('a'), makeLink('b')];
  // The order matters for the next step, which edits the first link and expects it at the end.
  answerCalls({ fetchExportedChatInvites: () => ({ invites: [first, second], users: [] }) });
  actions.loadExportedChatInvites({ chatId: '-6' });
  await vi.waitFor(() => expect(readManagement()?.invites).toEqual([first, second]));

  const renamed = makeLink('a', { title: 'Friends' });
  answerCalls({ editExportedChatInvite: () => ({ oldInvite: renamed, newInvite: renamed, users: [] }) });
  actions.editExportedChatInvite({ chatId: '-6', link: 'a', title: 'Friends' });
  // The edited link is taken out and appended, so [a, b] becomes [b, a] with the new title.
  await vi.waitFor(() => expect(readManagement()?.invites).toEqual([second, renamed]));

  const revoked = makeLink('b', { isRevoked: true });
  // For an ordinary link, the server returns the same revoked link as old and new, so it must be
  // listed once and only as revoked.
  answerCalls({ editExportedChatInvite: () => ({ oldInvite: revoked, newInvite: revoked, users: [] }) });
  actions.editExportedChatInvite({ chatId: '-6', link: 'b', isRevoked: true });
  await vi.waitFor(() => expect(readManagement()).toMatchObject({ invites: [renamed], revokedInvites: [revoked] }));

  answerCalls({ deleteExportedChatInvite: () => true });
  actions.deleteExportedChatInvite({ chatId: '-6', link: 'b' });
  await vi.waitFor(() => expect(readManagement()).toMatchObject({ invites: [renamed], revokedInvites: [] }));
});

// Nothing is loaded beforehand, so this also covers lists that are still missing from the state.
test('a revoked main link is replaced by a new one', async () => {
  const oldInvite = makeLink('a', { isPermanent: true, isRevoked: true });
  const newInvite = makeLink('b', { isPermanent: true });
  answerCalls({ editExportedChatInvite: () => ({ oldInvite, newInvite, users: [] }) });
  actions.editExportedChatInvite({ chatId: '-6', link: 'a', isRevoked: true });
  await vi.waitFor(() => expect(readManagement()).toMatchObject({ invites: [newInvite], revokedInvites: [oldInvite] }));
  // No waiting is needed, since the lists and the main link are written in the same step.
  expect(selectChatFullInfo(getGlobal(), '-6')?.inviteLink).toBe('b');
});

test('people who have joined by a link are only shown for this link', async () => {
  const importers = [{ userId: '2', date: 1 }];
  answerCalls({ fetchChatInviteImporters: () => ({ importers, users: {} }) });
  // The details have to be open first, or the loaded people would be dropped.
  actions.setOpenedInviteInfo({ chatId: '-6', invite: makeLink('a') });
  actions.loadChatInviteImporters({ chatId: '-6', link: 'a' });
  await vi.waitFor(() => expect(readManagement()?.inviteInfo?.importers).toEqual(importers));

  // The page repeats '2', so the expected list holds it once, followed by '3'.
  const nextPage = [...importers, { userId: '3', date: 0 }];
  answerCalls({ fetchChatInviteImporters: () => ({ importers: nextPage, users: {} }) });
  actions.loadChatInviteImporters({ chatId: '-6', link: 'a', offsetDate: 1, offsetUserId: '2' });
  await vi.waitFor(() => expect(readManagement()?.inviteInfo?.importers).toEqual(nextPage));

  actions.loadChatInviteRequesters({ chatId: '-6', link: 'a' });
  // The details switch to another link while the request for 'a' is still under way.
  actions.setOpenedInviteInfo({ chatId: '-6', invite: makeLink('b') });
  // Two calls are expected, not three, because `answerCalls` above started the count anew: the
  // second page and the requesters.
  await vi.waitFor(() => expect(getCalls('fetchChatInviteImporters')).toHaveLength(2));
  // Gives the late answer a chance to be handled. Checked too early, the test could pass just
  // because nothing had arrived yet.
  await Promise.resolve();
  expect(readManagement()?.inviteInfo).toEqual({ invite: makeLink('b') });
});

test('join requests are loaded after an update, and removed when they are answered', async () => {
  const importers = [
    { userId: '1', date: 1 },
    { userId: '2', date: 2 },
  ];
  answerCalls({
    fetchChatInviteImporters: () => ({ importers, users: {} }),
    hideChatJoinRequest: () => true,
    hideAllChatJoinRequests: () => true,
  });
  // The update brings a count and ids but no list, so the requests seen below must have been
  // fetched in response to it.
  actions.apiUpdate({
    '@type': 'updatePendingJoinRequests',
    chatId: '-6',
    requestsPending: 2,
    recentRequesterIds: ['1', '2'],
  });
  const readRequests = () => selectChat(getGlobal(), '-6')?.joinRequests;
  await vi.waitFor(() => expect(readRequests()).toEqual(importers));

  actions.hideChatJoinRequest({ chatId: '-6', userId: '1', isApproved: true });
  await vi.waitFor(() => expect(readRequests()).toEqual([importers[1]]));

  actions.hideAllChatJoinRequests({ chatId: '-6', isApproved: false });
  await vi.waitFor(() => expect(readRequests()).toEqual([]));
  // The update had set the count to 2, so this shows that the full info is reset along with the
  // list.
  expect(selectChatFullInfo(getGlobal(), '-6')).toMatchObject({ requestsPending: 0, recentRequesterIds: [] });
});
