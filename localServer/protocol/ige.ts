import { createCipheriv } from 'node:crypto';
import { decryptWords } from './blockDecryption';

const BLOCK = 16;

/**
 * Encrypts AES-256 in infinite garble extension. Node has no such mode. But if the blocks are combined first, cipher
 * block chaining gives the same result, and Node can do that for the whole buffer in one call.
 */
export function encryptIge(key: Uint8Array, iv: Uint8Array, plain: Uint8Array): Buffer {
  const from = words(aligned(plain));
  const to = new Int32Array(from.length);
  const previousPlain = words(aligned(iv.subarray(BLOCK)));

  // Cipher block chaining also adds the plain block that stands two places before, so it is removed here.
  for (let i = 0; i < from.length; i++) {
    to[i] = from[i] ^ (i < 4 ? 0 : i < 8 ? previousPlain[i - 4] : from[i - 8]);
  }

  const cipher = createCipheriv('aes-256-cbc', key, iv.subarray(0, BLOCK)).setAutoPadding(false);
  const chained = aligned(cipher.update(to));
  const result = words(chained);
  for (let i = 0; i < result.length; i++) {
    result[i] ^= i < 4 ? previousPlain[i] : from[i - 4];
  }
  return chained;
}

export function decryptIge(key: Uint8Array, iv: Uint8Array, encrypted: Uint8Array): Buffer {
  const plain = Buffer.alloc(encrypted.length);
  decryptWords(key, words(aligned(iv)), words(aligned(encrypted)), words(plain));
  return plain;
}

/**
 * Views the bytes as 32-bit words. Words of 64 bits would be big integers, and each of those needs memory of its own.
 */
function words(bytes: Buffer): Int32Array {
  return new Int32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
}

/** Copies the bytes if they begin at an offset that isn't a multiple of four, since words can't be viewed there. */
function aligned(bytes: Uint8Array): Buffer {
  if (bytes.byteOffset % 4 === 0) return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  const copy = Buffer.alloc(bytes.length);
  copy.set(bytes);
  return copy;
}
