import { createHash } from 'node:crypto';
import { writeLittleEndian } from './numbers';

/** The key shared with one client at one data centre, and what the client said about itself under it. */
export type AuthKey = {
  id: bigint;
  dcId: number;
  key: Uint8Array;
  /** Every request and answer carries it; a client that uses another is told the right one. */
  salt: bigint;
  createdAt: number;
  device?: DeviceInfo;
  /** Set while somebody is signed in with this key. */
  authorizationId?: number;
  /** Somebody who has given the right code and still owes the password. */
  pendingUserId?: bigint;
};

export type DeviceInfo = {
  layer: number;
  apiId: number;
  deviceModel: string;
  systemVersion: string;
  appVersion: string;
  langCode: string;
};

export function authKeyId(key: Uint8Array): bigint {
  return Buffer.from(sha1(key)).readBigUInt64LE(12);
}

/** Proves to the client that both ends arrived at the same key. */
export function newNonceHash(key: Uint8Array, newNonce: bigint, answer: 1 | 2 | 3): Buffer {
  return sha1(writeLittleEndian(newNonce, 32), [answer], sha1(key).subarray(0, 8)).subarray(4);
}

export function sha1(...parts: (Uint8Array | number[])[]): Buffer {
  return digest('sha1', parts);
}

export function sha256(...parts: (Uint8Array | number[])[]): Buffer {
  return digest('sha256', parts);
}

function digest(name: string, parts: (Uint8Array | number[])[]): Buffer {
  const hash = createHash(name);
  for (const part of parts) hash.update(part instanceof Uint8Array ? part : Uint8Array.from(part));
  return hash.digest();
}
