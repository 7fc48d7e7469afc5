/*
 * Checks in a browser what the cache writes to `localStorage` and what the next start gets back. A
 * test sets a global, saves it directly or through a page event, and then reads the stored text or
 * loads it over the default state. Two mocks stand in for the session, so a test decides whether
 * somebody is signed in and whether encryption fails. Saves by events need caching to be started
 * first, by loading or by `saveSession`. The tests share the storage and the listeners, which are
 * therefore cleared after each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { pageUpdated } from '../../../test/page';
import { runWhenIdle, startHeavyAnimation } from '../../framework';
import { ARCHIVED_FOLDER_ID, CHAT_MAIN_THREAD_ID, GLOBAL_STATE_CACHE_KEY } from '../../shared/constants';
import type { AppChat } from '../../shared/types';
import { getActions, getGlobal, setGlobal } from '..';
import { getOrderedChatIds } from '../folderManager';
import { DEFAULT_GLOBAL_STATE, PERFORMANCE_PRESET_MEDIUM } from '../initialState';
import type { GlobalState } from '../types';
import { initGlobalCache, loadCachedGlobal, saveGlobalToCache, stopGlobalCaching } from '.';
import { isWorthCaching } from './cacheRules';

const hasStoredSession = vi.fn(() => true);
const encryptSession = vi.fn((_session?: string, _global?: string) => Promise.resolve());
// Also registers the handlers of `saveSession` and `reset`, which some tests call as actions.
initGlobalCache({ hasStoredSession, encryptSession });

const readStored = () => localStorage.getItem(GLOBAL_STATE_CACHE_KEY);
const store = (text: string) => localStorage.setItem(GLOBAL_STATE_CACHE_KEY, text);
/**
 * The blur listener saves at once, without the pause and the wait for an idle moment that changes
 * of the global go through.
 */
const loseFocus = () => window.dispatchEvent(new Event('blur'));

/**
 * Needs no listeners, since it saves directly. Loading starts the caching, however, so
 * `stopGlobalCaching` has to follow.
 */
function saveAndLoad(global: GlobalState) {
  setGlobal(global);
  saveGlobalToCache();
  return loadCachedGlobal(DEFAULT_GLOBAL_STATE)!;
}

// The cache saves every few seconds. A real timer could save in the middle of another test.
vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
/**
 * Has to be at least as long as the throttle of the cache, or the save is not yet due.
 */
const SAVE_PAUSE_MS = 5000;
const ANIMATION_MS = 60_000;

beforeEach(() => {
  // Failed storage access is logged rather than thrown. The spy keeps the output quiet and lets a
  // test look at the logged error.
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
});

afterEach(() => {
  // Without this, the listeners would save the global of the next test, and the last saved global
  // would still count as cached.
  stopGlobalCaching();
  localStorage.clear();
  vi.restoreAllMocks();
});

test('keeps the user and the first others up to the limit', () => {
  const users = Array.from({ length: 600 }, (_, index) => makeUser({ id: String(index + 1) }));
  const { byId } = saveAndLoad(makeGlobal({ users, currentUserId: '600' })).users;
  // The current user is taken first, then 1 to 499 fill the limit of 500. "600" still comes last
  // here, because objects list integer keys in ascending order.
  expect(Object.keys(byId)).toEqual([...Array.from({ length: 499 }, (_, index) => String(index + 1)), '600']);
});

test("doesn't store join requests", () => {
  const joinRequests = [{ userId: '7', date: 1 }];
  const chats = [makeChat({ id: '-1', title: 'Garden', joinRequests })];
  expect(saveAndLoad(makeGlobal({ chats })).chats.byId['-1']).toEqual(makeChat({ id: '-1', title: 'Garden' }));
});

test('keeps chats with unsent messages, even beyond the limit', () => {
  const chats = Array.from({ length: 201 }, (_, index) => makeChat({ id: String(index + 1) }));
  // In plain order, the chats 1 to 200 would fill the limit. Chats of the outbox are taken before
  // those, so 201 gets a place.
  const outbox = { 5: { chatId: '201', randomIds: ['5'], message: { text: 'Hello' } } };
  expect(saveAndLoad(makeGlobal({ chats, outbox })).chats.byId).toHaveProperty('201');
});

