/*
 * Runs the chat list actions against a simulated server and checks which chats, users, drafts and
 * counters the global state holds afterwards. Most tests fill the state, define the answers to the
 * API calls, start `loadAllChats` with `shouldReplace` and compare the state once the list is
 * fully loaded. Changes that happen during a load are simulated inside the answers, after the
 * request has been made and before its result is returned. The state and the action modules are
 * shared by all tests, so the order within a test matters: state and answers first, then the
 * action.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callApi, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { addGlobalListener, getActions, getGlobal, setGlobal } from '../../global';
import { getOrderedChatIds } from '../../global/folderManager';
import { moveChatToList, replaceChats, replaceUserStatuses } from '../../global/reducers';
import {
  selectChat,
  selectCurrentMessageList,
  selectDraft,
  selectTabRecord,
  selectUser,
  selectUserStatus,
} from '../../global/selectors';
import type { ChatListType, GlobalState, ThreadState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { ALL_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppDraft, AppTopic } from '../../shared/types';
import '.';
import '../messages';
import '../ui/toastsAndDialogs';
import '../users';

// Puts the test helpers in place of the API module. The actions then call the same `callApi` that
// is imported above, so `answerCalls` defines their answers and `getCalls` sees their requests.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
/**
 * The page size of the simulated server, which doesn't read the requested limit. The request
 * counts expected below depend on it.
 */
const SLICE = 100;

type Dialog = { id: string; date: number; isPinned?: boolean; draft?: AppDraft };

/**
 * Answers like a server with these dialogs. `onRequest` gets the number of the request and can
 * change the state while that request is still open.
 */
function serveDialogs(dialogs: Record<ChatListType, Dialog[]>, onRequest?: (count: number) => void) {
  answerCalls({
    fetchChats: async ({ archived, offsetPeer, withPinned }) => {
      // Read before the pause below, so that a request made in the meantime doesn't change this
      // number. Requests for the archive's row count too.
      const count = getCalls('fetchChats').length;
      await Promise.resolve();
      onRequest?.(count);
      const all = dialogs[archived ? 'archived' : 'active'];
      // Pinned chats come only with the slice that replaces the list. They are left out of
      // `others` in every request, so no later page repeats them.
      const pinned = withPinned ? all.filter(({ isPinned }) => isPinned) : [];
      const others = all.filter(({ isPinned }) => !isPinned).sort((a, b) => b.date - a.date);
      // Without an offset, nothing is found and -1 + 1 = 0 starts at the newest chat. Otherwise
      // the page starts right after the offset's chat. Comparing ids instead of dates also works
      // for chats of the same second.
      const start = others.findIndex(({ id }) => id === offsetPeer?.id) + 1;
      const page = others.slice(start, start + SLICE);
      // Taken from the page without the pinned chats, as an old pinned chat would be a wrong
      // offset. A short page still has a last chat and thus a next offset. Only an empty page ends
      // the list, which costs one more request.
      const last = page.at(-1);
      const slice = [...pinned, ...page];
      return {
        chatIds: slice.map(({ id }) => id),
        chats: slice.map(({ id, date, draft }) => ({
          ...makeChat({ id, draftDate: draft?.date }),
          isListed: true,
          lastMessage: makeMessage({ date }),
        })),
        users: slice.map(({ id }) => makeUser({ id })),
        userStatusesById: Object.fromEntries(slice.map(({ id }) => [id, { type: 'userStatusRecently' }])),
        draftsById: Object.fromEntries(slice.flatMap(({ id, draft }) => (draft ? [[id, draft]] : []))),
        ...(withPinned && { orderedPinnedIds: pinned.map(({ id }) => id) }),
        totalChatCount: all.length,
        nextOffset: last && { offsetDate: last.date, offsetPeer: { id: last.id }, offsetId: 1 },
      };
    },
    // Loading the active list again drops contacts without a chat, and `loadAllChats` then
    // requests the contacts if the state has a contact list. User 9 is the one who returns this
    // way.
    fetchContactList: async () => ({ users: [makeUser({ id: '9' })], chats: [], userStatusesById: {} }),
  });
}

