import { addBeforeUnloadCallback, isHeavyAnimationRunning, runWhenIdle } from '../../framework';
import { GLOBAL_STATE_CACHE_KEY, IS_GLOBAL_CACHE_DISABLED } from '../../shared/constants';
import { type NoneToVoid, throttle } from '../../shared/schedulers';
import type { SessionData } from '../../shared/types';
import { addActionHandler, addGlobalListener, getGlobal, removeGlobalListener } from '..';
import { clearGlobalForLockScreen, clearPasscodeSettings, updatePasscodeSettings } from '../reducers/settings';
import type { GlobalState } from '../types';
import { isWorthCaching, omitServerRecords, serializeGlobalForCache } from './cacheRules';
import { isRecord, migrateCachedGlobal } from './migrateCachedGlobal';

export { migrateCachedGlobal, serializeGlobalForCache };

declare module '../actionPayloads' {
  interface ActionPayloads {
    saveSession: { sessionData?: SessionData; userId?: string };
    reset: undefined;
  }
}

/** The page's stored session, on which the cache depends. */
export type SessionStorage = {
  hasStoredSession: (shouldCountLegacy?: boolean) => boolean;
  /** Rejects when there is no passcode or no room. */
  encryptSession: (sessionJson: string | undefined, globalJson: string | undefined) => Promise<unknown>;
};

const SAVE_THROTTLE_MS = 5000;

const saveWhenIdle = throttle(() => runWhenIdle(saveWhenCalm), SAVE_THROTTLE_MS, false);

let session: SessionStorage;
let removeListeners: NoneToVoid | undefined;
let cachedGlobal: GlobalState | undefined;

/** Comes before any other function here. */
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

/** Gives nothing when nobody is signed in here. Whether the account is sealed with a passcode can be newer than the copy. */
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

  // At the end: the callbacks before it may still change the global.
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

/** With a passcode set, only the passcode store gets the whole copy; who has just written it there skips that. */
export function saveGlobalToCache(shouldSkipEncryption = false) {
  if (IS_GLOBAL_CACHE_DISABLED) return;

  const global = getGlobal();
  cachedGlobal = global;
  const { hasPasscode, isScreenLocked } = global.passcode;
  // A few large messages can fill the storage. An older copy would then lose what the user has sent since.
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

/** A large copy takes some frames: what moves by itself or under the hand would stop for it. */
function saveWhenCalm() {
  if (!isWorthCaching(getGlobal(), cachedGlobal)) return;
  const isSomethingHeld = document.documentElement.matches(':active');
  if (isHeavyAnimationRunning() || isSomethingHeld) saveWhenIdle();
  else saveGlobalIfAllowed();
}

/** The last that a phone tells a page before it ends it. Elsewhere the window has mostly lost its focus just before. */
function saveWhenHidden() {
  if (document.hidden && isWorthCaching(getGlobal(), cachedGlobal)) saveGlobalIfAllowed();
}

/** A page that goes away cannot wait for its animations: it would forget what the user has just done. */
export function saveGlobalIfAllowed() {
  const { isLoggingOut, passcode } = getGlobal();
  if (!removeListeners || isLoggingOut) return;
  // Another window may have signed out.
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

/** The storage may be full, or closed to this page. The app works without it. */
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
