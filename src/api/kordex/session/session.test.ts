/*
 * Checks how sessions are read from stored records, packed text and a storage object, and how they
 * are written back. One key of 256 bytes serves all tests. Node computes its SHA-1 hash
 * separately, so the hashes that the sessions derive are compared with a second implementation.
 * The stubbed profile must be in place before a session loads, because the addresses of the data
 * centres come from there.
 */
import { createHash } from 'node:crypto';
import { beforeAll, expect, test, vi } from 'vitest';
import { toHex } from '../hex';
import { AuthKey } from '../keyExchange/authKey';
import { CallbackSession, PackedStringSession, WebStorageSession } from '.';

/**
 * Since 7 and 256 share no factor, each byte value occurs exactly once: 0, 7, 14 and so on, with
 * 259 % 256 = 3 at index 37.
 */
const keyBytes = Uint8Array.from({ length: 256 }, (_, i) => (i * 7) % 256);
const keyHex = toHex(keyBytes);
const hashHex = createHash('sha1').update(keyBytes).digest('hex');

const makeKey = () => {
  const key = new AuthKey();
  key.setKey(keyBytes);
  return key;
};

beforeAll(() => {
  const dataCentres = [1, 2, 3, 4, 5].map((id) => ({ id, host: `dc${id}.example` }));
  vi.stubGlobal('__SERVER_PROFILE__', { apiId: 1, apiHash: '', publicKeys: [], dataCentres });
});

test.each([
  ['text', keyHex],
  ['older lists of bytes', { data: [...keyBytes] }],
])('a stored key is read from %s and gets its hash back', async (_, key) => {
  const session = new CallbackSession({ mainDcId: 2, keys: { 2: key }, hashes: {} }, vi.fn());
  await session.load();
  expect(session.serverAddress).toBe('dc2.example');
  expect(session.getSessionData()).toEqual({ mainDcId: 2, keys: { 2: keyHex }, hashes: { 2: hashHex } });
});

test('a change of the data centre is reported, forgets the key there, and outlives the next load', async () => {
  const report = vi.fn();
  const session = new CallbackSession({ mainDcId: 2, keys: { 2: keyHex, 4: keyHex }, hashes: {} }, report);
  await session.load();
  expect(report).not.toHaveBeenCalled();
  // The move drops the key stored for 4 and keeps the one for 2. The `load` after it finds the
  // record used up; otherwise it would go back to 2.
  session.setDC(4, 'dc4.example', 443);
  await session.load();
  expect(report.mock.lastCall).toEqual([{ mainDcId: 4, keys: { 2: keyHex }, hashes: { 2: hashHex } }]);
  expect(session.dcId).toBe(4);

  const newKey = new AuthKey();
  session.setAuthKey(newKey);
  // A holder without key bytes is kept but not written. Once it gets its bytes, it appears without
  // another `setAuthKey`.
  expect(session.getSessionData().keys).not.toHaveProperty('4');
  newKey.setKey(makeKey());
  expect(session.getSessionData().keys).toHaveProperty('4');
  session.delete();
  expect(report.mock.lastCall).toEqual([]);
});

test('sessions stored by earlier versions can still be read', async () => {
  const address = '10.0.0.17';
  // The length takes two bytes (0, 9), and so does the port: 1 * 256 + 187 = 443.
  const bytes = Buffer.concat([Buffer.of(2, 0, address.length), Buffer.from(address), Buffer.of(1, 187), keyBytes]);
  const packed = new PackedStringSession(`1${bytes.toString('base64')}`);
  await packed.load();
  expect(packed).toMatchObject({ dcId: 2, serverAddress: address, port: 443 });
  expect(packed.getAuthKey()?.equals(makeKey())).toBe(true);
  expect(() => new PackedStringSession('2')).toThrow('Not a valid string');

  const record = { mainDcId: 3, keys: { 3: { data: [...keyBytes] } }, hashes: {} };
  const storage = { getItem: () => JSON.stringify(record), removeItem: vi.fn() };
  // The first session finds its record through `getItem`. The second carries data centre and key
  // in its name and doesn't ask the storage.
  for (const stored of [new WebStorageSession('old', storage), new WebStorageSession(`session:3:${keyHex}`, storage)]) {
    await stored.load();
    expect(stored.getSessionData()).toEqual({ mainDcId: 3, keys: { 3: keyHex }, hashes: { 3: hashHex } });
  }
});
