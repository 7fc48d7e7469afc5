import { createCipheriv } from 'node:crypto';
import { createBlockDecryption } from './blockDecryption';

const BLOCK = 16;

/**
 * AES-256 in infinite garble extension. Node has no such mode, but encryption can be turned into
 * cipher block chaining over pre-mixed blocks, which runs natively over the whole buffer.
 */
export function encryptIge(key: Uint8Array, iv: Uint8Array, plain: Uint8Array): Buffer {
  const source = aligned(plain);
  const mixed = Buffer.alloc(source.length);
  const from = words(source);
  const to = words(mixed);
  const previousPlain = words(aligned(iv.subarray(BLOCK)));

  // The chain adds the plain block before last by itself, so it is taken out here.
  for (let i = 0; i < from.length; i++) {
    to[i] = from[i] ^ (i < 2 ? 0n : i < 4 ? previousPlain[i - 2] : from[i - 4]);
  }

  const cipher = createCipheriv('aes-256-cbc', key, iv.subarray(0, BLOCK)).setAutoPadding(false);
  const chained = aligned(cipher.update(mixed));
  const result = words(chained);
  for (let i = 0; i < result.length; i++) {
    result[i] ^= i < 2 ? previousPlain[i] : from[i - 2];
  }
  return chained;
}

/** Decryption chains through the plain text, so no native mode can run it in one go. */
export function decryptIge(key: Uint8Array, iv: Uint8Array, encrypted: Uint8Array): Buffer {
  const decryptBlock = createBlockDecryption(key);
  const source = halfWords(aligned(encrypted));
  const plain = Buffer.alloc(encrypted.length);
  const target = halfWords(plain);
  const block = new Int32Array(4);

  let [c0, c1, c2, c3, p0, p1, p2, p3] = halfWords(aligned(iv));
  for (let i = 0; i < source.length; i += 4) {
    block[0] = source[i] ^ p0;
    block[1] = source[i + 1] ^ p1;
    block[2] = source[i + 2] ^ p2;
    block[3] = source[i + 3] ^ p3;
    decryptBlock(block);
    target[i] = p0 = block[0] ^ c0;
    target[i + 1] = p1 = block[1] ^ c1;
    target[i + 2] = p2 = block[2] ^ c2;
    target[i + 3] = p3 = block[3] ^ c3;
    c0 = source[i];
    c1 = source[i + 1];
    c2 = source[i + 2];
    c3 = source[i + 3];
  }
  return plain;
}

function halfWords(bytes: Buffer): Int32Array {
  return new Int32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
}

function words(bytes: Buffer): BigUint64Array {
  return new BigUint64Array(bytes.buffer, bytes.byteOffset, bytes.length / 8);
}

/** Word views need an offset that is a multiple of their size. */
function aligned(bytes: Uint8Array): Buffer {
  if (bytes.byteOffset % 8 === 0) return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length);
  const copy = Buffer.alloc(bytes.length);
  copy.set(bytes);
  return copy;
}
