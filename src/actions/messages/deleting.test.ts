/*
 * Tests how deleting and unpinning change the state and which requests they make, with a mocked
 * API. Before each test, the state is set up with one chat that has two sent messages and an
 * unsent one, pins in two threads, and four folders. Tests then set the answers they need, run an
 * action, wait for the calls and check both the state and the recorded calls. Answers differ in
 * meaning: true is success, false is a refusal, and undefined means that no result came.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls, startNextWorker } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab } from '../../../test/makers';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import {
  selectChat,
  selectChatMessage,
  selectChatMessages,
  selectChatScheduledMessages,
  selectCurrentMessageList,
  selectEditingId,
  selectPinnedIds,
} from '../../global/selectors';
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
  // The fraction in 6.000001 marks a local message that was never sent, and sorts it right after
  // 6.
  const ids = [5, 6, 6.000001];
  const byId = Object.fromEntries(ids.map((id) => [id, makeMessage({ id, chatId, isPinned: true })]));
  // Message 5 is pinned in topic 77 and therefore also listed for the whole chat, while 6 is only
  // in the list of the whole chat. Message 6 is also being edited.
  const threadsById = { [MAIN]: { listedIds: ids, editingId: 6, pinnedIds: [6, 5] }, 77: { pinnedIds: [5] } };
  // Folder 2 includes the chat beside another one, folder 3 has it pinned, folder 4 doesn't
  // contain it, and folder 5 contains nothing else.
  const folder = (id: number, includedChatIds: string[], pinnedChatIds?: string[]): AppChatFolder => ({
    id,
    title: '',
    includedChatIds,
    pinnedChatIds,
    excludedChatIds: [],
  });
  const tab = makeTab({ isMasterTab: true, messageLists: [{ chatId, threadId: MAIN, type: 'thread' }] });
  setGlobal({
    ...makeGlobal({
      chats: [makeChat({ id: chatId, lastMessage: makeMessage({ id: 5, chatId }) })],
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

// Each row gives the selected ids, the ids expected in the request, and the expected `isDeleting`
// of the local message. In the mixed selection the local message is left alone, so its mark stays
// undefined.
test.each([
  ['only sent messages of a mixed selection are deleted by a request', [6, 6.000001], [6], undefined],
  ['messages that were never sent are deleted without a request', [6.000001], undefined, true],
])('%s', async (_, messageIds, requestedIds, isLeaving) => {
  actions.deleteMessages({ messageIds });
  await callsAnswered();
  expect(getCalls('deleteMessages')[0]?.[0].messageIds).toEqual(requestedIds);
  expect(selectChatMessage(getGlobal(), chatId, 6.000001)?.isDeleting).toBe(isLeaving);
  // Editing ends only if the edited message, 6, is among the deleted ones.
  expect(selectEditingId(getGlobal(), chatId, MAIN)).toBe(messageIds.includes(6) ? undefined : 6);
});

test('what the user deletes is out of sight at once, and is deleted by the next worker if the first one ends', async () => {
  const message = makeMessage({ id: 6, chatId });
  const history = { messages: [makeMessage({ id: 5, chatId }), message], users: [], chats: [] };
  const answers = { fetchMessages: () => history, fetchScheduledHistory: () => ({ messages: [message] }) };
  // Undefined answers leave the deletions in the outbox, so that they can be sent again later.
  answerCalls({ ...answers, deleteMessages: () => undefined, deleteScheduledMessages: () => undefined });
  actions.deleteMessages({ messageIds: [6], shouldDeleteForAll: true });
  actions.deleteScheduledMessages({ messageIds: [6] });
  expect(selectChatMessage(getGlobal(), chatId, 6)?.isDeleting).toBe(true);

  // The page was closed, and starts again with what it has stored.
  const { outbox, chats, byTabId } = getGlobal();
  // The loaded messages are gone and only the outbox still knows of the deletion. The history, the
  // scheduled list and the chat update below all bring message 6 back, and it must stay hidden in
  // each of them.
  setGlobal({ ...makeGlobal(), outbox, chats, byTabId });
  actions.loadViewportMessages({ chatId, threadId: MAIN });
  actions.loadScheduledHistory({ chatId });
  actions.apiUpdate({ '@type': 'updateChat', id: chatId, chat: { lastMessage: message } });
  await callsAnswered();
  expect(Object.keys(selectChatMessages(getGlobal(), chatId) ?? {})).toEqual(['5']);
  expect(selectChatScheduledMessages(getGlobal(), chatId)).toEqual({});
  // The update named 6 as the last message, but the chat keeps 5, as 6 is waiting to be deleted.
  expect(selectChat(getGlobal(), chatId)?.lastMessage?.id).toBe(5);

  answerCalls({ deleteMessages: () => true, deleteScheduledMessages: () => true });
  startNextWorker();
  // The copy has the same contents, but as a new object it counts as a change of the state.
  setGlobal({ ...getGlobal() });
  await vi.waitFor(() => expect(getGlobal().outbox).toEqual({}));
  // The repeated request must still carry the choice to delete for all, which was stored with the
  // ids.
  expect(getCalls('deleteMessages')).toMatchObject([[{ messageIds: [6], shouldDeleteForAll: true }]]);
  expect(getCalls('deleteScheduledMessages')).toMatchObject([[{ messageIds: [6] }]]);
});

test('messages that the server refuses to delete are loaded again', async () => {
  const sync = vi.fn();
  // The spy shows that a refusal leads to `sync`. The outbox must be empty afterwards, so a
  // refused deletion isn't tried again.
  addActionHandler('sync', sync);
  answerCalls({ deleteMessages: () => false });
  actions.deleteMessages({ messageIds: [6] });
  await vi.waitFor(() => expect(sync).toHaveBeenCalledOnce());
  expect(getGlobal().outbox).toEqual({});
});

// The last column lists the expected folder edits as id, included chats and pinned chats. Folder 4
// never had the chat, and folder 5 would be left empty, so neither is edited.
test.each([
  [
    'closes and leaves its folders',
    true,
    [
      [2, ['2'], []],
      [3, ['2'], []],
    ],
  ],
  ['stays unchanged if the request fails', false, []],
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

// The pinned ids are those of the whole chat, then those of topic 77. Unpinning the topic takes 5
// out of both lists, so [6, 5] and [5] become [6] and [].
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
