/*
 * Runs the sync action on a global with two tabs and scripted answers, and checks what a reload
 * keeps, replaces or requests again. A test prepares a started global, sets the answers with
 * `serve`, then calls `connect`, which lets the sync listener see a change to "ready". Callbacks
 * passed to `serve` run while a request is open, so updates, a disconnect or the loss of the
 * master role can be slipped in there. Module variables of the sync code outlive a test, so the
 * reset before it matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab } from '../../../../test/makers';
import { range } from '../../../../test/range';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { addMessages, safeReplaceViewportIds, updateThread, writeTabState } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectThread, selectViewportIds } from '../../../global/selectors';
import type { ChatMessages, GlobalState, ThreadState } from '../../../global/types';
import { ExposedPromise, sleep } from '../../../shared/schedulers';
import type { AppDraft } from '../../../shared/types';
import '../../chats';
import '../../messages';
import '../../reactions';
import '../../settings/notifications';
import '../../settings/sessions';
import '../../stickers/customEmojis';
import '../../stickers/room';
import '../../stories';
import '../../users';
import '.';

// Vitest hoists this call above the imports, so the action modules already get the scripted
// `callApi` when they load.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
vi.mock('../../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const MAIN = -1;
const open = makeChat({ id: '-1001', lastMessage: makeMessage({ id: 110 }), lastReadInboxMessageId: 110 });
const other = makeChat({ id: '-1002', lastMessage: makeMessage({ id: 9 }) });

/**
 * Sorted as numbers, because an object yields integer keys first and keys like "100.000001" after
 * them, and a plain sort would compare the ids as text.
 */
const readStoredIds = (chatId: string) =>
  Object.values(getGlobal().messages.byChatId[chatId].byId)
    .map(({ id }) => id)
    .sort((a, b) => a - b);

/**
 * The ids go just into `byId`. The thread lists nothing unless the caller passes `listedIds`.
 */
function makeHistory(chatId: string, ids: number[], thread: ThreadState = {}): ChatMessages {
  const byId = Object.fromEntries(ids.map((id) => [id, makeMessage({ id, chatId })]));
  return { byId, threadsById: { [MAIN]: thread } };
}

/**
 * Both tabs show the same chat, but just the own tab is the master, which the listener requires
 * before it starts a sync. Tab 2 shows whether other tabs get the messages too.
 */
function makeStartedGlobal(byChatId: Record<string, ChatMessages>): GlobalState {
  const messageLists = [{ chatId: open.id, threadId: MAIN, type: 'thread' as const }];
  const ownTab = makeTab({ isMasterTab: true, messageLists });
  return {
    ...makeGlobal({ chats: [open, other], messages: { byChatId, sponsoredByChatId: {} } }),
    byTabId: { [ownTab.id]: ownTab, 2: makeTab({ id: 2, messageLists }) },
  };
}

function serve({
  isForum = false,
  lostPages = 0,
  onChats = () => {},
  onHistory = () => {},
}: {
  isForum?: boolean;
  lostPages?: number;
  onChats?: () => void;
  onHistory?: (chatId: string) => unknown;
}) {
  let pageCount = 0;
  answerCalls({
    async fetchChats({ archived, offsetPeer }) {
      // With `lostPages: 1`, the first request sees 0 < 1 and gets no answer, the second sees 1 <
      // 1 and is served. Requests for archived chats count as well.
      if (pageCount++ < lostPages) return undefined;
      onChats();
      const chats = archived
        ? []
        : [open, other].map((chat) => ({ ...chat, isForum, isListed: true, lastMessage: chat.lastMessage }));
      const chatIds = chats.map(({ id }) => id);
      const draftsById: Record<string, AppDraft> = {};
      // The first active page names a further one, whose request carries `offsetPeer` and so ends
      // the list. This leaves a point between two pages where a test can interrupt the loading.
      const nextOffset = offsetPeer || archived ? undefined : { offsetDate: 1, offsetPeer: other, offsetId: 1 };
      return { chats, chatIds, users: [], userStatusesById: {}, draftsById, totalChatCount: chats.length, nextOffset };
    },
    fetchDiscussionMessage({ messageId }) {
      const topMessages = [makeMessage({ id: messageId, chatId: open.id })];
      return {
        chats: [],
        users: [],
        messages: topMessages,
        topMessages,
        unreadCount: 0,
        threadId: messageId,
        lastReadInboxMessageId: undefined,
        lastReadOutboxMessageId: undefined,
        lastMessageId: undefined,
        chatId: open.id,
        firstMessageId: messageId + 1,
        threadInfoUpdates: [],
      };
    },
    async fetchMessages({ chat }) {
      // Awaited before the answer is built, so changes made by the callback land between the
      // request and its result. A returned promise also delays the answer.
      await onHistory(chat.id);
      return { messages: range(81, 110).map((id) => makeMessage({ id, chatId: open.id })), users: [], chats: [] };
    },
  });
}

