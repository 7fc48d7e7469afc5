/*
 * Converts between the stored record of a session and `AuthKey` holders by data centre. Reading
 * accepts both forms of stored bytes but writing produces only hexadecimal text, so an older
 * record takes the present form once it has been read and written.
 */
import type { SessionData } from '../../../shared/types';
import { fromHex, toHex } from '../hex';
import { AuthKey } from '../keyExchange/authKey';

/** Hexadecimal text. Older records have a list of the bytes' values. */
type StoredBytes = string | { data: number[] };

export type SessionRecord = {
  mainDcId: number;
  keys: Record<number, StoredBytes>;
  hashes?: Record<number, StoredBytes>;
};

export function readKeys({ keys, hashes }: SessionRecord): Map<number, AuthKey> {
  return new Map(
    Object.entries(keys).map(([dcId, key]) => {
      const hash = hashes?.[Number(dcId)];
      const holder = new AuthKey(readBytes(key), hash ? readBytes(hash) : undefined);
      // `setKey` supplies the hash that the record lacks. This matters because `writeSessionData`
      // skips a key without one.
      if (!hash) holder.setKey(readBytes(key));
      return [Number(dcId), holder];
    }),
  );
}

export function writeSessionData(mainDcId: number, keys: Map<number, AuthKey>): SessionData {
  const data: SessionData = { mainDcId, keys: {}, hashes: {} };
  for (const [dcId, holder] of keys) {
    const key = holder.getKey();
    const hash = holder.getHash();
    // Skips holders that are still empty, so `keys` and `hashes` name the same data centres.
    if (!key || !hash) continue;
    data.keys[dcId] = toHex(key);
    data.hashes[dcId] = toHex(hash);
  }
  return data;
}

function readBytes(stored: StoredBytes): Uint8Array {
  if (typeof stored === 'string') return fromHex(stored);
  if (Array.isArray(stored?.data)) return Uint8Array.from(stored.data);
  throw new Error('A stored key is neither text nor a list of bytes');
}
