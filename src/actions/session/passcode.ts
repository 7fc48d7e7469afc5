import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { keepOpenList } from '../../app/page/locationHash';
import {
  areStoredEntriesWhole,
  changePasscode,
  clearEncryptedSession,
  type DecryptedSession,
  decryptSessionByPasscode,
  forgetPasscode,
} from '../../app/session/passcode';
import { clearStoredSession } from '../../app/session/sessionStorage';
import { shareSecrets } from '../../app/tabs';
import { addBeforeUnloadCallback, addUnloadGuard } from '../../framework';
import { addActionHandler, addGlobalListener, getGlobal, setGlobal } from '../../global';
import { migrateCachedGlobal, saveGlobalToCache, serializeGlobalForCache } from '../../global/cache';
import { readCurrentTabId } from '../../global/currentTabId';
import { DEFAULT_GLOBAL_STATE } from '../../global/initialState';
import { clearPasscodeSettings, updatePasscodeSettings, writeTabState } from '../../global/reducers';
import { selectCurrentMessageList } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { deepClone } from '../../shared/collections';
import { SettingsScreens } from '../../shared/enums';
import { sleep } from '../../shared/schedulers';
import { hasUnkeptFiles, keepFilesAnew } from '../messages/filesOnTheirWay';
import { describeSession, restoreSession } from './session';
import { describeStartList } from './startUp';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    setPasscode: { passcode: string; tabId?: number };
    clearPasscode: undefined;
    decryptSession: { passcode: string };
    unlockScreen: DecryptedSession;
    logInvalidUnlockAttempt: undefined;
    resetInvalidUnlockAttempts: undefined;
    setPasscodeError: { error: string };
    clearPasscodeError: undefined;
    /** Called before the page opens another edition of the app, which needs the session. */
    skipLockOnUnload: undefined;
  }
}

const MAX_INVALID_ATTEMPTS = 5;
const INVALID_ATTEMPTS_TIMEOUT_MS = 15000;
/** Limits the wait, because the other window may be in the background, where timers are delayed, or closed. */
const MAX_CLEARING_MS = 2000;
const CLEARING_CHECK_MS = 50;

let shouldSkipLockOnUnload = false;

addBeforeUnloadCallback(() => {
  const { passcode, byTabId } = getGlobal();
  const isLastTab = Object.keys(byTabId).length === 1;
  if (passcode.hasPasscode && isLastTab && !shouldSkipLockOnUnload && areStoredEntriesWhole()) clearStoredSession();
});

addUnloadGuard(hasUnkeptFiles);

// If another tab has disabled the passcode, this one must stop encrypting, since nobody could decrypt its data.
let hadPasscode = false;
addGlobalListener(({ passcode: { hasPasscode = false } }) => {
  if (hadPasscode && !hasPasscode) forgetPasscode();
  hadPasscode = hasPasscode;
});

// Another tab may lock and unlock the screen. Then this tab has
// to forget the key as well, and to restore its own open list.
let wasScreenLocked = false;
addGlobalListener(({ passcode: { isScreenLocked = false, hasPasscode } }) => {
  if (isScreenLocked === wasScreenLocked) return;
  wasScreenLocked = isScreenLocked;

  const global = getGlobal();
  const openList = selectCurrentMessageList(global);
  if (isScreenLocked) {
    forgetPasscode();
    // If the page has just loaded, its tab has no record yet.
    if (readCurrentTabId() in global.byTabId) keepOpenList(openList);
  } else if (hasPasscode && !openList) {
    setGlobal(writeTabState(global, describeStartList() ?? {}));
  }
});