/**
 * `loadToEnd` gives up at once unless both states are ready, so a plain global would load nothing.
 * `fields` come last and can override them.
 */
function makeReadyGlobal(fields: Parameters<typeof makeGlobal>[0] = {}): GlobalState {
  return makeGlobal({ connectionState: 'connectionStateReady', authState: 'authorizationStateReady', ...fields });
}

/**
 * Resolves when the list is complete, not when the first slice is there. The list must not be
 * marked as fully loaded before, or the wait would end at once.
 */
async function loadAll(listType: ChatListType = 'active') {
  const onReplace = vi.fn();
  // The record of running loads lives in the action module and isn't reset with the global state.
  // `shouldReplace` starts a new load even if one is still registered there.
  actions.loadAllChats({ listType, shouldReplace: true, onReplace });
  await vi.waitFor(() => expect(getGlobal().chats.isFullyLoaded[listType]).toBe(true));
  return onReplace;
}

/**
 * Ids count up from 1000 while dates count down from 10,000, so the order of the ids is also the
 * order of the list, newest first. `fields` can override both.
 */
const makeDialogs = (count: number, fields: Partial<Dialog> = {}): Dialog[] =>
  Array.from({ length: count }, (_, index) => ({ id: String(index + 1000), date: 10_000 - index, ...fields }));

// The last test switches to fake timers, with which the pauses of later loads would not end by
// themselves.
beforeEach(() => {
  vi.useRealTimers();
  setGlobal(makeReadyGlobal());
});

// Each count includes the empty page that ends the list: 250 chats need pages of 100, 100, 50 and
// 0, so 4 requests, and 10,100 chats need 101 full pages and an empty one. An empty account needs
// just that one.
test.each([
  ['of a new account', [{ id: '777000', date: 5 }], 2],
  ['of 250 chats of the same second', makeDialogs(250, { date: 5 }), 4],
  ['of 10,100 chats', makeDialogs(10_100), 102],
  ['of nobody', [], 1],
])('a list %s is loaded completely, without further requests', async (_what, active, requestCount) => {
  serveDialogs({ active, archived: [] });
  await loadAll();
  // The first load also requests the archive's row, which is not part of the count.
  expect(getCalls('fetchChats').filter(([{ archived }]) => !archived)).toHaveLength(requestCount);
  expect(getGlobal().chats.listIds.active).toHaveLength(active.length);
});

test("after signing in, the first chats come together with the archive's row, which would else push them down", async () => {
  serveDialogs({ active: makeDialogs(3), archived: [{ id: '1', date: 1 }] });
  const changes: (string[] | undefined)[] = [];
  // Notes what the archive's list contains whenever the active list exists. The first entry shows
  // whether both were stored in the same update.
  addGlobalListener(({ chats }) => {
    if (chats.listIds.active) changes.push(chats.listIds.archived);
  });
  await loadAll();
  expect(changes[0]).toEqual(['1']);
});

test('users who come online during the load are shown as online', async () => {
  serveDialogs({ active: makeDialogs(1), archived: [] }, (count) => {
    const status = { type: 'userStatusOnline', expires: 5 } as const;
    // User 1000 belongs to the first dialog. The answer that is on its way says
    // `userStatusRecently` for the same user.
    if (count === 1) setGlobal(replaceUserStatuses(getGlobal(), { 1000: status }));
  });
  await loadAll();
  expect(selectUserStatus(getGlobal(), '1000')?.type).toBe('userStatusOnline');
});

test('top chats are loaded directly after signing in, before the folders have an order', async () => {
  // The chat list has requested its order already, and the next update of the folders is throttled.
  expect(getOrderedChatIds(ALL_FOLDER_ID)).toBeUndefined();
  setGlobal(makeReadyGlobal());
  await callsAnswered();
  serveDialogs({ active: makeDialogs(3), archived: [] });
  await loadAll();
  // Without an order of the folders, the action falls back to the ids of the active list. It takes
  // one chat per round with a pause of 100 ms before each, so the three ids appear one after the
  // other. It ends when no chat is left, before its limit of 20.
  actions.preloadTopChatMessages();
  const readLoadedIds = () => getCalls('fetchMessages').map(([{ chat }]) => chat.id);
  await vi.waitFor(() => expect(readLoadedIds()).toEqual(['1000', '1001', '1002']));
});

