import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { hasRecordStoreMirror, startApiConnector } from '../../app/apiConnector';
import { unsubscribeFromPush } from '../../app/notifications';
import { checkStoredAccount } from '../../app/session';
import { clearEncryptedSession, decryptSessionWithCurrentKey, getPasscodeKey } from '../../app/session/passcode';
import { addBeforeLockCallback } from '../../app/session/screenLock';
import { clearStoredSession, loadStoredSession, storeSession } from '../../app/session/sessionStorage';
import { setErrorHandler } from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import { startGlobalCaching, stopGlobalCaching } from '../../global/cache';
import { readCurrentTabId } from '../../global/currentTabId';
import { clearGlobalForLockScreen, updatePasscodeSettings, writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { MessageListEntry } from '../../global/types';
import { ExposedPromise } from '../../shared/schedulers';
import { readServerTimeOffset, storeServerTimeOffset } from '../../shared/serverTime';
import '..';
import { queueMessages } from '../messages/outbox';
import '../settings/screens';

vi.mock('../../app/notifications', async (importOriginal) => ({
  ...(await importOriginal<typeof import('../../app/notifications')>()),
  // Mocked, because it waits for the browser, which ignores fake timers.
  unsubscribeFromPush: vi.fn(async () => {}),
}));
vi.mock('../../app/apiConnector', () => {
  const doNothing = () => {};
  return {
    startApiConnector: vi.fn(async () => {}),
    callWorkerDirect: vi.fn(async () => {}),
    cancelApiProgress: doNothing,
    toggleWorkerDebugMode: doNothing,
    handleWorkerMethodResponse: doNothing,
    handleWorkerMethodCallback: doNothing,
    applyRecordStoreMirrorUpdate: doNothing,
    replaceRecordStoreMirror: doNothing,
    hasRecordStoreMirror: vi.fn(() => true),
    waitForMaster: doNothing,
  };
});

const session = { mainDcId: 2, keys: { 2: 'aa' }, hashes: { 2: 'bb' } };
const actions = getActions();
const getPasscode = () => getGlobal().passcode;
const refuseWrites = () => vi.spyOn(Cache.prototype, 'put').mockRejectedValue(new Error('QuotaExceededError'));

beforeEach(async () => {
  answerCalls();
  vi.mocked(startApiConnector).mockReset();
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  setErrorHandler(() => {});
  localStorage.clear();
  await clearEncryptedSession();
  storeSession(session, '7');
  setGlobal(
    makeGlobal({
      authState: 'authorizationStateReady',
      currentUserId: '7',
      users: [makeUser({ id: '7', firstName: 'Ann' })],
      byTabId: { [readCurrentTabId()]: makeTab({ isMasterTab: true }) },
    }),
  );
});
afterEach(() => vi.restoreAllMocks());

async function setPasscode(passcode: string) {
  actions.setPasscode({ passcode });
  await vi.waitFor(() => expect(getPasscode().isLoading).toBe(false));
}

test('the window in which the user is tells of a refused request, or every window if they are in none', () => {
  const error = { message: 'Not today' };
  for (const isSecondBlurred of [false, true]) {
    const byTabId = Object.fromEntries(
      [true, isSecondBlurred].map((isBlurred, id) => [id, makeTab({ id, isBlurred })]),
    );
    setGlobal({ ...getGlobal(), byTabId });
    actions.apiUpdate({ '@type': 'error', error });
    const dialogs = Object.values(getGlobal().byTabId).map((tab) => tab.dialogs);
    expect(dialogs).toEqual([isSecondBlurred ? [error] : [], [error]]);
  }
});

test('a locked screen keeps the account encrypted until the passcode is entered', async () => {
  await setPasscode('1234');
  const messageLists: MessageListEntry[] = [{ chatId: '5', threadId: -1, type: 'thread' }];
  setGlobal(writeTabState(getGlobal(), { messageLists }));
  const stopFollowing = addBeforeLockCallback(() => actions.setSettingOption({ messageTextSize: 20 }));
  actions.lockScreen();
  stopFollowing();
  await vi.waitFor(() => expect(getGlobal().currentUserId).toBeUndefined());
  expect(getPasscode().isScreenLocked).toBe(true);
  expect(loadStoredSession()).toBeUndefined();
  await vi.waitFor(() => expect(getCalls('destroy')).toEqual([[true]]));

  const before = Date.now();
  for (let attempt = 1; attempt <= 5; attempt++) {
    expect(getPasscode().timeoutUntil).toBeUndefined();
    actions.decryptSession({ passcode: '1235' });
    await vi.waitFor(() => expect(getPasscode().invalidAttemptsCount).toBe(attempt));
  }
  expect(getPasscode().timeoutUntil! - before).toBeGreaterThanOrEqual(15_000);

  actions.decryptSession({ passcode: '1234' });
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  expect(getPasscode()).toMatchObject({ hasPasscode: true, isScreenLocked: false, invalidAttemptsCount: 0 });
  expect(getGlobal().users.byId[7].firstName).toBe('Ann');
  expect(getGlobal().settings.byKey.messageTextSize).toBe(20);
  expect(selectTabRecord(getGlobal()).messageLists).toEqual(messageLists);
  expect(loadStoredSession()).toEqual(session);
});

test('unlocking the screen while another window is still clearing the global restores the chats', async () => {
  await setPasscode('1234');
  const locked = updatePasscodeSettings(getGlobal(), { isScreenLocked: true });
  setGlobal(locked);
  await vi.waitFor(() => expect(getPasscodeKey()).toBeUndefined());
  actions.decryptSession({ passcode: '1234' });
  await vi.waitFor(() => expect(getPasscodeKey()).toBeDefined());
  setGlobal(clearGlobalForLockScreen(locked));
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  expect(getGlobal().users.byId[7].firstName).toBe('Ann');
});

test('unsent messages are encrypted at once, since there is no time for it when the page closes', async () => {
  startGlobalCaching();
  onTestFinished(stopGlobalCaching);
  await setPasscode('1234');
  queueMessages([{ chat: makeChat({ id: '5' }), text: 'Wait for me' }]);
  await expect
    .poll(async () => Object.values(JSON.parse((await decryptSessionWithCurrentKey()).globalJson).outbox))
    .toMatchObject([{ chatId: '5', message: { text: 'Wait for me' } }]);
});

test('a tab returns to its own message list after another one has locked and unlocked the screen', async () => {
  const messageLists: MessageListEntry[] = [{ chatId: '5', threadId: -1, type: 'thread' }];
  setGlobal(writeTabState(getGlobal(), { messageLists }));
  for (const isScreenLocked of [true, false]) {
    const passcode = { hasPasscode: true, isScreenLocked };
    setGlobal({ ...getGlobal(), passcode });
    await Promise.resolve();
    if (isScreenLocked) setGlobal(writeTabState(getGlobal(), { messageLists: [] }));
  }
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).messageLists).toEqual(messageLists));

  setGlobal({ ...getGlobal(), passcode: { hasPasscode: true, isScreenLocked: true } });
  await Promise.resolve();
  // The user has forgotten the passcode and signed out.
  setGlobal({ ...writeTabState(getGlobal(), { messageLists: [] }), passcode: {} });
  await Promise.resolve();
  expect(selectTabRecord(getGlobal()).messageLists).toEqual([]);
});

