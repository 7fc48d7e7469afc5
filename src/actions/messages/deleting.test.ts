import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import { selectChatMessage, selectCurrentMessageList, selectEditingId, selectPinnedIds } from '../../global/selectors';
import type { AppChatFolder } from '../../shared/types';
import '.';
import '../chats';
import './focus';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const MAIN = -1;
const chatId = '-1001';
const actions = getActions();
addActionHandler('updatePageTitle', () => {});

beforeEach(() => {
  answerCalls();
  const ids = [5, 6, 6.000001];
  const byId = Object.fromEntries(ids.map((id) => [id, makeMessage({ id, chatId, isPinned: true })]));
  const threadsById = { [MAIN]: { listedIds: ids, editingId: 6, pinnedIds: [6, 5] }, 77: { pinnedIds: [5] } };
  const folder = (id: number, includedChatIds: string[], pinnedChatIds?: string[]): AppChatFolder => ({
    id,
    title: '',
    includedChatIds,
    pinnedChatIds,
    excludedChatIds: [],
  });
  const tab = makeTab({ messageLists: [{ chatId, threadId: MAIN, type: 'thread' }] });
  setGlobal({
    ...makeGlobal({
      chats: [makeChat({ id: chatId })],
      messages: makeHistory(chatId, Object.values(byId), threadsById),
      chatFolders: {
        byId: {
          2: folder(2, ['2', chatId]),
          3: folder(3, ['2'], [chatId]),
          4: folder(4, ['2']),
          5: folder(5, [chatId]),
        },
        invites: {},
      },
    }),
    byTabId: { [tab.id]: tab },
  });
});

test.each([
  ['only sent messages of a mixed selection are deleted by a request', [6, 6.000001], [6], undefined],
  ['messages that were never sent are deleted without a request', [6.000001], undefined, true],
])('%s', (_, messageIds, requestedIds, isLeaving) => {
  actions.deleteMessages({ messageIds });
  expect(getCalls('deleteMessages')[0]?.[0].messageIds).toEqual(requestedIds);
  expect(selectChatMessage(getGlobal(), chatId, 6.000001)?.isDeleting).toBe(isLeaving);
  expect(selectEditingId(getGlobal(), chatId, MAIN)).toBe(messageIds.includes(6) ? undefined : 6);
});

test.each([
  [
    'closes and leaves its folders',
    true,
    [
      [2, ['2'], []],
      [3, ['2'], []],
    ],
  ],
  ['stays unchanged if the request fails', undefined, []],
] as const)('a chat whose history is deleted %s', async (_, answer, folders) => {
  answerCalls({ deleteHistory: async () => answer });
  actions.deleteHistory({ chatId });
  await callsAnswered();
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe(answer ? undefined : chatId);
  const edits = getCalls('editChatFolder').map(([{ id, folderUpdate }]) => [
    id,
    folderUpdate.includedChatIds,
    folderUpdate.pinnedChatIds,
  ]);
  expect(edits).toEqual(folders);
});

test.each([
  ['are unpinned in the whole chat', true, [[6], []], false],
  ['stay if the request fails', undefined, [[6, 5], [5]], true],
] as const)('pinned messages of a topic %s', async (_, answer, pinnedIds, isPinned) => {
  answerCalls({ unpinAllMessages: async () => answer });
  actions.unpinAllMessages({ chatId, threadId: 77 });
  await callsAnswered();
  expect([MAIN, 77].map((threadId) => selectPinnedIds(getGlobal(), chatId, threadId))).toEqual(pinnedIds);
  expect(selectChatMessage(getGlobal(), chatId, 5)?.isPinned).toBe(isPinned);
});
