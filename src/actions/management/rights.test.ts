/*
 * Runs the actions for members' and admins' rights against faked server answers and reads the
 * outcome from the global state. Before each test, `beforeEach` stores one supergroup with a
 * member, a removed person and an admin. A test then sets its answers with `answerCalls`, starts
 * an action and polls the management progress or the lists until they settle. The answers have to
 * be in place before the action starts, since it sends its request without waiting for the test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectChat, selectChatFullInfo, selectTabRecord } from '../../global/selectors';
import { ManagementProgress } from '../../shared/enums';
import type { AppChatBannedRights, AppChatFullInfo } from '../../shared/types';
import '../chats';
import './rights';

// Vitest moves this call above the imports, so the actions already get the fake `callApi` when
// their modules load.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHAT_ID = '-1001';
const actions = getActions();
const [kofi, otto] = [{ userId: '2' }, { userId: '3' }];
const fullInfo: AppChatFullInfo = {
  members: [kofi],
  kickedMembers: [otto],
  adminMembersById: { 4: { userId: '4', isAdmin: true, adminRights: { banUsers: true } } },
};
const readInfo = () => selectChatFullInfo(getGlobal(), CHAT_ID)!;
const readProgress = () => selectTabRecord(getGlobal()).management.progress;

/**
 * Returns a function, because `answerCalls` takes a handler for each method rather than a finished
 * answer.
 */
const answerFullChat = (info: AppChatFullInfo) => () => ({
  fullInfo: info,
  users: [],
  groupCall: undefined,
  userStatusesById: {},
  membersCount: 3,
  isForumAsMessages: undefined,
});

beforeEach(() => {
  answerCalls();
  const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: -1, type: 'thread' }] });
  const chats = [makeChat({ id: CHAT_ID, type: 'chatTypeSuperGroup' })];
  const users = ['2', '3', '4', '5'].map((id) => makeUser({ id }));
  const global = makeGlobal({ users, chats, byTabId: { [tab.id]: tab } });
  // The full info is added by hand; without it, the actions would have no member lists to change.
  setGlobal({ ...global, chats: { ...global.chats, fullInfoById: { [CHAT_ID]: fullInfo } } });
});

test.each<[string, string, AppChatBannedRights, Partial<AppChatFullInfo>]>([
  [
    'a restricted member stays, with the new rights',
    '2',
    { sendMedia: true },
    {
      members: [{ ...kofi, bannedRights: { sendMedia: true } }],
    },
  ],
  ['a member without restrictions is removed from the restricted ones', '2', { untilDate: 5 }, { members: [kofi] }],
  ['a person who can join again is removed from the removed users', '3', {}, { kickedMembers: [] }],
  [
    'a banned person is listed among the removed users',
    '2',
    { viewMessages: true },
    {
      members: [],
      kickedMembers: [otto, kofi],
    },
  ],
])('%s', async (_title, userId, bannedRights, changes) => {
  const answer = answerFullChat({ ...fullInfo, members: [], kickedMembers: [otto, kofi] });
  // Except for a ban, the reload here never ends. Those cases can only reach `Complete` if the
  // action doesn't wait for it, so their expected lists come from the local change alone.
  answerCalls({
    updateChatMemberBannedRights: () => true,
    // Only a ban has to wait for the new lists.
    fetchFullChat: () => (bannedRights.viewMessages ? answer() : new Promise(() => {})),
  });
  actions.updateChatMemberBannedRights({ chatId: CHAT_ID, userId, bannedRights });
  // Read right after the call, without waiting: the progress is set before the request is
  // answered.
  expect(readProgress()).toBe(ManagementProgress.InProgress);
  await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Complete));
  // Lists that a case doesn't name must equal the initial ones. With only `untilDate: 5`, the
  // member stays as plain `kofi`, without `bannedRights`, because a date alone restricts nothing.
  expect(readInfo()).toEqual({ ...fullInfo, ...changes });
});

test('an administrator is appointed with a title, and dismissed', async () => {
  const title = { adminRights: { pinMessages: true }, customTitle: 'Chair' };
  const chair = { 5: { userId: '5', promotedByUserId: '1', ...title } };
  const adminMembersById = { ...fullInfo.adminMembersById, ...chair };
  answerCalls({ updateChatAdmin: () => true, fetchFullChat: answerFullChat({ ...fullInfo, adminMembersById }) });
  actions.updateChatAdmin({ chatId: CHAT_ID, userId: '5', ...title });
  await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Complete));
  expect(readInfo().adminMembersById).toEqual(adminMembersById);

  answerCalls({
    updateChatAdmin: () => true,
    fetchFullChat: answerFullChat({ ...fullInfo, adminMembersById: chair }),
  });
  // Empty rights dismiss admin 4, so only the key of admin 5 remains.
  actions.updateChatAdmin({ chatId: CHAT_ID, userId: '4', adminRights: {} });
  await vi.waitFor(() => expect(Object.keys(readInfo().adminMembersById!)).toEqual(['5']));
});

test('a rejected change is not shown', async () => {
  // No answers have been set since `beforeEach`, so the request fails and the action ends before
  // it reloads the lists.
  actions.updateChatMemberBannedRights({ chatId: CHAT_ID, userId: '2', bannedRights: { viewMessages: true } });
  await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Error));
  actions.updateChatAdmin({ chatId: CHAT_ID, userId: '5', adminRights: { banUsers: true } });
  actions.updateChatDefaultBannedRights({ chatId: CHAT_ID, bannedRights: { sendMedia: true } });
  // Both actions write to the same progress, so an error alone wouldn't show that this request was
  // sent.
  await vi.waitFor(() => expect(getCalls('updateChatDefaultBannedRights')).toHaveLength(1));
  await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Error));
  expect(readInfo()).toEqual(fullInfo);
  expect(selectChat(getGlobal(), CHAT_ID)?.defaultBannedRights).toBeUndefined();
});
