import { safeExec } from '../../framework';
import type { GlobalState } from '../../global/types';
import * as cacheApi from '../../shared/cacheStorage';
import { GLOBAL_STATE_CACHE_KEY, IS_DEBUG, LEGACY_SESSION_ID_KEY } from '../../shared/constants';
import type { SessionData } from '../../shared/types';

const SESSION_USER_KEY = 'user_auth';
const MAIN_DC_KEY = 'dc';
const DC_IDS = [1, 2, 3, 4, 5];

/**
 * Browsers write `localStorage` to disk with a delay. If the browser is killed, a session that was removed minutes
 * before can exist again at the next start. This cache is written immediately, and lists the removed sessions.
 */
const REMOVED_SESSIONS_CACHE_NAME = 'pv-removed-sessions';

/** The entry in that cache for a passcode that the user has removed. */
const REMOVED_PASSCODE = 'passcode';

type StoredUser = { dcID?: number | string; id?: string; test?: boolean };

const authKeyOf = (dcId: number | string) => `dc${dcId}_auth_key`;
const hashKeyOf = (dcId: number | string) => `dc${dcId}_hash`;
const serverSaltKeyOf = (dcId: number) => `dc${dcId}_server_salt`;

/**
 * Used if the user doesn't want to stay signed in, or if the storage is full.
 * Windows pass it to each other, and it is gone when the last one closes.
 */
let unstoredSession: SessionData | undefined;

export const getUnstoredSession = () => unstoredSession;

export function setUnstoredSession(session: SessionData | undefined) {
  unstoredSession = session;
}

/** For sessions of earlier versions, the id of the user is only known later. */
export function storeSession(session: SessionData, userId?: string) {
  const { mainDcId, keys, hashes, isTest } = session;
  const store = (key: string, value: unknown) => localStorage.setItem(key, JSON.stringify(value));
  unstoredSession = undefined;
  try {
    store(SESSION_USER_KEY, { dcID: mainDcId, id: userId, test: isTest });
    store(MAIN_DC_KEY, mainDcId);
    for (const [dcId, key] of Object.entries(keys)) store(authKeyOf(dcId), key);
    for (const [dcId, hash] of Object.entries(hashes ?? {})) store(hashKeyOf(dcId), hash);
  } catch (error) {
    console.error(error);
    unstoredSession = session;
  }
  if (hashes) void cacheApi.remove(REMOVED_SESSIONS_CACHE_NAME, hashes[mainDcId]);
}

export function storeSessionUserId(userId: string) {
  const user = readStoredUser();
  if (user && user.id !== userId) {
    safeExec(() => localStorage.setItem(SESSION_USER_KEY, JSON.stringify({ ...user, id: userId })));
  }
}

/** Also works if the user's id isn't known yet, so that a reload right after signing in keeps the session. */
export function loadStoredSession(): SessionData | undefined {
  if (unstoredSession) return unstoredSession;

  const user = readStoredUser();
  if (!user?.dcID) return undefined;

  const keys: Record<number, string> = {};
  const hashes: Record<number, string> = {};
  for (const dcId of DC_IDS) {
    const key = readJson<string>(authKeyOf(dcId));
    if (key) keys[dcId] = key;
    const hash = readJson<string>(hashKeyOf(dcId));
    if (hash) hashes[dcId] = hash;
  }
  return Object.keys(keys).length ? { mainDcId: Number(user.dcID), keys, hashes, isTest: user.test } : undefined;
}

export function clearStoredSession() {
  const hash = readMainHash();
  if (hash) void cacheApi.save(REMOVED_SESSIONS_CACHE_NAME, hash, '');
  unstoredSession = undefined;
  const dcKeys = DC_IDS.flatMap((dcId) => [authKeyOf(dcId), hashKeyOf(dcId), serverSaltKeyOf(dcId)]);
  for (const key of [SESSION_USER_KEY, MAIN_DC_KEY, ...dcKeys]) localStorage.removeItem(key);
}

/** Tells whether the session was removed, but is still in `localStorage` because the browser was killed. */
export async function isStoredSessionRemoved() {
  const hash = readMainHash();
  if (!hash) return false;
  return (await cacheApi.fetch(REMOVED_SESSIONS_CACHE_NAME, hash, cacheApi.Type.Text)) !== undefined;
}

export const notePasscodeRemoved = () => cacheApi.save(REMOVED_SESSIONS_CACHE_NAME, REMOVED_PASSCODE, '');
export const notePasscodeSet = () => cacheApi.remove(REMOVED_SESSIONS_CACHE_NAME, REMOVED_PASSCODE);

/**
 * If the disk is full, browsers delete all caches of a site, but not its `localStorage`. Tells whether this has happened
 * to an encrypted account, whose entries are missing.
 */
export async function isEncryptedSessionLost() {
  // Each start runs this. Without a passcode, the stored text is long, and parsing it takes a while.
  if (!localStorage.getItem(GLOBAL_STATE_CACHE_KEY)?.includes('"hasPasscode":true')) return false;
  return (await cacheApi.fetch(REMOVED_SESSIONS_CACHE_NAME, REMOVED_PASSCODE, cacheApi.Type.Text)) === undefined;
}

/** Also returns true if the session is encrypted and the screen is locked. */
export function hasStoredSession(shouldCountLegacy = false) {
  if (shouldCountLegacy && localStorage.getItem(LEGACY_SESSION_ID_KEY)) return true;

  const user = readStoredUser();
  if (user?.id && user.dcID) return true;
  return Boolean(readJson<Partial<GlobalState>>(GLOBAL_STATE_CACHE_KEY)?.passcode?.isScreenLocked);
}

function readMainHash() {
  const mainDcId = readStoredUser()?.dcID;
  return mainDcId ? readJson<string>(hashKeyOf(mainDcId)) : undefined;
}

function readStoredUser() {
  return readJson<StoredUser>(SESSION_USER_KEY);
}

function readJson<Value>(key: string): Value | undefined {
  const json = localStorage.getItem(key);
  if (!json) return undefined;
  try {
    return (JSON.parse(json) as Value | null) ?? undefined;
  } catch (error) {
    if (IS_DEBUG) console.warn('Failed to load stored session', error);
    return undefined;
  }
}