test('only lists stored chats, including some of the archive', async () => {
  // The count is part of the id, which keeps the two lists apart: "-3000" is the first active
  // chat, "-200" the first archived one. The falling dates keep the chats in the order of their
  // index.
  const makeChats = (count: number, fields?: Partial<AppChat>) =>
    Array.from({ length: count }, (_, i) => makeChat({ id: `-${count}${i}`, creationDate: count - i, ...fields }));
  const [active, archived] = [makeChats(300), makeChats(20, { folderId: 1 })];
  const ids = (chats: AppChat[]) => chats.map(({ id }) => id);
  const global = makeGlobal({ chats: [...active, ...archived] });
  const listIds = { active: ids(active), archived: ids(archived) };
  setGlobal({ ...global, chats: { ...global.chats, listIds } });
  // The cache takes its order from the folder manager, which may follow the global with a delay.
  await vi.waitFor(() => expect(getOrderedChatIds(ARCHIVED_FOLDER_ID)).toHaveLength(20));

  const { chats } = saveAndLoad(getGlobal());
  // The first 5 archived chats are taken before the active ones, which leaves 195 of the 200
  // places. The other 15 archived chats find no room.
  expect(chats.listIds).toEqual({ active: ids(active).slice(0, 195), archived: ids(archived).slice(0, 5) });
  expect(Object.keys(chats.byId)).toHaveLength(200);
});

