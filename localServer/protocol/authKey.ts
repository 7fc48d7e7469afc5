import { createHash } from 'node:crypto';
import { writeLittleEndian } from './numbers';

/** A key that one client and one data centre share, with what the client has told about itself. */
export type AuthKey = {
  id: bigint;
  dcId: number;
  key: Uint8Array;
  /** A number that every request and answer carries. A client with a wrong one is told the right one. */
  salt: bigint;
  createdAt: number;
  device?: DeviceInfo;
  /** The language of the client's texts, which the user can change at any time. */
  langCode?: string;
  /** Set while a user is signed in with this key. */
  authorizationId?: number;
  /** The user who has entered the right code, but not the password yet. */
  pendingUserId?: bigint;
};

export type DeviceInfo = {
  layer: number;
  apiId: number;
  deviceModel: string;
  systemVersion: string;
  appVersion: string;
};

export function authKeyId(key: Uint8Array): bigint {
  return Buffer.from(sha1(key)).readBigUInt64LE(12);
}

/** A hash that proves to the client that both ends have the same key. */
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
