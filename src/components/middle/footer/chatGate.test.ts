/*
 * Checks which step selectChatGate asks of the user before they can write, first for groups and
 * then for private chats. Each row changes a few fields of an otherwise plain state and names the
 * expected gate, where undefined means that no step is offered.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeUser } from '../../../../test/makers';
import { updateThreadInfo } from '../../../global/reducers';
import type { MessageListEntry } from '../../../global/types';
import type { AppChat, AppUserFullInfo } from '../../../shared/types';
import { selectChatGate } from './chatGate';

const GROUP_ID = '-1001';

test.each<[string, Partial<AppChat>, Partial<MessageListEntry>, string | undefined]>([
  ['a member', {}, {}, undefined],
  ['a guest', { isNotJoined: true }, {}, 'join'],
  ['a guest whom an admin must let in', { isNotJoined: true, isJoinRequest: true }, {}, 'askToJoin'],
  ['a guest in open comments', { isNotJoined: true, isJoinRequest: true }, { threadId: 5 }, undefined],
  ['a guest among the replies to a message', { isNotJoined: true }, { threadId: 6 }, 'join'],
  ['a guest in the comments of a closed group', { isNotJoined: true, isJoinToSend: true }, { threadId: 5 }, 'join'],
  ['a guest in a topic', { isNotJoined: true, isForum: true }, { threadId: 5 }, 'join'],
  ['a guest among pinned messages', { isNotJoined: true }, { type: 'pinned' }, undefined],
  ['somebody who was removed', { isNotJoined: true, isRestricted: true }, {}, undefined],
  ['somebody who has left a small group', { isNotJoined: true, type: 'chatTypeBasicGroup' }, {}, undefined],
])('what %s has to do before writing', (_, chat, list, gate) => {
  // Makes thread 5 the comments on a post of a channel. Thread 6 gets no such entry, so it counts
  // as ordinary replies and a guest there still has to join.
  const global = updateThreadInfo(makeGlobal({ chats: [makeChat({ id: GROUP_ID, ...chat })] }), GROUP_ID, 5, {
    isCommentsInfo: false,
    chatId: GROUP_ID,
    threadId: 5,
    fromChannelId: '-1002',
  });
  // The fields of a row come last and replace the defaults, for example the thread id -1 by 5.
  expect(selectChatGate(global, { chatId: GROUP_ID, threadId: -1, type: 'thread', ...list })).toBe(gate);
});

// The ids decide whether the chat is empty: a bot with [] has to be started, one with [1] does
// not. The blocked bot has an empty chat too, which shows that being blocked is checked first.
test.each([
  ['a friend', false, false, [], undefined],
  ['somebody blocked', false, true, [1], 'unblock'],
  ['a bot', true, false, [1], undefined],
  ['a new bot', true, false, [], 'startBot'],
  ['a blocked bot', true, true, [], 'restartBot'],
])('what the user has to do before writing to %s', (_, isBot, isBlocked, listedIds, gate) => {
  const { users, ...global } = makeGlobal({
    users: [makeUser({ id: '2', type: isBot ? 'userTypeBot' : 'userTypeRegular' })],
    chats: [makeChat({ id: '2' })],
    messages: makeHistory('2', [makeMessage()], { [-1]: { listedIds } }),
  });
  // The full info is where the block is recorded. It is added next to the other fields of users,
  // which therefore must be spread and not replaced.
  const fullInfoById = { 2: { isBlocked } as AppUserFullInfo };
  const list = { chatId: '2', threadId: -1, type: 'thread' } as const;
  expect(selectChatGate({ ...global, users: { ...users, fullInfoById } }, list)).toBe(gate);
});
