/*
 * Tests the actions on chats through the real handlers and state, with `callApi` replaced by a
 * fake. Importing the two action folders registers the handlers. `answerCalls` sets what the fake
 * answers, and the tests then look at the recorded calls or at the state.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callApi } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { getIsChatMuted } from '../../global/helpers';
import { selectNotifyExceptions, selectTabRecord } from '../../global/selectors';
import '.';
import '../messages';

// Vitest moves this call above the imports, so the handlers are already loaded with the fake.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const friend = makeChat({ id: '5' });
/**
 * The negative id makes this a group for `deleteChat`, while '5' counts as a user. The unread
 * count decides which request `toggleChatUnread` sends.
 */
const group = makeChat({ id: '-6', type: 'chatTypeBasicGroup', unreadCount: 2 });

beforeEach(() => {
  answerCalls();
  const global = makeGlobal({ chats: [friend, group] });
  // The group is open in the tab, so that leaving it has something to close.
  const tab = makeTab({ messageLists: [{ chatId: group.id, threadId: -1, type: 'thread' }] });
  setGlobal({
    ...global,
    chats: { ...global.chats, listIds: { active: ['5', '-6'] } },
    byTabId: { [tab.id]: tab },
  });
});

test.each<[string, () => void, string, object]>([
  [
    'reading a chat',
    () => actions.toggleChatUnread({ id: '-6' }),
    'markMessageListRead',
    { chat: group, threadId: -1, isAskedFor: true },
  ],
  [
    'marking a read chat',
    () => actions.toggleChatUnread({ id: '5' }),
    'toggleDialogUnread',
    { chat: friend, hasUnreadMark: true },
  ],
  ['deleting a group', () => actions.deleteChat({ chatId: '-6' }), 'deleteChat', { chatId: '-6' }],
  [
    // For `deleteChat`, the server would take the user's id for that of a group.
    'deleting a private chat',
    () => actions.deleteChat({ chatId: '5' }),
    'deleteHistory',
    { chat: friend, shouldDeleteForAll: false, askedAt: expect.any(Number) },
  ],
])('%s sends a single request', (_what, act, method, payload) => {
  // The calls are compared before promise callbacks can run, so a request that follows a failed
  // answer, like the one in `leaveChat`, isn't part of the list.
  act();
  expect(callApi.mock.calls.filter(([name]) => name !== 'abortChatRequests')).toEqual([[method, payload]]);
});

test('a refused mute is taken back', async () => {
  // An undefined answer stands for a refusal by the server.
  answerCalls({ updateChatMutedState: () => undefined });
  actions.updateChatMutedState({ chatId: '5', isMuted: true });
  // Reads the state anew on each call. `friend` itself never changes, so the result comes from the
  // notification exceptions.
  const isMuted = () => getIsChatMuted(friend, {}, selectNotifyExceptions(getGlobal()));
  // Checked without waiting, which proves that the mute shows before the answer arrives.
  expect(isMuted()).toBe(true);
  await vi.waitFor(() => expect(isMuted()).toBe(false));
});

test('leaving a group closes it at once and removes it from the list', () => {
  actions.deleteChat({ chatId: group.id });
  expect(selectTabRecord(getGlobal()).messageLists).toEqual([]);
  expect(getGlobal().chats.listIds.active).toEqual(['5']);
});

test('a group returns to the list if leaving it fails', async () => {
  actions.deleteChat({ chatId: group.id });
  // `leaveChat` asks for the chat again only after a failed request, so this call as the last one
  // shows that the failure was noticed.
  await vi.waitFor(() => expect(callApi.mock.lastCall).toEqual(['requestChatUpdate', { chat: expect.any(Object) }]));
});
