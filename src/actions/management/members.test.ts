/*
 * Tests how the member list of a group is loaded, shortened and extended, with the same replaced
 * `callApi` as the other management tests. `openGroup` puts a group with chosen details into the
 * state, and `answerFullChat` prepares the answer to a reload. User ids are plain numbers as
 * strings, so a long list can be made and checked as a range.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { takeOutsideQuestion } from '../../app/page/outsideQuestions';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectChatFullInfo, selectTabRecord } from '../../global/selectors';
import { MEMBERS_LOAD_SLICE } from '../../shared/constants';
import { NewChatMembersProgress } from '../../shared/enums';
import type { AppChatFullInfo, AppChatMember } from '../../shared/types';
import '../chats';
import '../ui/rightColumn';
import './members';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHAT_ID = '-1001';
const actions = getActions();

/**
 * `from` is included and `to` is not: (0, 300) gives the ids '0' to '299'.
 */
const makeMembers = (from: number, to: number): AppChatMember[] =>
  Array.from({ length: to - from }, (_, i) => ({ userId: String(from + i) }));
const readInfo = () => selectChatFullInfo(getGlobal(), CHAT_ID)!;
const readMemberIds = () => readInfo().members!.map(({ userId }) => Number(userId));

/**
 * Only user '250' is put into the state, so any other id stands for a person whose details aren't
 * loaded.
 */
function openGroup(membersCount: number, fullInfo: AppChatFullInfo) {
  const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: -1, type: 'thread' }] });
  const chats = [makeChat({ id: CHAT_ID, type: 'chatTypeSuperGroup', membersCount })];
  const global = makeGlobal({ users: [makeUser({ id: '250' })], chats, byTabId: { [tab.id]: tab } });
  setGlobal({ ...global, chats: { ...global.chats, fullInfoById: { [CHAT_ID]: fullInfo } } });
}

/**
 * The count of 299 is what remains of 300 members after one is removed.
 */
const answerFullChat = (members: AppChatMember[]) => () => ({
  fullInfo: { members },
  users: [],
  groupCall: undefined,
  userStatusesById: {},
  membersCount: 299,
  isForumAsMessages: undefined,
});

beforeEach(() => answerCalls());

test('the members of a large group load page by page, and its admins are kept', async () => {
  // The pages below end at '298', so the owner '299' never comes with them and can only remain
  // from the earlier state.
  const boss: AppChatMember = { userId: '299', isOwner: true };
  openGroup(300, { members: makeMembers(0, MEMBERS_LOAD_SLICE), adminMembersById: { 299: boss, 7: { userId: '7' } } });
  answerCalls({
    // Answers with all members from the offset on, so a wrong offset would leave a gap or repeat
    // entries and change the length.
    fetchMembers: (_id, _hash, _type, offset = 0) => ({
      members: makeMembers(offset, 299),
      users: [],
      userStatusesById: {},
    }),
  });

  actions.loadMoreMembers();
  await vi.waitFor(() => expect(readMemberIds()).toHaveLength(299));
  expect(readInfo().adminMembersById).toMatchObject({ 299: boss });
});

test('removing a member far down the list changes no other entry', async () => {
  openGroup(300, { members: makeMembers(0, 300) });
  answerCalls({
    deleteChatMember: () => true,
    fetchFullChat: answerFullChat(makeMembers(0, MEMBERS_LOAD_SLICE)),
  });
  actions.deleteChatMember({ chatId: CHAT_ID, userId: '250' });
  // Waiting for the reload first makes sure that the check of the list also covers its effect.
  await vi.waitFor(() => expect(getCalls('fetchFullChat')).toHaveLength(1));
  await vi.waitFor(() => expect(readMemberIds()).toHaveLength(299));
  expect(readMemberIds()).not.toContain(250);
});

const { Closed, InProgress, Loading } = NewChatMembersProgress;

// A list of ids means that the server has handled the request but couldn't add these people.
// Undefined means that it rejected the request as a whole, so the selection stays open for another
// try.
test.each([
  ["people who can't be added are offered a link", ['250'], { chatId: CHAT_ID, restrictedUserIds: ['250'] }, Closed],
  ['people stay selected if the server rejects them', undefined, undefined, InProgress],
])('%s', async (_, refusedIds, inviteViaLinkModal, newChatMembersProgress) => {
  openGroup(2, {});
  answerCalls({ addChatMembers: () => refusedIds, fetchFullChat: answerFullChat([]) });
  // 'stranger' has no entry in the state, unlike '250'.
  actions.addChatMembers({ chatId: CHAT_ID, memberIds: ['250', 'stranger'] });
  // Checked without waiting: the progress has to change before the action returns.
  expect(selectTabRecord(getGlobal()).newChatMembersProgress).toBe(Loading);

  await vi.waitFor(() => expect(selectTabRecord(getGlobal())).toMatchObject({ newChatMembersProgress }));
  expect(selectTabRecord(getGlobal()).inviteViaLinkModal).toEqual(inviteViaLinkModal);
  // Enter may be meant for a message to the chat.
  expect(takeOutsideQuestion()).toBe(Boolean(inviteViaLinkModal));
});
