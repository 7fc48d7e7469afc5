import { unsafe } from '@noble/ciphers/aes.js';

import { getCipherEngine } from './cipherEngine';
import { LAYOUT } from './cipherModule.generated';

const BLOCK_BYTES = 16;
const COUNTER_BITS = 128;

/** AES-256 in counter mode as one endless key stream: every call continues where the last one stopped. */
export class CtrCipher {
  readonly #roundKeys: Uint32Array;

  readonly #firstCounter: bigint;

  /** Bytes of the key stream that are used up. */
  #position = 0;

  constructor(key: Uint8Array, iv: Uint8Array) {
    if (!(key instanceof Uint8Array) || !(iv instanceof Uint8Array) || iv.length !== BLOCK_BYTES) {
      throw new Error('Key and iv need to be a buffer');
    }
    this.#roundKeys = unsafe.expandKeyLE(key);
    const view = new DataView(iv.buffer, iv.byteOffset);
    this.#firstCounter = (view.getBigUint64(0) << 64n) | view.getBigUint64(8);
  }

  /** Encrypts or decrypts; the target may be the data itself. */
  encrypt(data: Uint8Array, target: Uint8Array<ArrayBuffer> = new Uint8Array(data.length)): Uint8Array<ArrayBuffer> {
    const { memory, applyCounter } = getCipherEngine();
    new Uint32Array(memory, LAYOUT.ROUND_KEYS).set(this.#roundKeys);
    const room = new Uint8Array(memory, LAYOUT.DATA, LAYOUT.DATA_BYTES);
    for (let start = 0; start < data.length; ) {
      // What was used of the current block stays in front of the data and is left out of the result.
      const used = this.#position % BLOCK_BYTES;
      const piece = data.subarray(start, start + LAYOUT.DATA_BYTES - used);
      const end = used + piece.length;
      room.set(piece, used);
      this.#writeCounter(memory);
      applyCounter(Math.ceil(end / BLOCK_BYTES) * BLOCK_BYTES);
      target.set(room.subarray(used, end), start);
      start += piece.length;
      this.#position += piece.length;
    }
    return target;
  }

  #writeCounter(memory: ArrayBuffer) {
    const block = BigInt(Math.floor(this.#position / BLOCK_BYTES));
    let counter = BigInt.asUintN(COUNTER_BITS, this.#firstCounter + block);
    const words = new Uint32Array(memory, LAYOUT.CHAIN, 4);
    for (let i = 3; i >= 0; i--) {
      words[i] = Number(counter & 0xffffffffn);
      counter >>= 32n;
    }
  }
}