test("an old pinned chat doesn't hide the chats between it and the first page", async () => {
  // The pinned chat is older than all the others. If the next offset were taken from the oldest
  // chat received, the second page would start behind it and the last 50 chats would be missing.
  const archived = [{ id: '1', date: 1, isPinned: true }, ...makeDialogs(150)];
  serveDialogs({ active: [], archived });
  await loadAll('archived');
  expect(getGlobal().chats.listIds.archived).toHaveLength(151);
});

test("an old chat that leaves the archive during the load doesn't hide newer chats", async () => {
  const old = makeChat({ id: '1', lastMessage: makeMessage({ date: 1 }) });
  serveDialogs({ active: [...makeDialogs(250), { id: '1', date: 1 }], archived: [] }, (count) => {
    // Puts the oldest chat into the stored list early. The next offset comes from the server's
    // answer and not from the oldest stored chat, so the pages in between are still requested: 250
    // + 1 chats.
    if (count === 2) setGlobal(moveChatToList(replaceChats(getGlobal(), { ...getGlobal().chats.byId, 1: old }), '1'));
  });
  await loadAll();
  expect(getGlobal().chats.listIds.active).toHaveLength(251);
});

test('a list that is restarted during the load has no gaps and no duplicate requests', async () => {
  serveDialogs({ active: makeDialogs(1000), archived: [] }, (count) => {
    // The new load makes the running one outdated. That one may still store the slice it is
    // waiting for, but then stops, and the new load starts again without an offset.
    if (count === 5) actions.loadAllChats({ listType: 'active', shouldReplace: true });
  });
  await loadAll();
  expect(getGlobal().chats.listIds.active).toHaveLength(1000);
  // Five requests before the restart and eleven after it, ten full pages and an empty one, make
  // 16. Two loads that both ran to the end would need 12 + 11 = 23.
  expect(getCalls('fetchChats').length).toBeLessThan(20);
});

test('the old list stays until the new one has loaded', async () => {
  serveDialogs({ active: makeDialogs(3), archived: [] });
  // The first request fails. `loadToEnd` then tries again, still as a replacement, so `onReplace`
  // is called only for the attempt that succeeds.
  callApi.mockResolvedValueOnce(undefined);
  setGlobal(makeReadyGlobal({ chats: [makeChat({ id: '1' })] }));

  const onReplace = await loadAll();
  expect(onReplace).toHaveBeenCalledTimes(1);
  expect(Object.keys(getGlobal().chats.byId)).toEqual(['1000', '1001', '1002']);
});

test("a message that was deleted during the load doesn't stay the last one of its chat", async () => {
  const lastMessage = makeMessage({ id: 8 });
  const chat = makeChat({ id: '1', type: 'chatTypePrivate', lastMessage });
  answerCalls({
    async fetchChats() {
      // The deletion arrives before the answer, which still contains message 8.
      // `loadChatListSlice` creates its `HistoryRequest` before it sends the request, and can
      // therefore tell that the message is gone and ask for the chat again.
      actions.apiUpdate({ '@type': 'deleteMessages', ids: [8] });
      const chats = [{ ...chat, isListed: true, lastMessage }];
      return { chats, chatIds: ['1'], users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 1 };
    },
    requestChatUpdate: () => ({ ...chat, lastMessage: makeMessage({ id: 7 }) }),
  });
  // `loadAll` isn't enough here: message 7 comes with a separate `requestChatUpdate` after the
  // slice has been stored.
  actions.loadAllChats({ listType: 'active', shouldReplace: true });
  await vi.waitFor(() => expect(selectChat(getGlobal(), '1')?.lastMessage?.id).toBe(7));
});

