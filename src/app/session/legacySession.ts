/*
 * Moves a session from IndexedDB, where its record is found through an id in `localStorage`, into
 * the current session storage. An import that finds the id ends with the cleanup, even if reading
 * or storing has failed.
 */
import * as cacheApi from '../../shared/cacheStorage';
import { IS_DEBUG, LEGACY_SESSION_ID_KEY } from '../../shared/constants';
import type { SessionData } from '../../shared/types';
import { storeSession } from './sessionStorage';

// Earlier versions stored the session in IndexedDB.

const RECORD_PREFIX = 'Kordex:';
/**
 * The record of the id `Kordex-session-1` has the key `Kordex:Kordex-session-1`, so the cleanup
 * finds it too.
 */
const LEFTOVER_PREFIX = 'Kordex:Kordex-session-';
const CACHE_NAME = 'Kordex';

/** Also returns the session, because this page can use it even if it could not be stored. */
export async function importLegacySession(): Promise<SessionData | undefined> {
  const sessionId = localStorage.getItem(LEGACY_SESSION_ID_KEY);
  if (!sessionId) return undefined;

  let sessionData: SessionData | undefined;
  try {
    const { get } = await import('idb-keyval');
    sessionData = JSON.parse((await get<string>(`${RECORD_PREFIX}${sessionId}`)) ?? '') as SessionData;
    storeSession(sessionData);
  } catch (error) {
    if (IS_DEBUG) console.warn('Failed to load legacy session', error);
  }
  await clearLegacySession();
  return sessionData;
}

export async function clearLegacySession() {
  // Removed first and outside the `try`, so that a failing database can't cause another import on
  // the next start.
  localStorage.removeItem(LEGACY_SESSION_ID_KEY);
  try {
    const { delMany, keys } = await import('idb-keyval');
    // Keys in IndexedDB can also be numbers or arrays, which have no `startsWith`.
    const leftovers = (await keys()).filter((key) => typeof key === 'string' && key.startsWith(LEFTOVER_PREFIX));
    await Promise.all([cacheApi.clear(CACHE_NAME), delMany(leftovers)]);
  } catch (error) {
    if (IS_DEBUG) console.warn('Failed to clear legacy session', error);
  }
}
