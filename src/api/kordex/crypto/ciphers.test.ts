import { createCipheriv, createDecipheriv } from 'node:crypto';
import { unsafe } from '@noble/ciphers/aes.js';
import { describe, expect, test } from 'vitest';
import { concatBytes } from '../bytes';
import { createFastEngine, createPlainEngine } from './cipherEngine';
import { LAYOUT } from './cipherModule.generated';
import { CtrCipher } from './ctr';
import { IgeCipher } from './ige';

const key = Uint8Array.from({ length: 32 }, (_, i) => (i * 37 + 5) % 256);
const iv = Uint8Array.from({ length: 32 }, (_, i) => (i * 91 + 17) % 256);
const makeData = (length: number) => Uint8Array.from({ length }, (_, i) => (i * i + 3 * i) % 251);

/** Encrypts block by block, as the mode is defined. */
function encryptByDefinition(data: Uint8Array) {
  const cipher = createCipheriv('aes-256-ecb', key, null).setAutoPadding(false);
  const result = new Uint8Array(data.length);
  let lastCipher: Uint8Array = iv.subarray(0, 16);
  let lastPlain: Uint8Array = iv.subarray(16);
  for (let start = 0; start < data.length; start += 16) {
    const plain = data.subarray(start, start + 16);
    const block = cipher.update(plain.map((byte, i) => byte ^ lastCipher[i]));
    lastCipher = Uint8Array.from(block, (byte, i) => byte ^ lastPlain[i]);
    lastPlain = plain;
    result.set(lastCipher, start);
  }
  return result;
}

describe('infinite garble extension', () => {
  test('follows its definition in both directions, also from the middle of a buffer', () => {
    const data = makeData(1 + 16 * 40).subarray(1);
    const encrypted = new IgeCipher(key, iv).encryptIge(data);
    expect(encrypted).toEqual(encryptByDefinition(data));
    expect(new IgeCipher(key, iv).decryptIge(encrypted)).toEqual(data);
  });

  test('fills the last block up with random bytes', () => {
    const randomBytes = (count: number) => new Uint8Array(count).fill(9);
    const encrypted = new IgeCipher(key, iv, { randomBytes }).encryptIge(makeData(20));
    expect(new IgeCipher(key, iv).decryptIge(encrypted)).toEqual(
      Uint8Array.of(...makeData(20), ...new Uint8Array(12).fill(9)),
    );
  });
});

test('the counter stream continues over calls of any length and past the end of the counter', async () => {
  const counter = new Uint8Array(16).fill(0xff);
  const data = makeData(20_000);
  const expected = new Uint8Array(createDecipheriv('aes-256-ctr', key, counter).update(data));

  const cipher = new CtrCipher(key, counter);
  const pieces: Promise<Uint8Array>[] = [];
  let start = 0;
  for (const length of [1, 4, 11, 0, 16, 33, 5000, 5, 8000, 64, 300, 6566]) {
    pieces.push(cipher.encryptLong(data.slice(start, start + length)));
    start += length;
  }
  expect(concatBytes(...(await Promise.all(pieces)))).toEqual(expected);
});

test('without WebAssembly the results are the same', () => {
  const engines = [createFastEngine(), createPlainEngine()];
  const results = engines.map((engine) => {
    new Uint32Array(engine.memory, LAYOUT.ROUND_KEYS).set(unsafe.expandKeyLE(key));
    new Uint8Array(engine.memory, LAYOUT.CHAIN).set(iv.map((byte, i) => (i > 3 && i < 16 ? 0xff : byte)));
    const data = new Uint8Array(engine.memory, LAYOUT.DATA, 4096);
    data.set(makeData(4096));
    engine.applyCounter(data.length);
    engine.encryptIge(data.length);
    new Uint32Array(engine.memory, LAYOUT.ROUND_KEYS).set(unsafe.expandKeyDecLE(key));
    engine.decryptIge(data.length / 2);
    return data.slice();
  });
  expect(results[0]).toEqual(results[1]);
});
