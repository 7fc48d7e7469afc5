import { realSurroundings } from '../surroundings';
import { CtrCipher } from './ctr';
import { sha1, sha256 } from './hashes';

export { pbkdf2 } from './hashes';

export const { randomBytes } = realSurroundings;

type CounterStream = { update(data: Uint8Array): Uint8Array<ArrayBuffer> };

export function createCipheriv(name: string, key: Uint8Array, iv: Uint8Array): CounterStream {
  if (name.includes('ECB')) throw new Error('Not supported');
  const cipher = new CtrCipher(key, iv);
  return { update: (data) => cipher.encrypt(data) };
}

/** In counter mode, encrypting and decrypting are the same. */
export const createDecipheriv = createCipheriv;

export function createHash(name: 'sha1' | 'sha256') {
  let latest: Uint8Array = new Uint8Array();
  return {
    /** Each call replaces the data of the last one. */
    update(data: Uint8Array) {
      latest = data;
    },
    digest: () => (name === 'sha1' ? sha1(latest) : sha256(latest)),
  };
}