async function connect() {
  setGlobal({ ...getGlobal(), connectionState: 'connectionStateReady', authState: 'authorizationStateReady' });
  // Returns at once if `isSynced` is still true from before, so a test that reconnects in that
  // state has to wait for its own effect.
  await vi.waitFor(() => expect(getGlobal().isSynced).toBe(true));
}

beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // If the listener didn't see this state, `wasReady` would still be true from the previous test,
  // and the next `connect` would start nothing.
  setGlobal(makeGlobal());
  // Waits until the listeners have received the disconnected state.
  await Promise.resolve();
});

test('all tabs get reloaded messages, and local data is kept', async () => {
  const thread: ThreadState = {
    listedIds: [...range(20, 50), 50.000001, 100.000001],
    draft: { text: { text: 'typed' }, isLocal: true },
    editingScheduledId: 7,
    scheduledIds: [7],
    pinnedIds: [30],
  };
  const readMark = { chatId: other.id, threadId: MAIN, isCommentsInfo: false as const, lastReadInboxMessageId: 8 };
  const closedThread: ThreadState = { listedIds: [8, 9, 9.000001], editingId: 9, threadInfo: readMark };
  const history = makeHistory(open.id, [...range(20, 50), 50.000001, 100.000001], thread);
  // The served copy of 101 is made without `previousLocalId`, so finding it after the sync shows
  // that the local value was carried over.
  const sent = makeMessage({ id: 101, chatId: open.id, previousLocalId: 99.000001 });
  setGlobal(
    makeStartedGlobal({
      [open.id]: { ...history, byId: { ...history.byId, [sent.id]: sent } },
      [other.id]: makeHistory(other.id, [8, 9, 9.000001], closedThread),
    }),
  );
  serve({});
  await connect();

  // The older unsent message only appears when the messages around it have loaded.
  const shownIds = [...range(81, 100), 100.000001, ...range(101, 110)];
  const global = getGlobal();
  expect(selectViewportIds(global, open.id, MAIN, readCurrentTabId())).toEqual(shownIds);
  expect(selectViewportIds(global, open.id, MAIN, 2)).toEqual(shownIds);
  const { draft, editingScheduledId, scheduledIds, pinnedIds } = thread;
  expect(selectThread(global, open.id, MAIN)).toMatchObject({
    listedIds: shownIds,
    draft,
    editingScheduledId,
    scheduledIds,
    pinnedIds,
  });
  // Of 20 to 50, just 30 is left, which `pinnedIds` still refers to. The unsent 50.000001 is
  // stored but not listed, because the loaded slice starts at 81 and the messages between are
  // missing.
  expect(readStoredIds(open.id)).toEqual([30, 50.000001, ...shownIds]);
  expect(selectChatMessage(global, open.id, sent.id)?.previousLocalId).toBe(sent.previousLocalId);

  // The draft is saved again, because the page may have been reloaded before the server had it.
  expect(getCalls('saveDraft')[0]).toMatchObject([{ chat: { id: open.id }, draft: thread.draft }]);

  expect(readStoredIds(other.id)).toEqual([9.000001]);
  // `toEqual` treats an undefined property like a missing one, so this checks that `listedIds` is
  // gone while the edit and the read mark stay.
  expect(selectThread(global, other.id, MAIN)).toEqual({ editingId: 9, threadInfo: readMark });
});