test('keeps visible and unsent messages of the open chat, without addresses of local files', () => {
  const chatId = '-1';
  // The fractional id marks a message that is not sent yet. It has to survive although no viewport
  // contains it.
  const messages = [1, 2, 3, 1.000001].map((id) => makeMessage({ id, chatId, senderId: String(id) }));
  const photo = { id: '7', sizes: [] };
  const gif = { id: '8', mimeType: 'video/mp4', duration: 1, fileName: 'a', size: 1 };
  const thumbnail = { width: 1, height: 1, dataUri: 'blob:small' };
  // A blob address is valid only as long as the page that made it, so a stored one would lead
  // nowhere after a restart.
  messages[1].content = { photo: { ...photo, blobUrl: 'blob:large', thumbnail } };
  // With the viewport at 2 and 3, message 1 is to be dropped from the listed ids, too. The pinned
  // ids and outlying lists are not stored.
  const thread = { listedIds: [1, 2, 3], lastViewportIds: [2, 3], pinnedIds: [1], outlyingLists: [[7, 8]] };
  const threadInfo = { isCommentsInfo: false, chatId, threadId: 3, lastReadInboxMessageId: 3 } as const;
  const draft = { text: { text: 'written offline' }, isLocal: true };
  const tab = makeTab({
    messageLists: [{ chatId, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' }],
    tabThreads: { [chatId]: { [CHAT_MAIN_THREAD_ID]: { viewportIds: [2, 3] } } },
  });
  const restored = saveAndLoad(
    makeGlobal({
      chats: [makeChat({ id: chatId, lastMessage: messages[1] })],
      messages: makeHistory(chatId, messages, {
        [CHAT_MAIN_THREAD_ID]: thread,
        2: { listedIds: [3] },
        3: { listedIds: [3], threadInfo },
        4: { draft },
      }),
      scheduledMessages: { byChatId: { [chatId]: { byId: { 1: messages[0], 1.000001: messages[3] }, hash: 0 } } },
      outbox: { 5: { chatId, randomIds: ['5'], message: { gif: { ...gif, blobUrl: 'blob:gif' } } } },
      byTabId: { [tab.id]: tab },
    }),
  );
  expect(restored.outbox[5].message).toEqual({ gif });
  const sentPhoto = { ...messages[1], content: { photo } };
  expect(restored.chats.byId[chatId].lastMessage).toEqual(sentPhoto);
  // Message 1 is out of view and goes. Thread 2 has nothing but listed ids and disappears, while
  // thread 3 keeps its info and thread 4 its draft.
  expect(restored.messages.byChatId[chatId]).toEqual({
    byId: { 2: sentPhoto, 3: messages[2], 1.000001: messages[3] },
    threadsById: {
      [CHAT_MAIN_THREAD_ID]: { listedIds: [2, 3], lastViewportIds: [2, 3] },
      3: { threadInfo },
      4: { draft },
    },
  });
  expect(restored.scheduledMessages.byChatId[chatId].byId).toEqual({ 1.000001: messages[3] });
  expect(restored.byTabId).toEqual({});
});

test.each([
  ['a cut-off copy', '{"users":{"byId":{"1":'],
  ['an empty copy', 'null'],
])('ignores %s and saves again', (_, text) => {
  store(text);
  // The first text fails to parse, the second parses to something that is no record. Both are
  // removed from the storage, and loading goes on with the defaults.
  expect(loadCachedGlobal(DEFAULT_GLOBAL_STATE)).toEqual(DEFAULT_GLOBAL_STATE);
  expect(readStored()).toBeNull();

  setGlobal(makeGlobal({ currentUserId: '1' }));
  loseFocus();
  expect(loadCachedGlobal(DEFAULT_GLOBAL_STATE)?.currentUserId).toBe('1');
});

test('stores nothing after signing out in another window', () => {
  loadCachedGlobal(DEFAULT_GLOBAL_STATE);
  setGlobal(makeGlobal());
  // Has to come after loading, which asks for the session as well and would use up this answer.
  // Here the blur gets it and saves nothing.
  hasStoredSession.mockReturnValueOnce(false);
  loseFocus();
  expect(readStored()).toBeNull();
});

test('converts the copy of an earlier version', () => {
  const old = {
    settings: { byKey: { animationLevel: 1, theme: 'dark' } },
    appConfig: { hash: 5, peerColors: {}, darkPeerColors: {} },
    availableReactions: [{ reaction: '👍', title: 'Thumbs up' }],
    chats: { byId: { '-1': makeChat({ id: '-1' }) }, fullInfoById: null },
    stories: null,
    trustedBotIds: {},
  };
  store(JSON.stringify(old));
  const global = loadCachedGlobal(DEFAULT_GLOBAL_STATE)!;

  // The old level 1 becomes the medium preset. Below, fields that are missing or null get their
  // defaults, while values such as the theme stay.
  expect(global.settings.performance).toEqual(PERFORMANCE_PRESET_MEDIUM);
  expect(global.settings.byKey).toMatchObject({ theme: 'dark', messageSendKeyCombo: 'enter' });
  expect(global.appConfig).toEqual({ hash: 5, limits: expect.objectContaining({ channels: [500, 1000] }) });
  expect(global.availableReactions?.[0].reaction).toEqual({ emoticon: '👍' });
  expect(global.chats).toEqual({ ...DEFAULT_GLOBAL_STATE.chats, byId: old.chats.byId });
  expect([global.stories, global.trustedBotIds]).toEqual([DEFAULT_GLOBAL_STATE.stories, []]);
});

test('works without a storage, and with a full one', async () => {
  setGlobal(makeGlobal({ currentUserId: '2'.repeat(100_000) }));
  // Leaves about 50,000 characters of a 5 Mi quota. The user id alone has 100,000 and is also part
  // of the reduced copy, so the second attempt fails as well.
  const room = 5 * 1024 * 1024 - 50_000;
  localStorage.setItem('other', 'x'.repeat(room));
  saveGlobalToCache();
  expect(readStored()).toBeNull();

  const fail = () => {
    throw new DOMException('Access is denied', 'SecurityError');
  };
  vi.spyOn(Storage.prototype, 'getItem').mockImplementation(fail);
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(fail);
  saveGlobalToCache();
  expect(loadCachedGlobal(DEFAULT_GLOBAL_STATE)).toEqual(DEFAULT_GLOBAL_STATE);

  const error = new Error('Failed to save to cache');
  // The first rejection leads to a retry with the reduced copy, and the second one is logged. With
  // a single rejection, the retry would succeed silently.
  encryptSession.mockRejectedValueOnce(error).mockRejectedValueOnce(error);
  setGlobal(makeGlobal({ passcode: { hasPasscode: true } }));
  saveGlobalToCache();
  // The plain copy fails synchronously and is logged before, so the error of the encryption is the
  // last one.
  await vi.waitFor(() => expect(console.error).toHaveBeenLastCalledWith('[cache]', error));
});

test("keeps the user's own changes if the storage is too small for all messages", () => {
  const chatId = '-1';
  const [received, unsent] = [1, 1.000001].map((id) => makeMessage({ id, chatId }));
  // About 6.3 million characters exceed the quota of about 5.2 million, so the complete copy fails
  // and the reduced one is stored.
  received.content = { text: { text: 'x'.repeat(6 * 1024 * 1024) } };
  const draft = { text: { text: 'Dear Ben' } };
  const threadsById = { [CHAT_MAIN_THREAD_ID]: { listedIds: [1], lastViewportIds: [1], draft } };
  const readMarks = { [chatId]: { chatId, threadId: CHAT_MAIN_THREAD_ID, maxId: 1 } };
  const restored = saveAndLoad(
    makeGlobal({
      chats: [makeChat({ id: chatId, lastMessage: received })],
      messages: makeHistory(chatId, [received, unsent], threadsById),
      readMarks,
    }),
  );
  expect(restored.readMarks).toEqual(readMarks);
  // The received message can be loaded again and is left out. The unsent one and the draft exist
  // nowhere else.
  expect(restored.messages.byChatId[chatId]).toEqual({
    byId: { 1.000001: unsent },
    threadsById: { [CHAT_MAIN_THREAD_ID]: { draft } },
  });
});

test("keeps the user's own changes in a full storage with a passcode, too", async () => {
  const chats = [makeChat({ id: '-1', title: 'Secret plans' })];
  const readMarks = { '-1': { chatId: '-1', threadId: CHAT_MAIN_THREAD_ID, maxId: 77 } };
  setGlobal(makeGlobal({ chats, readMarks, passcode: { hasPasscode: true } }));
  // Forgets the calls of earlier tests, so that the two calls below are the complete copy and its
  // reduced retry.
  encryptSession.mockClear();
  encryptSession.mockRejectedValueOnce(new Error('Failed to save to cache'));
  saveGlobalToCache();
  await vi.waitFor(() => expect(encryptSession).toHaveBeenCalledTimes(2));
  expect(encryptSession.mock.lastCall?.[1]).toContain('"maxId":77');
  expect(encryptSession.mock.lastCall?.[1]).not.toContain('Secret plans');
});

test('with a passcode, only stores the data of the lock screen unencrypted', () => {
  const chats = [makeChat({ id: '-1', title: 'Secret plans' })];
  const passcode = { hasPasscode: true, error: 'Wrong passcode' };
  setGlobal(makeGlobal({ chats, passcode, recentlyFoundChatIds: ['-1'] }));
  saveGlobalToCache();
  expect(encryptSession.mock.lastCall?.[1]).toContain('Secret plans');
  // The error text is missing as well, since the rule for the passcode picks four fields and
  // `error` is not among them.
  expect(readStored()).not.toMatch(/Secret plans|"-1"|Wrong/);
  expect(loadCachedGlobal(DEFAULT_GLOBAL_STATE)?.passcode).toEqual({ hasPasscode: true });

  encryptSession.mockClear();
  setGlobal({ ...getGlobal(), passcode: { hasPasscode: true, isScreenLocked: true } });
  saveGlobalToCache();
  // While the screen is locked, just the plain copy is written, and the encrypted one stays as it
  // was.
  expect(encryptSession).not.toHaveBeenCalled();
});

test('saves until the user signs out', () => {
  // Loading gets this answer, returns nothing and leaves the caching stopped, so the blur has no
  // listener to reach.
  hasStoredSession.mockReturnValueOnce(false);
  expect(loadCachedGlobal(DEFAULT_GLOBAL_STATE)).toBeUndefined();
  loseFocus();
  expect(readStored()).toBeNull();

  getActions().saveSession({});
  // Caching runs now, but a global that is logging out is not saved. The next global shows that
  // the listeners do work.
  setGlobal(makeGlobal({ isLoggingOut: true }));
  loseFocus();
  expect(readStored()).toBeNull();

  setGlobal(makeGlobal());
  loseFocus();
  expect(readStored()).not.toBeNull();

  // Removes the copy and the listeners. If the listeners stayed, the blur would write the account
  // back.
  getActions().reset();
  loseFocus();
  expect(readStored()).toBeNull();
});

test('saves when a phone hides the page', () => {
  loadCachedGlobal(DEFAULT_GLOBAL_STATE);
  setGlobal(makeGlobal({ currentUserId: '1' }));
  // The event alone is not enough, as the listener also asks whether the page is hidden.
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(readStored()).toContain('"currentUserId":"1"');
});

test('saves after opening a chat, but not when somebody speaks in a call', () => {
  const global = makeGlobal({ currentUserId: '1' });
  expect(isWorthCaching(global)).toBe(true);
  // Fields are compared by identity. Group calls are never stored, so a new object there doesn't
  // count, but a new `byTabId` does because of the open chats.
  expect(isWorthCaching({ ...global, groupCalls: { byId: {} } }, global)).toBe(false);
  expect(isWorthCaching({ ...global, byTabId: {} }, global)).toBe(true);
});

test('saves changes from during an animation when it has ended', async () => {
  const waitForNextSave = async () => {
    vi.advanceTimersByTime(SAVE_PAUSE_MS);
    // The end of the pause merely queues the save for an idle moment. Waiting for a later idle
    // callback gives it time to run.
    await new Promise<void>((resolve) => runWhenIdle(resolve));
  };
  getActions().saveSession({});
  const endAnimation = startHeavyAnimation(ANIMATION_MS);
  setGlobal(makeGlobal());
  await pageUpdated();
  await waitForNextSave();
  expect(readStored()).toBeNull();

  // The first attempt found the animation running and put itself off by another pause. So the
  // second wait brings the save without a new change of the global.
  endAnimation();
  await waitForNextSave();
  expect(readStored()).not.toBeNull();
});
