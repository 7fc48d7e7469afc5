import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { closeAllNotifications, unsubscribeFromPush } from '../../app/notifications';
import { clearAppBadge } from '../../app/page/appBadge';
import { resetInitialLocationHash } from '../../app/page/locationHash';
import { clearLegacySession } from '../../app/session/legacySession';
import { canRestoreSession, clearEncryptedSession, encryptSession, forgetPasscode } from '../../app/session/passcode';
import { runBeforeLockCallbacks } from '../../app/session/screenLock';
import {
  clearStoredSession,
  getUnstoredSession,
  hasStoredSession,
  loadStoredSession,
  setUnstoredSession,
  storeSession,
} from '../../app/session/sessionStorage';
import { runWebSync } from '../../app/session/webSync';
import { handleError } from '../../framework';
import { addActionHandler, addGlobalListener, getActions, getGlobal, setGlobal } from '../../global';
import { dropCachedGlobal, serializeGlobalForCache } from '../../global/cache';
import { readCurrentTabId } from '../../global/currentTabId';
import { clearGlobalForLockScreen, updatePasscodeSettings } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import * as cacheApi from '../../shared/cacheStorage';
import {
  CUSTOM_BG_CACHE_NAME,
  KEPT_FILES_CACHE_NAME,
  LANG_CACHE_NAME,
  MEDIA_CACHE_NAME,
  MEDIA_CACHE_NAME_AVATARS,
  MEDIA_PROGRESSIVE_CACHE_NAME,
} from '../../shared/constants';
import { sleep } from '../../shared/schedulers';
import type { SessionData } from '../../shared/types';

const LOCK_SCREEN_CLEAR_DELAY = 200;

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    signOut: { forceInitApi?: boolean } | undefined;
    lockScreen: undefined;
  }
}

const MAX_STEP_MS = 3000;
const STORAGE_NOTICE_MS = 12_000;
const ACCOUNT_CACHE_NAMES = [
  MEDIA_CACHE_NAME,
  MEDIA_CACHE_NAME_AVATARS,
  MEDIA_PROGRESSIVE_CACHE_NAME,
  CUSTOM_BG_CACHE_NAME,
  KEPT_FILES_CACHE_NAME,
];

addActionHandler('saveSession', ({ passcode, isLoggingOut }, actions, { sessionData, userId }) => {
  if (passcode.isScreenLocked || isLoggingOut) return;
  if (!sessionData) {
    clearStoredSession();
    return;
  }
  const wasStored = !getUnstoredSession();
  storeSession(sessionData, userId);
  if (wasStored && getUnstoredSession()) {
    actions.showNotification({
      duration: STORAGE_NOTICE_MS,
      message: translate(
        "This browser's storage for the site is full, so you'll have to sign in again after a reload. Clearing the site's data helps.",
      ),
    });
  }
});

// If another tab signs out, this one must not use the session when it becomes the master.
let wasSignedIn = false;
addGlobalListener(({ authState }) => {
  const isSignedIn = authState === 'authorizationStateReady';
  if (wasSignedIn && !isSignedIn) setUnstoredSession(undefined);
  wasSignedIn = isSignedIn;
});

addActionHandler('signOut', async (global, actions, payload) => {
  // The stored data is removed before waiting for the server,
  // because many users close the page directly after signing out.
  setGlobal({ ...global, isLoggingOut: true, loggingOutTabId: readCurrentTabId() }, { forceOnHeavyAnimation: true });
  clearStoredSession();
  void clearEncryptedSession();
  dropCachedGlobal();
  resetInitialLocationHash();
  await tryStep(unsubscribeFromPush());
  await tryStep(callApi('destroy'));
  await tryStep(runWebSync(false));

  actions.reset();
  if (payload?.forceInitApi) actions.initApi();
});

addGlobalListener((global) => {
  const { isLoggingOut, loggingOutTabId, byTabId } = global;
  const isAbandoned = isLoggingOut && loggingOutTabId !== undefined && !(loggingOutTabId in byTabId);
  if (isAbandoned && selectTabRecord(global)?.isMasterTab) getActions().signOut({ forceInitApi: true });
});

addActionHandler('reset', ({ byTabId }, actions) => {
  clearStoredSession();
  void clearEncryptedSession();
  for (const name of getOldLangCacheNames()) void cacheApi.clear(name);
  void clearLegacySession();
  void closeAllNotifications();
  void clearAppBadge();

  actions.initShared({ force: true });
  // Before signing in, only the tab that was initialized last is
  // active. So the one that the user is looking at comes last.
  const isCurrent = ({ id }: { id: number }) => Number(id === readCurrentTabId());
  const tabs = Object.values(byTabId).sort((a, b) => isCurrent(a) - isCurrent(b));
  for (const { id, isMasterTab } of tabs) actions.init({ tabId: id, isMasterTab });
});

addActionHandler('initShared', ({ authState, passcode }) => {
  if (authState === 'authorizationStateReady' || passcode.hasPasscode || hasStoredSession(true)) return;
  // Nobody is signed in, so the media caches are cleared. They may have files
  // of users who didn't want to stay signed in and have closed the page.
  for (const name of ACCOUNT_CACHE_NAMES) void cacheApi.clear(name);
});

addActionHandler('lockScreen', async () => {
  runBeforeLockCallbacks();
  // Waits for the actions that the callbacks have called.
  await Promise.resolve();
  if (!(await encryptForLock(getGlobal()))) return;

  forgetPasscode();
  clearStoredSession();
  void closeAllNotifications();
  void clearAppBadge();
  setGlobal(
    updatePasscodeSettings(getGlobal(), { isScreenLocked: true, invalidAttemptsCount: 0, timeoutUntil: undefined }),
  );

  setTimeout(() => {
    const lockedGlobal = getGlobal();
    if (lockedGlobal.passcode.isScreenLocked) setGlobal(clearGlobalForLockScreen(lockedGlobal));
  }, LOCK_SCREEN_CLEAR_DELAY);
  await tryStep(unsubscribeFromPush());
  // If the screen was unlocked in the meantime, a new client is running.
  if (getGlobal().passcode.isScreenLocked) await tryStep(callApi('destroy', true));
});

/** Returns false if the session could not be saved, so that locking would lose it. */
async function encryptForLock(global: GlobalState) {
  try {
    await encryptSession(describeSession(global), serializeGlobalForCache(global));
    return true;
  } catch (error) {
    // What can't be read is probably there, and the chats have to be covered.
    if (await canRestoreSession().catch(() => global.passcode.hasPasscode)) return true;
    handleError(error);
    return false;
  }
}

/** Returns the data that is needed to continue after unlocking. */
export function describeSession({ currentUserId }: GlobalState) {
  return JSON.stringify({ ...loadStoredSession(), userId: currentUserId });
}

/** Restores the session from the result of `describeSession`. */
export function restoreSession(sessionJson: string) {
  const { userId, ...sessionData } = JSON.parse(sessionJson) as SessionData & { userId: string };
  storeSession(sessionData, userId);
}

/** Runs a step that may fail or take too long, without stopping the others. */
async function tryStep(step: Promise<unknown>) {
  await Promise.race([step.catch(() => {}), sleep(MAX_STEP_MS)]);
}

function getOldLangCacheNames() {
  const [, baseName, version] = LANG_CACHE_NAME.match(/^(.+?)(\d+)$/)!;
  return Array.from({ length: Number(version) }, (_, index) => `${baseName}${index || ''}`);
}