test('the screen stays unlocked if encryption fails, unless an earlier encrypted copy exists', async () => {
  refuseWrites();
  actions.lockScreen();
  await vi.waitFor(() => expect(console.error).toHaveBeenCalled());
  expect(getPasscode().isScreenLocked).toBeFalsy();
  expect(loadStoredSession()).toEqual(session);

  vi.mocked(Cache.prototype.put).mockRestore();
  await setPasscode('1234');
  refuseWrites();
  actions.lockScreen();
  await vi.waitFor(() => expect(getPasscode().isScreenLocked).toBe(true));
  actions.decryptSession({ passcode: '1234' });
  await vi.waitFor(() => expect(loadStoredSession()).toEqual(session));
});

test('a page that starts with a passcode starts locked, also after a plain reload', async () => {
  await setPasscode('1234');
  setGlobal({ ...getGlobal(), byTabId: {} });
  actions.initShared();
  actions.init();
  expect(getPasscode()).toMatchObject({ hasPasscode: true, isScreenLocked: true });
  expect(loadStoredSession()).toBeUndefined();
});

test.each([
  ['crashed', () => {}],
  ['was closed', clearStoredSession],
])("a page that %s starts locked, even if the browser can't read the encrypted account at first", async (_, end) => {
  await setPasscode('1234');
  end();
  const match = vi.spyOn(Cache.prototype, 'match').mockRejectedValue(new DOMException('broken', 'UnknownError'));
  setGlobal({ ...getGlobal(), byTabId: {} });
  const storedAccount = await checkStoredAccount();
  match.mockRestore();

  actions.initShared(storedAccount);
  actions.init();
  expect(getPasscode()).toMatchObject({ hasPasscode: true, isScreenLocked: true });
  actions.decryptSession({ passcode: '1234' });
  await vi.waitFor(() => expect(loadStoredSession()).toEqual(session));
});