test('messages that are read during the load stay read, on both sides', async () => {
  const lastMessage = makeMessage({ id: 9 });
  const unread = { lastReadOutboxMessageId: 5, lastReadInboxMessageId: 6, unreadCount: 3 };
  const read = { lastReadOutboxMessageId: 8, lastReadInboxMessageId: 9, unreadCount: 0 };
  const chat = makeChat({ id: '1', lastMessage, ...unread });
  setGlobal(makeReadyGlobal({ chats: [chat] }));
  answerCalls({
    async fetchChats({ withPinned }) {
      // The request for the archive's row has no `withPinned`. It gets no answer, so the update
      // below is sent once, during the request for the active list.
      if (!withPinned) return undefined;
      await Promise.resolve();
      // The answer below still has the old counters. `keepUntold` gets both the current state and
      // the one from before the request, which shows that the stored counters have changed since.
      actions.apiUpdate({ '@type': 'updateChat', id: '1', chat: read });
      const chats = [{ ...chat, isListed: true, lastMessage }];
      return { chats, chatIds: ['1'], users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 1 };
    },
  });
  await loadAll();
  expect(selectChat(getGlobal(), '1')).toMatchObject(read);
});

test.each([
  ['a chat', []],
  ['the open chat', [{ chatId: '1', threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const }]],
])('earlier messages are counted, even if a new one arrives in %s during the load', async (_what, messageLists) => {
  const chat = makeChat({ id: '1', lastMessage: makeMessage({ id: 3, chatId: '1' }) });
  const tab = makeTab({ messageLists });
  setGlobal(makeReadyGlobal({ chats: [chat], byTabId: { [tab.id]: tab } }));
  answerCalls({
    async fetchChats({ withPinned }) {
      if (!withPinned) return undefined;
      await Promise.resolve();
      const message = makeMessage({ id: 9, chatId: '1', senderId: '1' });
      // Message 9 is now the stored last message, while the answer names 8. Messages between 3 and
      // 9 may be missing in a local count, so the differing ids lead to a `requestChatUpdate`.
      actions.apiUpdate({ '@type': 'newMessage', id: 9, chatId: '1', message });
      const chats = [{ ...chat, isListed: true, unreadCount: 5, lastMessage: makeMessage({ id: 8, chatId: '1' }) }];
      return { chats, chatIds: ['1'], users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 1 };
    },
    // The server counts the five unread messages of the list and the new one, hence 6. Neither the
    // loaded count nor a local one would end the wait below with this number.
    requestChatUpdate: ({ chat: { id } }) => ({
      ...selectChat(getGlobal(), id)!,
      unreadCount: 6,
      lastMessage: undefined,
    }),
  });
  actions.loadAllChats({ listType: 'active', shouldReplace: true });
  await vi.waitFor(() => expect(selectChat(getGlobal(), '1')?.unreadCount).toBe(6));
});

test("a chat that doesn't belong to the account is closed, unless it is with a known person", async () => {
  const user = makeUser({ id: '8' });
  // One tab for each case: 7 is unknown, 8 is a stored user without a chat, and 1000 is in the
  // loaded list.
  const tabs = ['7', '8', '1000'].map((chatId, index) =>
    makeTab({ id: index + 1, messageLists: [{ chatId, threadId: -1, type: 'thread' }] }),
  );
  setGlobal({ ...makeReadyGlobal({ users: [user] }), byTabId: indexByKey(tabs, 'id') });
  serveDialogs({ active: makeDialogs(1), archived: [] });
  const readOpenIds = () => tabs.map(({ id }) => selectCurrentMessageList(getGlobal(), id)?.chatId);
  await loadAll();
  // Nothing is closed yet, since an unknown chat might still be in the archive.
  // `leaveUnknownChats` does nothing until both lists are fully loaded.
  expect(readOpenIds()).toEqual(['7', '8', '1000']);
  await loadAll('archived');
  await vi.waitFor(() => expect(readOpenIds()).toEqual([undefined, '8', '1000']));
  // User 8 outlasts the replacement of the list because the chat is open in a tab. The action can
  // therefore request the chat with the stored user.
  await vi.waitFor(() => expect(getCalls('fetchChat')).toContainEqual([{ type: 'user', user }]));
});