addActionHandler('setPasscode', async (global, actions, { passcode, tabId }) => {
  const { PasscodeCongratulations, PasscodeEnabled, PasscodeDisabled } = SettingsScreens;
  setGlobal(updatePasscodeSettings(global, { isLoading: true }));

  const current = getGlobal();
  const withPasscode = updatePasscodeSettings(current, { hasPasscode: true, error: undefined, isLoading: false });
  try {
    await changePasscode(passcode, describeSession(current), serializeGlobalForCache(withPasscode));
  } catch {
    setGlobal(updatePasscodeSettings(getGlobal(), { isLoading: false }));
    actions.showNotification({ message: translate('Failed to set passcode'), tabId });
    // If there was an earlier passcode, it is still valid.
    const screen = current.passcode.hasPasscode ? PasscodeEnabled : PasscodeDisabled;
    actions.requestNextSettingsScreen({ screen, tabId });
    return;
  }

  // Otherwise the browser may delete the encrypted account when the disk is full.
  if (!current.passcode.hasPasscode) void navigator.storage?.persist?.().catch(() => {});
  shareSecrets();
  setGlobal(updatePasscodeSettings(getGlobal(), { hasPasscode: true, error: undefined, isLoading: false }));
  saveGlobalToCache(true);
  // Shown at the end, because the user may close the page as soon as this screen appears.
  actions.requestNextSettingsScreen({ screen: PasscodeCongratulations, tabId });
  keepFilesAnew();
});

addActionHandler('clearPasscode', (global) => {
  setGlobal(clearPasscodeSettings(global));
  // The unencrypted copy has no chats yet, so it is replaced before the page can be closed.
  saveGlobalToCache();
  void clearEncryptedSession();
  keepFilesAnew();
});

addActionHandler('decryptSession', async (_global, actions, { passcode }) => {
  try {
    actions.unlockScreen(await decryptSessionByPasscode(passcode));
  } catch {
    actions.logInvalidUnlockAttempt();
  }
});

addActionHandler('unlockScreen', async (_global, actions, { sessionJson, globalJson }) => {
  await waitUntilCleared();
  const { byTabId, passcode } = getGlobal();
  if (!passcode.isScreenLocked) return; // the screen was unlocked twice, or in another window

  restoreSession(sessionJson);
  const unlocked = { ...(JSON.parse(globalJson) as GlobalState), byTabId };
  migrateCachedGlobal(unlocked, deepClone(DEFAULT_GLOBAL_STATE));
  setGlobal(
    updatePasscodeSettings(unlocked, {
      isScreenLocked: false,
      error: undefined,
      invalidAttemptsCount: 0,
      timeoutUntil: undefined,
    }),
  );

  shareSecrets();
  for (const { id, isMasterTab } of Object.values(byTabId)) actions.init({ tabId: id, isMasterTab });
  // Locking first sends a request, and then stops the client. Without a connection, the client may still be running.
  void callApi('destroy', true);
  actions.initApi();
});

/**
 * The window that has locked the screen clears the global a moment later.
 * Unlocking has to wait for that, because it would also clear the restored chats.
 */
async function waitUntilCleared() {
  for (let ms = 0; getGlobal().currentUserId && ms < MAX_CLEARING_MS; ms += CLEARING_CHECK_MS) {
    await sleep(CLEARING_CHECK_MS);
  }
}

addActionHandler('logInvalidUnlockAttempt', (global) => {
  const invalidAttemptsCount = (global.passcode.invalidAttemptsCount ?? 0) + 1;
  const timeoutUntil =
    invalidAttemptsCount >= MAX_INVALID_ATTEMPTS ? Date.now() + INVALID_ATTEMPTS_TIMEOUT_MS : undefined;
  return updatePasscodeSettings(global, { invalidAttemptsCount, timeoutUntil });
});

addActionHandler('resetInvalidUnlockAttempts', (global) =>
  updatePasscodeSettings(global, { invalidAttemptsCount: 0, timeoutUntil: undefined }),
);

addActionHandler('setPasscodeError', (global, _actions, { error }) => updatePasscodeSettings(global, { error }));

addActionHandler('clearPasscodeError', (global) => updatePasscodeSettings(global, { error: undefined }));

addActionHandler('skipLockOnUnload', () => {
  shouldSkipLockOnUnload = true;
});
