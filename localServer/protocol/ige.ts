import { createCipheriv } from 'node:crypto';
import { decryptWords } from './blockDecryption';

const BLOCK = 16;

/**
 * AES-256 in infinite garble extension. Node has no such mode, but encryption can be turned into
 * cipher block chaining over pre-mixed blocks, which runs natively over the whole buffer.
 */
export function encryptIge(key: Uint8Array, iv: Uint8Array, plain: Uint8Array): Buffer {
  const from = words(aligned(plain));
  const to = new Int32Array(from.length);
  const previousPlain = words(aligned(iv.subarray(BLOCK)));

  // The chain adds the plain block before last by itself, so it is taken out here.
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

/** Halves of what the machine could take at once, but longer words are big integers: one piece of garbage each. */
function words(bytes: Buffer): Int32Array {
  return new Int32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
}

/** Word views need an offset that is a multiple of their size. */
function aligned(bytes: Uint8Array): Buffer {
  if (bytes.byteOffset % 4 === 0) return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  const copy = Buffer.alloc(bytes.length);
  copy.set(bytes);
  return copy;
}
