/*
 * Checks `listMembers` against a table of cases that share one small global state. Each row
 * overrides part of the arguments and gives the exact order of ids expected, so filtering and
 * sorting are tested together.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { listMembers } from './listMembers';

const users = [
  makeUser({ id: '1', firstName: 'Bob' }),
  makeUser({ id: '2', firstName: 'Bobby' }),
  makeUser({ id: '3', firstName: 'Bob', type: 'userTypeBot', canBeInvitedToGroup: false }),
  makeUser({ id: '4', firstName: 'Ann' }),
];
/**
 * Only Ann has a chat with a message, which puts '4' first in every case without a search.
 */
const chats = [makeChat({ id: '4', lastMessage: makeMessage({ date: 5 }) })];
const global = makeGlobal({ users, chats });
const members = ['1', '2', '3', '4'].map((userId) => ({ userId }));
const admins = { 2: { userId: '2', isAdmin: true as const } };
/**
 * In a group, Ann fails the query, '2' is an administrator and '3' a bot, so '1' and the unknown
 * 'stranger' remain.
 */
const search = { query: 'bob', contactIds: ['1', '2', '4'], foundIds: [['2', '3'], ['stranger']] };

test.each([
  ['bots that cannot join groups are left out of the members of a group', { isChannel: false }, ['4', '1', '2']],
  ['channels list all subscribers', { isChannel: true }, ['4', '1', '2', '3']],
  ['people who are already administrators are left out', { isChannel: false, admins }, ['4', '1']],
  ['administrators are left out of search results, too', { isChannel: false, admins, search }, ['1', 'stranger']],
])('%s', (_what, wanted, ids) => {
  expect(listMembers(global, { members, ...wanted })).toEqual(ids);
});
