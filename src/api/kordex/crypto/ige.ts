import { unsafe } from '@noble/ciphers/aes.js';

import { realSurroundings, type Surroundings } from '../surroundings';

const BLOCK_BYTES = 16;

/**
 * AES-256 in infinite garble extension mode. The IV is the ciphertext block before the first one,
 * followed by the plaintext block before it.
 */
export class IgeCipher {
  readonly #key: Uint8Array;

  readonly #iv: Uint32Array;

  readonly #surroundings: Pick<Surroundings, 'randomBytes'>;

  constructor(key: Uint8Array, iv: Uint8Array, surroundings: Pick<Surroundings, 'randomBytes'> = realSurroundings) {
    if (key.length !== 32 || iv.length !== 32) throw new Error('Key and iv need to be 32 bytes long');
    this.#key = key;
    this.#iv = toWords(iv);
    this.#surroundings = surroundings;
  }

  /** Fills the last block up with random bytes. */
  encryptIge(data: Uint8Array): Uint8Array<ArrayBuffer> {
    const rest = data.length % BLOCK_BYTES;
    if (!rest) return this.encryptInto(data, new Uint8Array(data.length));
    const padded = new Uint8Array(data.length + BLOCK_BYTES - rest);
    padded.set(data);
    padded.set(this.#surroundings.randomBytes(BLOCK_BYTES - rest), data.length);
    return this.encryptInto(padded, padded);
  }

  decryptIge(data: Uint8Array): Uint8Array<ArrayBuffer> {
    return this.decryptInto(data, new Uint8Array(data.length));
  }

  /** Whole blocks only. The target starts at a multiple of 4 in its buffer and may be the data itself. */
  encryptInto<Buffer extends ArrayBufferLike>(data: Uint8Array, target: Uint8Array<Buffer>): Uint8Array<Buffer> {
    const source = toWords(data);
    const result = toTargetWords(target, data.length);
    const roundKeys = unsafe.expandKeyLE(this.#key);
    let [c0, c1, c2, c3, p0, p1, p2, p3] = this.#iv;
    for (let i = 0; i < source.length; i += 4) {
      const w0 = source[i];
      const w1 = source[i + 1];
      const w2 = source[i + 2];
      const w3 = source[i + 3];
      const { s0, s1, s2, s3 } = unsafe.encrypt(roundKeys, w0 ^ c0, w1 ^ c1, w2 ^ c2, w3 ^ c3);
      result[i] = c0 = s0 ^ p0;
      result[i + 1] = c1 = s1 ^ p1;
      result[i + 2] = c2 = s2 ^ p2;
      result[i + 3] = c3 = s3 ^ p3;
      p0 = w0;
      p1 = w1;
      p2 = w2;
      p3 = w3;
    }
    return target;
  }

  /** Whole blocks only. The target starts at a multiple of 4 in its buffer and may be the data itself. */
  decryptInto<Buffer extends ArrayBufferLike>(data: Uint8Array, target: Uint8Array<Buffer>): Uint8Array<Buffer> {
    const source = toWords(data);
    const result = toTargetWords(target, data.length);
    const roundKeys = unsafe.expandKeyDecLE(this.#key);
    let [c0, c1, c2, c3, p0, p1, p2, p3] = this.#iv;
    for (let i = 0; i < source.length; i += 4) {
      const w0 = source[i];
      const w1 = source[i + 1];
      const w2 = source[i + 2];
      const w3 = source[i + 3];
      const { s0, s1, s2, s3 } = unsafe.decrypt(roundKeys, w0 ^ p0, w1 ^ p1, w2 ^ p2, w3 ^ p3);
      result[i] = p0 = s0 ^ c0;
      result[i + 1] = p1 = s1 ^ c1;
      result[i + 2] = p2 = s2 ^ c2;
      result[i + 3] = p3 = s3 ^ c3;
      c0 = w0;
      c1 = w1;
      c2 = w2;
      c3 = w3;
    }
    return target;
  }
}

/** The same memory as 32-bit words, or a copy where it does not start on a word. */
function toWords(bytes: Uint8Array): Uint32Array {
  if (bytes.length % BLOCK_BYTES) throw new Error('Data must consist of whole blocks');
  const aligned = bytes.byteOffset % 4 ? bytes.slice() : bytes;
  return new Uint32Array(aligned.buffer, aligned.byteOffset, aligned.length / 4);
}

function toTargetWords(target: Uint8Array, length: number): Uint32Array {
  if (target.length !== length) throw new Error('The target must be as long as the data');
  return new Uint32Array(target.buffer, target.byteOffset, length / 4);
}