test('a passcode that was set just before a crash outlasts a moment in which nothing can be read', async () => {
  await setPasscode('1234');
  localStorage.removeItem('pv-global-state');
  const match = vi.spyOn(Cache.prototype, 'match');
  for (let read = 1; read <= 4; read++) match.mockRejectedValueOnce(new DOMException('broken', 'UnknownError'));
  setGlobal({ ...getGlobal(), byTabId: {} });
  actions.initShared(await checkStoredAccount());
  expect(getPasscode()).toMatchObject({ hasPasscode: true, isScreenLocked: true });
});

test.each([
  ['crashed', () => {}],
  ['was closed', clearStoredSession],
])('if the browser loses the encrypted account of a page that %s, the user signs in again', async (_, end) => {
  await setPasscode('1234');
  end();
  for (const name of await caches.keys()) await caches.delete(name);
  setGlobal({ ...getGlobal(), byTabId: {} });
  actions.initShared(await checkStoredAccount());
  expect(getGlobal()).toMatchObject({ isAccountLost: true, passcode: {}, users: { byId: {} } });
  expect(loadStoredSession()).toBeUndefined();
});

test('disabling the passcode keeps the account even if the page crashes directly afterwards', async () => {
  await setPasscode('1234');
  actions.clearPasscode();
  setGlobal({ ...getGlobal(), byTabId: {} });
  actions.initShared();
  expect(getPasscode()).toEqual({});
  expect(loadStoredSession()).toEqual(session);
});

test.each([
  ['beside the chat', 1400, true],
  ['not where it would cover the chat', 1200, false],
])('the next visit shows the open profile again: %s', async (_, width, isShown) => {
  await page.viewport(width, 800);
  setGlobal({ ...getGlobal(), byTabId: {}, lastIsChatInfoShown: true });
  actions.init();
  expect(selectTabRecord(getGlobal()).isChatInfoShown).toBe(isShown);
});

test('signing out leaves no data for the next account', async () => {
  await setPasscode('1234');
  const names = ['pv-media', 'pv-media-avatars', 'pv-media-progressive', 'pv-custom-bg', 'pv-lang-packs-v28'];
  for (const name of [...names, 'pv-lang-packs-v29']) await caches.open(name);

  actions.signOut({ forceInitApi: true });
  // Everything has been removed at once, because the page may be closed now.
  expect([loadStoredSession(), localStorage['pv-global-state']]).toEqual([undefined, undefined]);
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  expect(getCalls('destroy')).toEqual([[]]);
  const { authState, currentUserId, passcode, users } = getGlobal();
  expect([authState, currentUserId, passcode, users.byId]).toEqual([undefined, undefined, {}, {}]);
  expect(Object.keys(localStorage).filter((key) => /^(dc|user_auth|pv-global-state)/.test(key))).toEqual([]);
  await vi.waitFor(async () =>
    expect(new Set(await caches.keys())).toEqual(new Set(['pv-lang-packs-v29', 'pv-removed-sessions'])),
  );
});

test('a tab stops encrypting when another one has disabled the passcode', async () => {
  await setPasscode('1234');
  await vi.waitFor(() => expect(getPasscodeKey()).toBeDefined());
  await Promise.resolve();
  setGlobal({ ...getGlobal(), passcode: {} });
  await vi.waitFor(() => expect(getPasscodeKey()).toBeUndefined());
});

test.each([
  ['was the only one with the session', false],
  ['was signing out', true],
])('the chats are removed with a window that %s, before another account signs in', async (_what, isLoggingOut) => {
  if (!isLoggingOut) clearStoredSession();
  setGlobal({ ...getGlobal(), isLoggingOut, loggingOutTabId: 5, byTabId: { [readCurrentTabId()]: makeTab() } });
  actions.switchMultitabRole({ isMasterTab: true });
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  expect([getGlobal().currentUserId, getGlobal().users.byId]).toEqual([undefined, {}]);
});

