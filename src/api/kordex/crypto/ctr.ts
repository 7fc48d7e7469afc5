import { unsafe } from '@noble/ciphers/aes.js';

import { getCipherEngine } from './cipherEngine';
import { LAYOUT } from './cipherModule.generated';
import { MIN_BYTES_FOR_PLATFORM, platform } from './platform';
import { ab2i, i2ab } from './words';

const BLOCK_BYTES = 16;
const WORD_BITS = 32n;

/** Returns memory for data that `encryptLong` will get. It has room in front, which `encryptLong` may need. */
export function allocateForCounter(byteCount: number): Uint8Array<ArrayBuffer> {
  return new Uint8Array(BLOCK_BYTES + byteCount).subarray(BLOCK_BYTES);
}

/** AES-256 in counter mode as one endless key stream: every call continues where the last one stopped. */
export class CtrCipher {
  readonly #key: Uint8Array<ArrayBuffer>;

  readonly #roundKeys: Uint32Array;

  readonly #firstCounter: bigint;

  /** How many bytes of the key stream have been used. */
  #position = 0;

  #platformKey?: Promise<CryptoKey>;

  constructor(key: Uint8Array, iv: Uint8Array) {
    if (!(key instanceof Uint8Array) || !(iv instanceof Uint8Array) || iv.length !== BLOCK_BYTES) {
      throw new Error('Key and iv need to be a buffer');
    }
    this.#key = new Uint8Array(key);
    this.#roundKeys = unsafe.expandKeyLE(key);
    this.#firstCounter = ab2i(iv).reduce((counter, word) => (counter << WORD_BITS) | BigInt(word), 0n);
  }

  /** Encrypts or decrypts the data. `target` may be the data itself. */
  encrypt(data: Uint8Array, target: Uint8Array<ArrayBuffer> = new Uint8Array(data.length)): Uint8Array<ArrayBuffer> {
    const { memory, applyCounter } = getCipherEngine();
    new Uint32Array(memory, LAYOUT.ROUND_KEYS).set(this.#roundKeys);
    const chain = new Uint32Array(memory, LAYOUT.CHAIN);
    const room = new Uint8Array(memory, LAYOUT.DATA, LAYOUT.DATA_BYTES);
    for (let start = 0; start < data.length; ) {
      // The key stream may continue within a block. The used bytes of the block stand
      // before the data and are left out of the result.
      const used = this.#position % BLOCK_BYTES;
      const piece = data.subarray(start, start + LAYOUT.DATA_BYTES - used);
      const end = used + piece.length;
      room.set(piece, used);
      chain.set(this.#takeCounter(piece.length));
      applyCounter(Math.ceil(end / BLOCK_BYTES) * BLOCK_BYTES);
      target.set(room.subarray(used, end), start);
      start += piece.length;
    }
    return target;
  }

  /** Does the same for large data, with the platform's cipher. It may overwrite the data. Calls may overlap. */
  async encryptLong(data: Uint8Array<ArrayBuffer>): Promise<Uint8Array<ArrayBuffer>> {
    if (!platform || data.length < MIN_BYTES_FOR_PLATFORM) return this.encrypt(data, data);
    const used = this.#position % BLOCK_BYTES;
    const padded = extendToFront(data, used);
    const algorithm = { name: 'AES-CTR', counter: i2ab(this.#takeCounter(data.length)), length: 128 };
    this.#platformKey ??= platform.importKey('raw', this.#key, 'AES-CTR', false, ['encrypt']);
    return new Uint8Array(await platform.encrypt(algorithm, await this.#platformKey, padded), used);
  }

  /** Returns the counter of the current block, its highest word first, and moves the key stream on. */
  #takeCounter(byteCount: number): Uint32Array {
    let counter = this.#firstCounter + BigInt(Math.floor(this.#position / BLOCK_BYTES));
    this.#position += byteCount;
    const words = new Uint32Array(4);
    for (let i = 3; i >= 0; i--) {
      words[i] = Number(BigInt.asUintN(32, counter));
      counter >>= WORD_BITS;
    }
    return words;
  }
}

/**
 * Returns the data with `byteCount` more bytes in front, whose values don't matter.
 * Uses the memory before the data if there is any.
 */
function extendToFront(data: Uint8Array<ArrayBuffer>, byteCount: number): Uint8Array<ArrayBuffer> {
  const start = data.byteOffset - byteCount;
  if (start >= 0) return new Uint8Array(data.buffer, start, byteCount + data.length);
  const extended = new Uint8Array(byteCount + data.length);
  extended.set(data, byteCount);
  return extended;
}
