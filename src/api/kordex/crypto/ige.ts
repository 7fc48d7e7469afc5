import { unsafe } from '@noble/ciphers/aes.js';

import { type Random, realSurroundings } from '../surroundings';
import { type CipherEngine, getCipherEngine } from './cipherEngine';
import { LAYOUT } from './cipherModule.generated';

const BLOCK_BYTES = 16;

/**
 * AES-256 in infinite garble extension mode. The IV is the ciphertext block before the first one,
 * followed by the plaintext block before it.
 */
export class IgeCipher {
  readonly #key: Uint8Array;

  readonly #iv: Uint8Array;

  readonly #surroundings: Random;

  constructor(key: Uint8Array, iv: Uint8Array, surroundings: Random = realSurroundings) {
    if (key.length !== 32 || iv.length !== 32) throw new Error('Key and iv need to be 32 bytes long');
    this.#key = key;
    this.#iv = iv;
    this.#surroundings = surroundings;
  }

  /** Pads the last block with random bytes. */
  encryptIge(data: Uint8Array): Uint8Array<ArrayBuffer> {
    const padded = new Uint8Array(Math.ceil(data.length / BLOCK_BYTES) * BLOCK_BYTES);
    padded.set(data);
    padded.set(this.#surroundings.randomBytes(padded.length - data.length), data.length);
    this.encryptInto(padded, padded);
    return padded;
  }

  decryptIge(data: Uint8Array): Uint8Array<ArrayBuffer> {
    const plain = new Uint8Array(data.length);
    this.decryptInto(data, plain);
    return plain;
  }

  /** The data must consist of whole blocks. `target` may be the data itself. */
  encryptInto(data: Uint8Array, target: Uint8Array) {
    const engine = getCipherEngine();
    run(engine, engine.encryptIge, unsafe.expandKeyLE(this.#key), this.#iv, data, target);
  }

  /** The data must consist of whole blocks. `target` may be the data itself. */
  decryptInto(data: Uint8Array, target: Uint8Array) {
    const engine = getCipherEngine();
    const chain = new Uint8Array(32);
    chain.set(this.#iv.subarray(16));
    chain.set(this.#iv.subarray(0, 16), 16);
    run(engine, engine.decryptIge, unsafe.expandKeyDecLE(this.#key), chain, data, target);
  }
}

function run(
  { memory }: CipherEngine,
  mode: (length: number) => void,
  roundKeys: Uint32Array,
  chain: Uint8Array,
  data: Uint8Array,
  target: Uint8Array,
) {
  if (data.length % BLOCK_BYTES) throw new Error('Data must consist of whole blocks');
  new Uint32Array(memory, LAYOUT.ROUND_KEYS).set(roundKeys);
  new Uint8Array(memory, LAYOUT.CHAIN).set(chain);
  const room = new Uint8Array(memory, LAYOUT.DATA, LAYOUT.DATA_BYTES);
  for (let start = 0; start < data.length; start += LAYOUT.DATA_BYTES) {
    const piece = data.subarray(start, start + LAYOUT.DATA_BYTES);
    room.set(piece);
    mode(piece.length);
    target.set(room.subarray(0, piece.length), start);
  }
}