test('unlocking the screen before the old client has ended starts a new client', async () => {
  await setPasscode('1234');
  const unsubscribing = new ExposedPromise();
  vi.mocked(unsubscribeFromPush).mockReturnValueOnce(unsubscribing.promise);
  actions.lockScreen();
  await vi.waitFor(() => expect(getPasscode().isScreenLocked).toBe(true));
  actions.decryptSession({ passcode: '1234' });
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  const endsCount = getCalls('destroy').length;
  unsubscribing.resolve();
  await callsAnswered();
  expect(getCalls('destroy')).toHaveLength(endsCount);
});

test("media is removed if the user doesn't stay signed in", async () => {
  for (const isSignedIn of [true, false]) {
    if (!isSignedIn) clearStoredSession();
    await caches.open('pv-media');
    setGlobal({ ...getGlobal(), authState: undefined, byTabId: {} });
    actions.initShared();
    await vi.waitFor(async () => expect(await caches.has('pv-media')).toBe(isSignedIn));
  }
});

test('a connection that fails at each start is retried with growing pauses', async () => {
  vi.useFakeTimers();
  const starts: number[] = [];
  vi.mocked(startApiConnector).mockImplementation(async (update) => {
    starts.push(Date.now());
    update({ '@type': 'updateConnectionState', connectionState: 'connectionStateBroken' });
  });
  actions.initApi();
  await vi.advanceTimersByTimeAsync(100_000);
  vi.useRealTimers();
  const pauses = starts.slice(1).map((time, index) => Math.round((time - starts[index]) / 1000));
  expect(pauses).toEqual([0, 1, 2, 4, 8, 16, 30, 30]);
});

test('only one tab can sign in, and all become active afterwards', () => {
  const other = makeTab({ id: 5, isMasterTab: true });
  setGlobal({ ...getGlobal(), authState: 'authorizationStateWaitQrCode', byTabId: { 5: other } });
  actions.init();
  expect(getGlobal().byTabId[5].isInactive).toBe(true);
  expect(getGlobal().byTabId[readCurrentTabId()].isInactive).toBeFalsy();

  actions.apiUpdate({ '@type': 'updateAuthorizationState', authorizationState: 'authorizationStateReady' });
  expect(getGlobal().byTabId[5].isInactive).toBe(false);
});

test("a tab that is the master for a moment doesn't leave the others without a connection", async () => {
  const connectionState = 'connectionStateReady';
  answerCalls({
    reportConnection: async () => actions.apiUpdate({ '@type': 'updateConnectionState', connectionState }),
  });
  setGlobal({ ...getGlobal(), connectionState, byTabId: { [readCurrentTabId()]: makeTab() } });

  actions.switchMultitabRole({ isMasterTab: true });
  await vi.waitFor(() => expect(getGlobal().connectionState).toBe('connectionStateConnecting'));
  actions.switchMultitabRole({ isMasterTab: false });
  await vi.waitFor(() => expect(getGlobal().connectionState).toBe(connectionState));
});

test.each([true, false])('a tab that takes the lead needs no sync if it has the records (%s)', async (has) => {
  vi.mocked(hasRecordStoreMirror).mockReturnValueOnce(has);
  setGlobal({ ...getGlobal(), isSynced: true, byTabId: { [readCurrentTabId()]: makeTab() } });
  actions.switchMultitabRole({ isMasterTab: true });
  await vi.waitFor(() => expect(startApiConnector).toHaveBeenCalledOnce());
  expect(getGlobal().isSynced).toBe(has);
});

test("all tabs use the server's time, which only the master receives", async () => {
  actions.apiUpdate({ '@type': 'updateServerTimeOffset', serverTimeOffset: 3600 });
  storeServerTimeOffset(0);
  onTestFinished(() => storeServerTimeOffset(0));
  setGlobal({ ...getGlobal() });
  await vi.waitFor(() => expect(readServerTimeOffset()).toBe(3600));
});

test('a link to the test servers only applies if nobody is signed in', async () => {
  const { href } = window.location;
  window.history.replaceState(null, '', '?test');
  storeSession({ ...session, isTest: false }, '7');
  for (const isTest of [false, true]) {
    actions.initApi();
    await vi.waitFor(() => expect(vi.mocked(startApiConnector).mock.lastCall?.[1]).toMatchObject({ isTest }));
    clearStoredSession();
  }
  window.history.replaceState(null, '', href);
});

test('a user whose session finds no room in the storage hears of it once', () => {
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  for (let update = 1; update <= 2; update++) actions.saveSession({ sessionData: session, userId: '7' });
  const messages = selectTabRecord(getGlobal()).notifications.map(({ message }) => message);
  expect(messages).toEqual([expect.stringMatching(/storage .+ is full/)]);
});
