import { addBeforeUnloadCallback, isHeavyAnimationRunning, runWhenIdle } from '../../framework';
import { isRecord } from '../../shared/collections';
import { GLOBAL_STATE_CACHE_KEY, IS_GLOBAL_CACHE_DISABLED } from '../../shared/constants';
import { type NoneToVoid, throttle } from '../../shared/schedulers';
import type { SessionData } from '../../shared/types';
import { addActionHandler, addGlobalListener, getGlobal, removeGlobalListener } from '..';
import { clearGlobalForLockScreen, clearPasscodeSettings, updatePasscodeSettings } from '../reducers/settings';
import type { GlobalState } from '../types';
import { isWorthCaching, omitServerRecords, serializeGlobalForCache } from './cacheRules';
import { migrateCachedGlobal } from './migrateCachedGlobal';

export { migrateCachedGlobal, serializeGlobalForCache };

declare module '../actionPayloads' {
  interface ActionPayloads {
    saveSession: { sessionData?: SessionData; userId?: string };
    reset: undefined;
  }
}

/** The functions of the stored session that the cache uses. */
export type SessionStorage = {
  hasStoredSession: (shouldCountLegacy?: boolean) => boolean;
  /** Rejects if there is no passcode, or not enough space in the storage. */
  encryptSession: (sessionJson: string | undefined, globalJson: string | undefined) => Promise<unknown>;
};

const SAVE_THROTTLE_MS = 5000;

const saveWhenIdle = throttle(() => runWhenIdle(saveWhenCalm), SAVE_THROTTLE_MS, false);

let session: SessionStorage;
let removeListeners: NoneToVoid | undefined;
let cachedGlobal: GlobalState | undefined;

/** Has to be called before any other function of this module. */
export function initGlobalCache(sessionStorage: SessionStorage) {
  session = sessionStorage;
  if (IS_GLOBAL_CACHE_DISABLED) return;

  addActionHandler('saveSession', startGlobalCaching);
  addActionHandler('reset', () => {
    dropCachedGlobal();
    stopGlobalCaching();
  });
}

export function dropCachedGlobal() {
  tryToUseStorage(() => localStorage.removeItem(GLOBAL_STATE_CACHE_KEY));
}

/**
 * Returns nothing if nobody is signed in. `isSealed` tells whether
 * a passcode protects the account. It may be newer than the copy.
 */
export function loadCachedGlobal(initial: GlobalState, isSealed?: boolean): GlobalState | undefined {
  if (IS_GLOBAL_CACHE_DISABLED) return undefined;

  let global = { ...initial, ...readCopy(initial) };
  if (isSealed !== undefined && isSealed !== Boolean(global.passcode.hasPasscode)) {
    global = isSealed
      ? clearGlobalForLockScreen(updatePasscodeSettings(global, { hasPasscode: true }), false)
      : clearPasscodeSettings(global);
    tryToStore(global);
  }
  if (!global.passcode.hasPasscode && !session.hasStoredSession(true)) {
    stopGlobalCaching();
    return undefined;
  }
  startGlobalCaching();
  return global;
}

export function startGlobalCaching() {
  if (IS_GLOBAL_CACHE_DISABLED || removeListeners) return;

  // Runs after the other callbacks, which may still change the global.
  const removeBeforeUnload = addBeforeUnloadCallback(saveGlobalIfAllowed, true);
  window.addEventListener('blur', saveGlobalIfAllowed);
  document.addEventListener('visibilitychange', saveWhenHidden);
  addGlobalListener(saveWhenIdle);
  removeListeners = () => {
    removeBeforeUnload();
    window.removeEventListener('blur', saveGlobalIfAllowed);
    document.removeEventListener('visibilitychange', saveWhenHidden);
    removeGlobalListener(saveWhenIdle);
  };
}

export function stopGlobalCaching() {
  removeListeners?.();
  removeListeners = undefined;
  cachedGlobal = undefined;
}

/**
 * Stores the global. With a passcode, only the encrypted copy is complete.
 * `shouldSkipEncryption` is for callers that have just written it.
 */
export function saveGlobalToCache(shouldSkipEncryption = false) {
  if (IS_GLOBAL_CACHE_DISABLED) return;

  const global = getGlobal();
  cachedGlobal = global;
  const { hasPasscode, isScreenLocked } = global.passcode;
  // A few large messages can fill the storage. A smaller new copy is better
  // than the complete old one, which lacks the latest messages of the user.
  if (hasPasscode && !isScreenLocked && !shouldSkipEncryption) {
    const encrypt = (copy: GlobalState) => session.encryptSession(undefined, serializeGlobalForCache(copy));
    encrypt(global)
      .catch(() => encrypt(omitServerRecords(global)))
      .catch(logFailure);
  }

  const plainGlobal = hasPasscode ? clearGlobalForLockScreen(global, false) : global;
  if (!tryToStore(plainGlobal)) tryToStore(omitServerRecords(plainGlobal));
}

function tryToStore(global: GlobalState) {
  return tryToUseStorage(() => {
    localStorage.setItem(GLOBAL_STATE_CACHE_KEY, serializeGlobalForCache(global));
    return true;
  });
}

/**
 * Saving a large copy blocks the page for some frames. So it waits
 * for the end of animations, and until the user presses nothing.
 */
function saveWhenCalm() {
  if (!isWorthCaching(getGlobal(), cachedGlobal)) return;
  const isSomethingHeld = document.documentElement.matches(':active');
  if (isHeavyAnimationRunning() || isSomethingHeld) saveWhenIdle();
  else saveGlobalIfAllowed();
}

/**
 * On phones, a hidden page may be closed without a further event. Elsewhere, the
 * window has usually lost its focus before, which has saved the global already.
 */
function saveWhenHidden() {
  if (document.hidden && isWorthCaching(getGlobal(), cachedGlobal)) saveGlobalIfAllowed();
}

/** Saves without waiting for animations, since the page may be closing. */
export function saveGlobalIfAllowed() {
  const { isLoggingOut, passcode } = getGlobal();
  if (!removeListeners || isLoggingOut) return;
  // The user may have signed out in another window.
  if (passcode.hasPasscode || tryToUseStorage(session.hasStoredSession)) saveGlobalToCache();
}

function readCopy(initial: GlobalState): GlobalState | undefined {
  return tryToUseStorage(() => {
    const json = localStorage.getItem(GLOBAL_STATE_CACHE_KEY);
    if (!json) return undefined;

    const copy = parseRecord(json) as GlobalState | undefined;
    if (copy) migrateCachedGlobal(copy, initial);
    else localStorage.removeItem(GLOBAL_STATE_CACHE_KEY);
    return copy;
  });
}

function parseRecord(json: string): object | undefined {
  try {
    const value: unknown = JSON.parse(json);
    return isRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

/** Returns nothing if the storage is full, or blocked for this page. The app also works without it. */
function tryToUseStorage<Result>(use: () => Result): Result | undefined {
  try {
    return use();
  } catch (error) {
    logFailure(error);
    return undefined;
  }
}

function logFailure(error: unknown) {
  console.error('[cache]', error);
}
