/*
 * Tests the stored session and its encryption by a passcode against the browser's real
 * `localStorage`, IndexedDB and Cache API. Failures such as a full storage or a closed page are
 * simulated by replacing single methods of `Storage` and `Cache`. The modules keep state in memory
 * between tests, so the setup clears the key as well as the storage.
 */
import { set } from 'idb-keyval';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import * as cacheApi from '../../shared/cacheStorage';
import { clearLegacySession, importLegacySession } from './legacySession';
import {
  areStoredEntriesWhole,
  changePasscode,
  clearEncryptedSession,
  decrypt,
  decryptSessionByPasscode,
  encryptSession,
  getPasscodeKey,
  setCurrentPasscode,
} from './passcode';
import {
  clearStoredSession,
  hasStoredSession,
  loadStoredSession,
  storeSession,
  storeSessionUserId,
} from './sessionStorage';

/**
 * Taken before any test replaces `put`, so that a mock can pass calls on without calling itself.
 */
const realPut = Cache.prototype.put;
const session = { mainDcId: 2, keys: { 2: 'aa', 4: 'bb' }, hashes: { 2: 'cc', 4: 'dd' } };

beforeEach(async () => {
  // Comes first, because the cleanup below has to work with the real storage methods.
  vi.restoreAllMocks();
  localStorage.clear();
  await clearEncryptedSession();
});

describe('the stored session', () => {
  test('is restored with and without its user', () => {
    storeSession(session);
    // Without a user id, the session can be loaded but doesn't count as stored.
    expect(hasStoredSession()).toBe(false);
    expect(loadStoredSession()).toEqual(session);
    storeSessionUserId('7');
    expect(localStorage.user_auth).toBe('{"dcID":2,"id":"7"}');
    expect(localStorage.dc).toBe('2');
    expect(loadStoredSession()).toEqual(session);

    // `storeSession` hasn't written this key, but signing out has to remove it as well.
    localStorage.dc4_server_salt = '1';
    clearStoredSession();
    expect(Object.keys(localStorage)).toEqual([]);
  });

  test('lasts as long as the page if the storage is full', () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    // Nothing reaches the storage, so the session loaded below can only come from memory.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    storeSession(session, '7');
    expect(loadStoredSession()).toEqual(session);
    clearStoredSession();
    expect(loadStoredSession()).toBeUndefined();
  });

  test('exists while the screen is locked, but not if its entries are unreadable', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    localStorage['pv-global-state'] = '{broken';
    expect(hasStoredSession()).toBe(false);
    storeSession({ ...session, keys: { 2: 'aa' }, isTest: false }, '7');
    // Only the broken hash of data center 2 is lost. The hash of 4 and the key of 2 still load.
    localStorage.dc2_hash = '{broken';
    expect(loadStoredSession()).toEqual({ mainDcId: 2, keys: { 2: 'aa' }, hashes: { 4: 'dd' }, isTest: false });

    clearStoredSession();
    // No session is stored here. The lock flag in the global is enough for the result to be true.
    localStorage['pv-global-state'] = '{"passcode":{"isScreenLocked":true}}';
    expect(hasStoredSession()).toBe(true);
  });

  test('is imported once from an earlier version', async () => {
    await set('Kordex:Kordex-session-1', JSON.stringify(session));
    localStorage['Kordex:sessionId'] = 'Kordex-session-1';
    expect(hasStoredSession(true)).toBe(true);
    expect(await importLegacySession()).toEqual(session);

    storeSessionUserId('7');
    expect(loadStoredSession()).toEqual(session);
    // The id is back, but the first import has deleted its record. The second import has to return
    // nothing instead of rejecting.
    localStorage['Kordex:sessionId'] = 'Kordex-session-1';
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(await importLegacySession()).toBeUndefined();
    await clearLegacySession();
  });
});

