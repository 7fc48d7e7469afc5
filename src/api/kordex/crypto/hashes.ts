import { sha1 as sha1Sync } from '@noble/hashes/legacy.js';
import { pbkdf2 as pbkdf2Here } from '@noble/hashes/pbkdf2.js';
import { sha256 as sha256Sync, sha512 } from '@noble/hashes/sha2.js';

import { MIN_BYTES_FOR_PLATFORM, platform } from './platform';

/** For small data. These functions return the result at once, not as a promise. */
export { sha1Sync, sha256Sync };

export function sha1(data: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
  return digest('SHA-1', sha1Sync, data);
}

export function sha256(data: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
  return digest('SHA-256', sha256Sync, data);
}

async function digest(
  name: 'SHA-1' | 'SHA-256',
  hashHere: (data: Uint8Array) => Uint8Array,
  data: Uint8Array,
): Promise<Uint8Array<ArrayBuffer>> {
  if (!platform || data.length < MIN_BYTES_FOR_PLATFORM) return new Uint8Array(hashHere(data));
  return new Uint8Array(await platform.digest(name, data as Uint8Array<ArrayBuffer>));
}

/** PBKDF2 with HMAC-SHA-512, 64 bytes. */
export async function pbkdf2(
  password: Uint8Array,
  salt: Uint8Array,
  iterations: number,
): Promise<Uint8Array<ArrayBuffer>> {
  if (!platform) return new Uint8Array(pbkdf2Here(sha512, password, salt, { c: iterations, dkLen: 64 }));
  const key = await platform.importKey('raw', password as Uint8Array<ArrayBuffer>, 'PBKDF2', false, ['deriveBits']);
  const parameters = { name: 'PBKDF2', hash: 'SHA-512', salt: salt as Uint8Array<ArrayBuffer>, iterations };
  return new Uint8Array(await platform.deriveBits(parameters, key, 512));
}
