import { unsafe } from '@noble/ciphers/aes.js';

import { fromBase64 } from '../bytes';
import { CIPHER_MODULE, LAYOUT } from './cipherModule.generated';

/**
 * AES-256 in a memory of its own, which `LAYOUT` describes. Callers put the round keys, the chain and the data there.
 * Each method replaces the first `length` bytes of the data, a multiple of 16.
 */
export type CipherEngine = {
  readonly memory: ArrayBuffer;
  encryptIge(length: number): void;
  decryptIge(length: number): void;
  applyCounter(length: number): void;
};

type CipherModule = Omit<CipherEngine, 'memory'> & { memory: WebAssembly.Memory };

/** Fails where the browser forbids WebAssembly, as strict protection modes do. */
export function createFastEngine(): CipherEngine {
  const { exports } = new WebAssembly.Instance(new WebAssembly.Module(fromBase64(CIPHER_MODULE)));
  const { memory, encryptIge, decryptIge, applyCounter } = exports as CipherModule;
  writeTables(memory.buffer as ArrayBuffer);
  return { memory: memory.buffer as ArrayBuffer, encryptIge, decryptIge, applyCounter };
}

/** Does the same as `createFastEngine`, about three times slower. */
export function createPlainEngine(): CipherEngine {
  const memory = new ArrayBuffer(LAYOUT.DATA + LAYOUT.DATA_BYTES);
  const roundKeys = new Uint32Array(memory, LAYOUT.ROUND_KEYS, 60);
  const chain = new Uint32Array(memory, LAYOUT.CHAIN, 8);
  const data = new Uint32Array(memory, LAYOUT.DATA);

  const runIge = (applyRounds: typeof unsafe.encrypt, length: number) => {
    let [before0, before1, before2, before3, after0, after1, after2, after3] = chain;
    for (let i = 0; i < length / 4; i += 4) {
      const in0 = data[i];
      const in1 = data[i + 1];
      const in2 = data[i + 2];
      const in3 = data[i + 3];
      const block = applyRounds(roundKeys, in0 ^ before0, in1 ^ before1, in2 ^ before2, in3 ^ before3);
      data[i] = before0 = block.s0 ^ after0;
      data[i + 1] = before1 = block.s1 ^ after1;
      data[i + 2] = before2 = block.s2 ^ after2;
      data[i + 3] = before3 = block.s3 ^ after3;
      after0 = in0;
      after1 = in1;
      after2 = in2;
      after3 = in3;
    }
    chain.set([before0, before1, before2, before3, after0, after1, after2, after3]);
  };

  return {
    memory,
    encryptIge: (length) => runIge(unsafe.encrypt, length),
    decryptIge: (length) => runIge(unsafe.decrypt, length),
    applyCounter(length) {
      const counter = new DataView(new ArrayBuffer(16));
      for (let i = 0; i < 4; i++) counter.setUint32(i * 4, chain[i]);
      const bytes = new Uint8Array(memory, LAYOUT.DATA, length);
      unsafe.ctrCounter(roundKeys, new Uint8Array(counter.buffer), bytes, bytes);
    },
  };
}

let engine: CipherEngine | undefined;

export function getCipherEngine(): CipherEngine {
  if (engine) return engine;
  try {
    engine = createFastEngine();
  } catch {
    engine = createPlainEngine();
  }
  return engine;
}

/** Factors by which a byte is multiplied for each byte of its column, when encrypting and when decrypting. */
const ENCRYPT_FACTORS = [2, 1, 1, 3];
const DECRYPT_FACTORS = [14, 9, 13, 11];

function writeTables(memory: ArrayBuffer) {
  const substitutes = makeSubstitutes();
  const originals = new Uint8Array(256);
  substitutes.forEach((substitute, value) => {
    originals[substitute] = value;
  });
  writeTable(memory, LAYOUT.ENCRYPT_TABLES, substitutes, ENCRYPT_FACTORS);
  writeTable(memory, LAYOUT.DECRYPT_TABLES, originals, DECRYPT_FACTORS);
}

function writeTable(memory: ArrayBuffer, offset: number, box: Uint8Array, factors: number[]) {
  const words = new Uint8Array(memory, offset, 4 * 1024);
  box.forEach((byte, value) => {
    for (let table = 0; table < 4; table++) {
      factors.forEach((factor, row) => {
        words[table * 1024 + value * 4 + ((row + table) % 4)] = multiply(byte, factor);
      });
    }
  });
  new Uint8Array(memory, offset + 4 * 1024).set(box);
}

/** Multiplies two numbers in the finite field of AES, which has 256 elements. */
function multiply(a: number, b: number): number {
  let product = 0;
  for (let rest = b, power = a; rest; rest >>= 1, power = (power << 1) ^ (power & 0x80 ? 0x11b : 0)) {
    if (rest & 1) product ^= power;
  }
  return product;
}

function makeSubstitutes(): Uint8Array {
  const substitutes = new Uint8Array(256);
  // The powers of 3 go through all numbers of the field except 0. The powers
  // of 0xf6, the inverse of 3, are their inverses.
  for (let i = 0, value = 1, inverse = 1; i < 255; i++) {
    const spread = inverse ^ (inverse << 1) ^ (inverse << 2) ^ (inverse << 3) ^ (inverse << 4);
    substitutes[value] = spread ^ (spread >> 8) ^ 0x63;
    value = multiply(value, 3);
    inverse = multiply(inverse, 0xf6);
  }
  substitutes[0] = 0x63;
  return substitutes;
}
