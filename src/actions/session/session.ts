import { callApi } from '../../app/callApi';
import { closeAllNotifications, unsubscribeFromPush } from '../../app/notifications';
import { clearAppBadge } from '../../app/page/appBadge';
import { resetInitialLocationHash } from '../../app/page/locationHash';
import { KEPT_FILES_CACHE_NAME } from '../../app/session/keptFiles';
import { clearLegacySession } from '../../app/session/legacySession';
import { canRestoreSession, clearEncryptedSession, encryptSession, forgetPasscode } from '../../app/session/passcode';
import { runBeforeLockCallbacks } from '../../app/session/screenLock';
import {
  clearStoredSession,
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
const ACCOUNT_CACHE_NAMES = [
  MEDIA_CACHE_NAME,
  MEDIA_CACHE_NAME_AVATARS,
  MEDIA_PROGRESSIVE_CACHE_NAME,
  CUSTOM_BG_CACHE_NAME,
  KEPT_FILES_CACHE_NAME,
];

addActionHandler('saveSession', ({ passcode, isLoggingOut }, _actions, { sessionData, userId }) => {
  if (passcode.isScreenLocked || isLoggingOut) return;
  if (sessionData) storeSession(sessionData, userId);
  else clearStoredSession();
});

// Another tab may sign out. This one must not go on with the session when it takes the lead.
let wasSignedIn = false;
addGlobalListener(({ authState }) => {
  const isSignedIn = authState === 'authorizationStateReady';
  if (wasSignedIn && !isSignedIn) setUnstoredSession(undefined);
  wasSignedIn = isSignedIn;
});

addActionHandler('signOut', async (global, actions, payload) => {
  // Nothing of the account is kept from now on. Many close the page at once, and whoever opens it next must not be let in.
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
  // While nobody is signed in the last one stays active: the one that the user looks at.
  const tabs = Object.values(byTabId).sort((tab) => (tab.id === readCurrentTabId() ? 1 : -1));
  for (const { id, isMasterTab } of tabs) actions.init({ tabId: id, isMasterTab });
});

addActionHandler('initShared', ({ authState, passcode }) => {
  if (authState === 'authorizationStateReady' || passcode.hasPasscode || hasStoredSession(true)) return;
  // Also the pictures of those who did not want to stay signed in, and have closed the page since.
  for (const name of ACCOUNT_CACHE_NAMES) void cacheApi.clear(name);
});

addActionHandler('lockScreen', async () => {
  runBeforeLockCallbacks();
  // The actions that they call run after this one.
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
  // Who has unlocked it meanwhile works with another client.
  if (getGlobal().passcode.isScreenLocked) await tryStep(callApi('destroy', true));
});

/** False when locking would lose the session. */
async function encryptForLock(global: GlobalState) {
  try {
    await encryptSession(describeSession(global), serializeGlobalForCache(global));
    return true;
  } catch (error) {
    if (await canRestoreSession()) return true;
    handleError(error);
    return false;
  }
}

/** What unlocking needs to go on where the screen was locked. */
export function describeSession({ currentUserId }: GlobalState) {
  return JSON.stringify({ ...loadStoredSession(), userId: currentUserId });
}

/** Makes such a description the stored session again. */
export function restoreSession(sessionJson: string) {
  const { userId, ...sessionData } = JSON.parse(sessionJson) as SessionData & { userId: string };
  storeSession(sessionData, userId);
}

/** Nothing may keep the user from leaving. */
async function tryStep(step: Promise<unknown>) {
  await Promise.race([step.catch(() => {}), sleep(MAX_STEP_MS)]);
}

function getOldLangCacheNames() {
  const [, baseName, version] = LANG_CACHE_NAME.match(/^(.+?)(\d+)$/)!;
  return Array.from({ length: Number(version) }, (_, index) => `${baseName}${index || ''}`);
}