test('messages and drafts from during the reload are kept', async () => {
  setGlobal(makeStartedGlobal({ [open.id]: makeHistory(open.id, range(101, 110)) }));
  serve({
    // Writes to the global during the request. A reload that continued with a global read before
    // it would drop both the message and the draft.
    onHistory() {
      const sent = addMessages(getGlobal(), [makeMessage({ id: 110.000001, chatId: open.id })]);
      setGlobal(updateThread(sent, open.id, MAIN, { draft: { text: { text: 'typed' }, isLocal: true } }));
    },
  });
  await connect();

  expect(selectViewportIds(getGlobal(), open.id, MAIN)!.at(-1)).toBe(110.000001);
  expect(selectThread(getGlobal(), open.id, MAIN)?.draft?.text?.text).toBe('typed');
});

test.each([
  ['before they are answered', [20, 20]],
  ['while another tab still waits', [0, 20]],
])('changes by other people %s are not undone by the reloaded messages', async (_when, delays) => {
  const LOCAL_ID = 110.000001;
  const sent = makeMessage({ id: LOCAL_ID, chatId: open.id, isOutgoing: true });
  const history = makeHistory(open.id, range(101, 110), { listedIds: [...range(101, 110), LOCAL_ID] });
  setGlobal(makeStartedGlobal({ [open.id]: { ...history, byId: { ...history.byId, [LOCAL_ID]: sent } } }));
  // The first request waits 20 or 0 ms, the second 20 ms, later ones 0. After the 10 ms below,
  // either both are still open, or just the second is.
  serve({ onHistory: () => sleep(delays.shift() ?? 0) });
  const connected = connect();
  await sleep(10);

  const { apiUpdate } = getActions();
  const chatId = open.id;
  apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId, localId: LOCAL_ID, message: { ...sent, id: 113 } });
  apiUpdate({ '@type': 'newMessage', id: 115, chatId, message: makeMessage({ id: 115, chatId }) });
  // The served slice still has the old text of both. 105 is stored from the start, but in the
  // first case 90 isn't stored yet, so its edit has to outlast the loading. The deletion of 95 and
  // 104 is paired the same way.
  for (const id of [90, 105]) {
    // Without `isOutgoing` in the update, the false expected at the end has to come from the
    // loaded message, so the edit must be merged into it.
    const { isOutgoing: _, ...message } = makeMessage({ id, chatId, content: { text: { text: 'Edited' } } });
    apiUpdate({ '@type': 'updateMessage', id, chatId, message });
  }
  apiUpdate({ '@type': 'deleteMessages', ids: [95, 104], chatId });
  await connected;
  await vi.waitFor(() => expect(selectChat(getGlobal(), chatId)?.lastMessage?.id).toBe(115));

  apiUpdate({ '@type': 'newMessage', id: 117, chatId, message: makeMessage({ id: 117, chatId }) });
  // The slice 81 to 110 without the deleted 95 and 104, then 113 in place of the local 110.000001,
  // 115 from during the reload and 117 from after it.
  const ids = [...range(81, 94), ...range(96, 103), ...range(105, 110), 113, 115, 117];
  await vi.waitFor(() => expect(readStoredIds(chatId)).toEqual(ids));
  for (const tabId of [readCurrentTabId(), 2]) expect(selectViewportIds(getGlobal(), chatId, MAIN, tabId)).toEqual(ids);
  const edited = Object.values(getGlobal().messages.byChatId[chatId].byId).filter(
    ({ content }) => content.text?.text === 'Edited',
  );
  expect(edited).toMatchObject([90, 105].map((id) => ({ id, isOutgoing: false })));
});

test('a new message after missed ones leaves a gap for these', async () => {
  const chatId = open.id;
  setGlobal(makeStartedGlobal({ [chatId]: makeHistory(chatId, range(101, 110), { listedIds: range(101, 110) }) }));
  const arrive = () => {
    const { apiUpdate } = getActions();
    // The chat now has 150 as its last message while the list ends at 110. Listing 151 right after
    // 110 would hide that 111 to 150 are missing.
    apiUpdate({ '@type': 'updateChat', id: chatId, chat: { lastMessage: makeMessage({ id: 150, chatId }) } });
    apiUpdate({ '@type': 'newMessage', id: 151, chatId, message: makeMessage({ id: 151, chatId }) });
  };
  serve({ onHistory: vi.fn().mockImplementationOnce(arrive) });
  await connect();
  expect(selectThread(getGlobal(), chatId, MAIN)?.listedIds).toEqual(range(81, 110));
});