test('a new list removes invisible chats, but keeps those with drafts, found chats and unsent messages', async () => {
  // The local draft of chat 1000 is newer than the server's, 8 against 5, and has to win. The
  // draft of chat 1001 isn't local, and its absence in the answer means that it was removed
  // elsewhere.
  const drafts: Record<string, ThreadState> = {
    1000: { draft: { text: { text: 'typed' }, date: 8, isLocal: true } },
    1001: { draft: { text: { text: 'sent from elsewhere' } } },
  };
  const byChatId = Object.fromEntries(
    Object.entries(drafts).map(([id, thread]) => [id, { byId: {}, threadsById: { [-1]: thread } }]),
  );
  // Chat 1 has no reason to stay. 2 is open in the other tab, 4 was found by a search and 5 has an
  // unsent message. 3 is the current user, who stays as a user but not as a chat, and 9 is a
  // contact.
  const ids = ['1', '2', '3', '4', '5', '9'];
  const global = makeReadyGlobal({
    currentUserId: '3',
    contactList: { userIds: ['9'] },
    recentlyFoundChatIds: ['4'],
    outbox: { 1: { chatId: '5', randomIds: ['1'], message: { text: 'Hello' } } },
    chats: ids.map((id) => makeChat({ id })),
    users: ids.map((id) => makeUser({ id })),
    messages: { byChatId, sponsoredByChatId: {} },
  });
  const otherTab = makeTab({ id: 2, messageLists: [{ chatId: '2', threadId: -1, type: 'thread' }] });
  setGlobal({ ...global, byTabId: { ...global.byTabId, 2: otherTab } });
  serveDialogs({
    active: [
      { id: '1000', date: 3, draft: { text: { text: 'old' }, date: 5 } },
      { id: '1001', date: 2 },
    ],
    archived: [],
  });

  await loadAll();
  expect(Object.keys(getGlobal().chats.byId)).toEqual(['2', '4', '5', '1000', '1001']);
  // The contact without a chat was loaded again with the contact list.
  await vi.waitFor(() =>
    expect(Object.keys(getGlobal().users.byId)).toEqual(['2', '3', '4', '5', '9', '1000', '1001']),
  );
  expect(selectDraft(getGlobal(), '1000', -1)?.text?.text).toBe('typed');
  // The loaded record says 5, the date of the server's draft. `updateDrafts` sets the date of the
  // draft that was kept.
  expect(getGlobal().chats.byId['1000'].draftDate).toBe(8);
  expect(selectDraft(getGlobal(), '1001', -1)).toBeUndefined();
});

test.each([
  ['that were seen or given elsewhere', undefined, 2],
  ['that arrive during the load', 5, 5],
])('a new list updates the unread reactions of the open chat %s', async (_what, newCount, shownCount) => {
  const chat = makeChat({ id: '5', unreadReactionsCount: 1, unreadReactions: [3] });
  const tab = makeTab({ messageLists: [{ chatId: '5', threadId: -1, type: 'thread' }] });
  setGlobal(makeReadyGlobal({ chats: [chat], byTabId: { [tab.id]: tab } }));
  const told = { ...makeChat({ id: '5', unreadReactionsCount: 2 }), isListed: true, lastMessage: makeMessage() };
  const common = { users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 1 };
  answerCalls({
    fetchChats: async ({ withPinned }) => {
      if (!withPinned) return { ...common, chatIds: [], chats: [] };
      await Promise.resolve();
      // Changes the count after the request, so the stored 5 is newer than the 2 in the answer.
      // Without this change, the answer is the newer one and replaces the stored 1.
      if (newCount) setGlobal(replaceChats(getGlobal(), { 5: { ...chat, unreadReactionsCount: newCount } }));
      return { ...common, chatIds: ['5'], chats: [told], orderedPinnedIds: [] };
    },
  });
  await loadAll();
  expect(selectChat(getGlobal(), '5')?.unreadReactionsCount).toBe(shownCount);
});