describe('the passcode', () => {
  test('decrypts what was stored with it, and no other passcode does', async () => {
    await setCurrentPasscode('1234');
    await encryptSession('{"userId":"7"}', '{}');
    const key = getPasscodeKey();
    vi.spyOn(console, 'error').mockImplementation(() => {});
    await expect(decryptSessionByPasscode('1235')).rejects.toThrow();
    // `currentKey` is assigned only after both entries have been decrypted, so a wrong passcode
    // leaves the very same buffer in place.
    expect(getPasscodeKey()).toBe(key);
    expect(await decryptSessionByPasscode('1234')).toEqual({ sessionJson: '{"userId":"7"}', globalJson: '{}' });
  });

  test('gives entries of old releases a key that is slow to find, once no unsent file needs the old one', async () => {
    const hex = '000102030405060708090a0b57efa1926aeaf59bbd71865da15eab6252c00b4fdcc166f416536025ec68';
    const { buffer } = Uint8Array.from(hex.match(/../g)!, (pair) => Number.parseInt(pair, 16));
    const names = ['sessionEncrypted', 'globalEncrypted'];
    // These entries have no header, so `deriveKey` takes its quick path with a single digest.
    for (const name of names) await cacheApi.save('pv-passcode', name, buffer);
    const session = { sessionJson: '{"userId":"7"}', globalJson: '{"userId":"7"}' };

    // The cache only has to exist, even without files, for `replaceOldKey` to leave the entries as
    // they are.
    await caches.open('pv-kept-files');
    expect(await decryptSessionByPasscode('1234')).toEqual(session);
    const oldKey = getPasscodeKey()!;
    // A bare digest has 32 bytes. A new key would have 60, because its header of 8 + 4 + 16 bytes
    // comes first.
    expect(oldKey.byteLength).toBe(32);
    await caches.delete('pv-kept-files');

    // The first visit still uses the old key and then replaces the entries. The second one proves
    // that the new entries open with the same passcode.
    for (let visit = 1; visit <= 2; visit++) expect(await decryptSessionByPasscode('1234')).toEqual(session);
    for (const name of names) {
      const body = await cacheApi.fetch('pv-passcode', name, cacheApi.Type.ArrayBuffer);
      await expect(decrypt(body!, oldKey)).rejects.toThrow();
    }
  });

  test('still decrypts everything after a failed change', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    await setCurrentPasscode('old');
    await encryptSession('{"a":1}', '{"b":1}');

    // The first entry is saved with the new key, the second one fails.
    const refuse = () => Promise.reject(new Error('QuotaExceededError'));
    let writes = 0;
    // The first two writes of `changePasscode` are the spare copies, so the entries themselves are
    // still untouched when it fails. From the third write on, `put` works again, and the new texts
    // are encrypted with the old key. That is why the old passcode gives the value 2 below.
    const put = vi.spyOn(Cache.prototype, 'put').mockImplementation(function put(this: Cache, ...args) {
      return ++writes === 2 ? refuse() : realPut.apply(this, args);
    });
    await expect(changePasscode('new', '{"a":2}', '{"b":2}')).rejects.toThrow('Failed to save to cache');
    expect(areStoredEntriesWhole()).toBe(true);
    expect(await decryptSessionByPasscode('old')).toEqual({ sessionJson: '{"a":2}', globalJson: '{"b":2}' });

    // Now the attempt to go back to the old key fails too, so the flag stays false.
    put.mockImplementation(refuse);
    await expect(changePasscode('new', '{"a":3}', '{"b":3}')).rejects.toThrow();
    expect(areStoredEntriesWhole()).toBe(false);

    put.mockRestore();
    // Writing both texts with one key makes the entries whole again. The setup doesn't reset this
    // flag.
    await encryptSession('{"a":4}', '{"b":4}');
    expect(areStoredEntriesWhole()).toBe(true);
  });

  test('still decrypts everything if the page was closed while replacing the entries', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    await setCurrentPasscode('1234');
    await encryptSession('{"a":1}', '{"b":1}');

    // The browser deletes the old entry before it writes the new one.
    const put = vi.spyOn(Cache.prototype, 'put').mockImplementation(async function put(this: Cache, address, response) {
      if (String(address).endsWith('Spare')) return realPut.call(this, address, response);
      await this.delete(address);
      throw new DOMException('closed', 'AbortError');
    });
    // In the first round, the spare copies get the value 2 and the main entries vanish. In the
    // second round, those copies are the only ones left, so `replaceEntries` keeps them instead of
    // overwriting them with 3. Both rounds therefore decrypt to 2.
    for (const text of ['2', '3']) {
      await expect(encryptSession(`{"a":${text}}`, `{"b":${text}}`)).rejects.toThrow();
      expect(await decryptSessionByPasscode('1234')).toEqual({ sessionJson: '{"a":2}', globalJson: '{"b":2}' });
    }

    put.mockRestore();
    await encryptSession('{"a":4}', '{"b":4}');
    expect(await decryptSessionByPasscode('1234')).toEqual({ sessionJson: '{"a":4}', globalJson: '{"b":4}' });
    // Only the entries of the session and the global remain. The spare copies are removed after a
    // complete write.
    expect(await (await caches.open('pv-passcode')).keys()).toHaveLength(2);
  });
});