test('a message that arrives in the open chat during the sync is its last one, and unread', async () => {
  const chatId = open.id;
  setGlobal(makeStartedGlobal({ [chatId]: makeHistory(chatId, range(101, 110), { listedIds: range(101, 110) }) }));
  const message = makeMessage({ id: 190, chatId, senderId: '7' });
  // This message is too far from the last read one to be in the loaded slice.
  const arrive = () => getActions().apiUpdate({ '@type': 'newMessage', id: 190, chatId, message });
  // Runs just before the first page of chats is built. That page still names 110 as the last
  // message, which must not replace the newer 190.
  serve({ onChats: vi.fn().mockImplementationOnce(arrive) });
  await connect();
  expect(selectChat(getGlobal(), chatId)).toMatchObject({ lastMessage: { id: 190 }, unreadCount: 1 });
});

test('a list that was scrolled up keeps its position', async () => {
  const viewportIds = range(20, 80);
  const global = makeStartedGlobal({
    [open.id]: makeHistory(open.id, viewportIds, {
      listedIds: viewportIds,
      lastReadingPlace: { messageId: 50, top: 30 },
    }),
  });
  setGlobal(safeReplaceViewportIds(global, open.id, MAIN, viewportIds, readCurrentTabId()));
  serve({});
  await connect();
  // The previous test may still be loading other chats in advance.
  const calls = getCalls('fetchMessages').filter(([{ chat }]) => chat.id === open.id);
  // The other tab starts with the unread messages.
  expect(calls.slice(0, 3).map(([{ offsetId }]) => offsetId)).toEqual([110, 50, 50]);
  expect(selectThread(getGlobal(), open.id, MAIN)?.lastReadingPlace).toEqual({ messageId: 50, top: 30 });
});

test('a topic of a forum starts with its own messages, not with one that they reply to', async () => {
  const TOPIC = 80;
  setGlobal(makeStartedGlobal({ [open.id]: makeHistory(open.id, []) }));
  getActions().processOpenChatOrThread({ chatId: open.id, threadId: TOPIC });
  serve({ isForum: true });
  await connect();
  // The thread in the test about going back to comments starts with its root 80. For a topic, the
  // list starts with the slice at 81.
  expect(selectViewportIds(getGlobal(), open.id, TOPIC)).toEqual(range(81, 110));
});

test('a long thread still starts with its first message', async () => {
  const ROOT = 5;
  setGlobal(makeStartedGlobal({ [open.id]: makeHistory(open.id, []) }));
  getActions().processOpenChatOrThread({ chatId: open.id, threadId: ROOT });
  serve({});
  await connect();
  // The 6 comes from the answer to `fetchDiscussionMessage`, because the slice starts at 81 and
  // can't tell where the thread begins.
  expect(selectThread(getGlobal(), open.id, ROOT)?.firstMessageId).toBe(ROOT + 1);
  expect(readStoredIds(open.id)).toContain(ROOT);
});

test('going back to comments shows them below their post', async () => {
  const ROOT = 80;
  setGlobal(makeStartedGlobal({}));
  getActions().processOpenChatOrThread({ chatId: open.id, threadId: ROOT });
  // The comments are no longer the current list when the sync runs, so going back has to bring
  // their root 80 together with the slice.
  getActions().processOpenChatOrThread({ chatId: other.id });
  serve({});
  await connect();
  getActions().openPreviousChat();
  await vi.waitFor(() => expect(selectThread(getGlobal(), open.id, ROOT)?.listedIds).toEqual(range(ROOT, 110)));
  expect(readStoredIds(open.id)[0]).toBe(ROOT);
});