test('a forum keeps its topics in a new list unless something has happened there', async () => {
  const dialogs = makeDialogs(2);
  const topics = { 7: { id: 7, unreadCount: 4 } as AppTopic };
  const chats = dialogs.map(({ id, date }) =>
    makeChat({ id, isForum: true, lastMessage: makeMessage({ date }), topics }),
  );
  // Makes the stored unread count differ from the loaded one, so the topics of the second forum
  // count as outdated. The first forum has the same last message and count, and its topics are
  // copied into the new record.
  chats[1] = { ...chats[1], unreadCount: 1 };
  setGlobal(makeReadyGlobal({ chats }));
  serveDialogs({ active: dialogs, archived: [] });
  await loadAll();
  expect(dialogs.map(({ id }) => selectChat(getGlobal(), id)?.topics)).toEqual([topics, undefined]);
});

test('a message that the server has refused stays the last one of its chat in a new list', async () => {
  // The server's list has another last message for this chat. The chat is neither open nor found
  // by a search, so its old record is dropped, and the message has to be carried over into the
  // loaded record before that.
  const lastMessage = makeMessage({ id: 9.000001, sendingState: 'messageSendingStateFailed' });
  setGlobal(makeReadyGlobal({ chats: [makeChat({ id: '1000', lastMessage })] }));
  serveDialogs({ active: [{ id: '1000', date: 3 }], archived: [] });
  await loadAll();
  expect(selectChat(getGlobal(), '1000')?.lastMessage).toEqual(lastMessage);
});

test('the release note puts its chat into a new list as unread', async () => {
  const chatId = '777000';
  const message = makeMessage({ id: 0.001, chatId });
  setGlobal(makeReadyGlobal({ serviceNotifications: [{ id: message.id, message, isUnread: true }] }));
  const list = { chatIds: [], chats: [], users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 0 };
  // The service chat is missing in the empty list, so `fetchSlice` requests it separately and puts
  // it first. It sets the unread count to 0, and the stored notification then raises it to 1.
  answerCalls({
    fetchChats: () => list,
    fetchChat: () => ({ chat: makeChat({ id: chatId }), user: makeUser({ id: chatId }) }),
  });
  await loadAll();
  expect(getGlobal().chats.listIds.active).toEqual([chatId]);
  expect(selectChat(getGlobal(), chatId)).toMatchObject({ lastMessage: message, unreadCount: 1 });
  expect(selectUser(getGlobal(), chatId)).toBeDefined();
});

test("a draft that is sent during the load doesn't return", async () => {
  const thread: ThreadState = { draft: { text: { text: 'Perhaps we' } } };
  const byChatId = { 1000: { byId: {}, threadsById: { [-1]: thread } } };
  setGlobal(makeReadyGlobal({ chats: [makeChat({ id: '1000' })], messages: { byChatId, sponsoredByChatId: {} } }));
  serveDialogs({ active: [{ id: '1000', date: 3, draft: thread.draft }], archived: [] }, (count) => {
    // The answer still contains the draft that was just cleared. It was also there when the
    // request began and is gone now, so the loaded draft is outdated and the stored state, no
    // draft, stays.
    if (count === 1) actions.clearDraft({ chatId: '1000', isLocalOnly: true });
  });

  await loadAll();
  expect(selectDraft(getGlobal(), '1000', -1)).toBeUndefined();
});

test('if no chats can be loaded, the user can try again until it works', async () => {
  vi.useFakeTimers();
  answerCalls({ fetchChats: async () => undefined });
  actions.loadAllChats({ listType: 'active', shouldReplace: true });
  const readNotifications = () => selectTabRecord(getGlobal()).notifications;
  // The pauses grow by 50 ms from 0, so the tenth failure and its pause are over after 50 × (0 + 1
  // + … + 9) = 2250 ms. Further failures add no second offer, as it is made only at exactly ten.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(readNotifications()).toMatchObject([{ action: { action: 'sync' } }]);

  serveDialogs({ active: makeDialogs(3), archived: [] });
  // The load is still running, so nobody has to press the button. After 10 seconds it is in a
  // pause of 1000 ms that ends at 10.5 seconds. The next attempt succeeds and withdraws the offer,
  // which would otherwise last a day.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(readNotifications()).toEqual([]);
});