test('messages are loaded after the chats, and a short interruption causes no requests', async () => {
  const pageCounts: number[] = [];
  setGlobal(makeStartedGlobal({}));
  serve({
    lostPages: 1,
    onHistory(chatId) {
      // The previous test may still be loading other chats in advance.
      const pages = getCalls('fetchChats').filter(([{ archived }]) => !archived);
      // One lost and one answered page make 2. A count of 1 would mean that messages were
      // requested before the chats had arrived.
      if (chatId === open.id) pageCounts.push(pages.length);
    },
  });
  await connect();
  // The first page had to be requested twice.
  expect(pageCounts[0]).toBe(2);

  const syncing = vi.fn();
  addActionHandler('sync', () => syncing());
  setGlobal({ ...getGlobal(), connectionState: 'connectionStateConnecting' });
  // The listener has to see the lost connection first. On the return it finds `isSynced` true and
  // no open sync, and loads just the remaining lists.
  await Promise.resolve();
  await connect();
  await Promise.resolve();
  expect(syncing).not.toHaveBeenCalled();
});

test('a sync that is interrupted before the chats have loaded starts again after the reconnect', async () => {
  setGlobal(makeStartedGlobal({}));
  serve({});
  await connect();

  const disconnect = () => setGlobal({ ...getGlobal(), connectionState: 'connectionStateConnecting' });
  // The answer cuts the connection and brings no chats. The sync has already set `isSynced` to
  // false, so the listener chooses a full sync after the reconnect.
  answerCalls({ fetchChats: disconnect as never });
  getActions().sync();
  await vi.waitFor(() => expect(getGlobal().connectionState).toBe('connectionStateConnecting'));
  await callsAnswered();

  serve({});
  await connect();
  await vi.waitFor(() => expect(getCalls('fetchChats').length).toBeGreaterThan(0));
});

test('a sync whose client ends removes nothing, and the next client loads the chats', async () => {
  setGlobal(makeStartedGlobal({ [open.id]: makeHistory(open.id, range(20, 50), { listedIds: range(20, 50) }) }));
  const hasEnded = new ExposedPromise();
  serve({
    onHistory() {
      // With the role gone during the request, `finishSync` returns before it sets `isSynced`.
      setGlobal(writeTabState(getGlobal(), { isMasterTab: false }));
      hasEnded.resolve();
    },
  });
  // `connect` would time out here, as it waits for `isSynced` to become true.
  setGlobal({ ...getGlobal(), connectionState: 'connectionStateReady', authState: 'authorizationStateReady' });
  await hasEnded.promise;
  await callsAnswered();
  expect(readStoredIds(open.id)).toEqual(range(20, 50));
  expect(getGlobal().isSynced).toBeFalsy();
});

test('a sync whose window was closed starts again in the next master', async () => {
  // In the listener's choice, `isSyncing` outweighs `isSynced`, so this leftover state leads to a
  // full sync.
  setGlobal({ ...makeStartedGlobal({}), isSynced: true, isSyncing: true });
  serve({});
  await connect();
  await vi.waitFor(() => expect(getGlobal().isSyncing).toBe(false));
  expect(getCalls('fetchMessages').length).toBeGreaterThan(0);
});

const isLoaded = () => getGlobal().chats.isFullyLoaded.active;

test('the rest of the chats is loaded even after an interruption that is too short for listeners', async () => {
  setGlobal(makeStartedGlobal({}));
  serve({});
  await connect();
  await vi.waitFor(() => expect(isLoaded()).toBe(true));

  const { chats, ...global } = getGlobal();
  // The update handler resets `wasReady` immediately. The next line puts back the global read
  // before, which is still "ready", so listeners don't see the interruption.
  getActions().apiUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateConnecting' });
  setGlobal({ ...global, chats: { ...chats, isFullyLoaded: {} } });
  await vi.waitFor(() => expect(isLoaded()).toBe(true));
});

test('loading a chat list continues after a reconnect', async () => {
  setGlobal(makeStartedGlobal({}));
  serve({});
  await connect();

  const disconnect = () => setGlobal({ ...getGlobal(), connectionState: 'connectionStateConnecting' });
  // The connection is cut from `onReplace`, while the second page is still to come, so the list
  // stays incomplete.
  getActions().loadAllChats({ listType: 'active', shouldReplace: true, onReplace: disconnect });
  await vi.waitFor(() => expect(getGlobal().connectionState).toBe('connectionStateConnecting'));
  await callsAnswered();
  expect(isLoaded()).toBe(false);

  // `isSynced` is still true, so this leads to `loadRemainingLists`, which requests the active
  // list because its flag isn't set.
  await connect();
  await vi.waitFor(() => expect(isLoaded()).toBe(true));
});
