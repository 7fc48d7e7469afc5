/*
 * Checks the conversions between bigints and bytes, the random range, modular powers and the key
 * derivation against values fixed in advance. Number conversions are tested in both directions, so
 * an error shared by writer and reader still shows up against the expected hex.
 */
import { expect, test } from 'vitest';
import {
  generateKeyDataFromNonce,
  getByteArray,
  getRandomInt,
  modExp,
  readBigIntFromBuffer,
  readBufferFromBigInt,
  toSignedLittleBuffer,
} from './bytes';

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

test.each([
  [0n, 8, false, '0000000000000000'],
  [-2n, 8, true, 'feffffffffffffff'],
  [0x010203n, 3, false, '030201'],
  [2n ** 64n + 5n, 16, true, '05000000000000000100000000000000'],
  [-(2n ** 127n), 16, true, '00000000000000000000000000000080'],
] as const)('%s in %i bytes, both ways and both orders', (value, length, isSigned, little) => {
  // Three bytes are less than one 8-byte word, so that row covers cutting off the padding, which
  // lies at the end in little order and at the start in big order. Sixteen bytes need the carry
  // into a second word.
  const bytes = readBufferFromBigInt(value, length, true, isSigned);
  expect(hex(bytes)).toBe(little);
  expect(readBigIntFromBuffer(bytes, true, isSigned)).toBe(value);
  const reversed = readBufferFromBigInt(value, length, false, isSigned);
  expect(hex(reversed)).toBe(hex(bytes.toReversed()));
  expect(readBigIntFromBuffer(reversed, false, isSigned)).toBe(value);
});

test('a number that does not fit is refused, and both readings of 8 bytes are the same bytes', () => {
  expect(() => readBufferFromBigInt(256n, 1)).toThrow(RangeError);
  expect(() => readBufferFromBigInt(-1n, 8)).toThrow(RangeError);
  // This function has no range check: both numbers have the same low 64 bits and give eight ff
  // bytes.
  expect(toSignedLittleBuffer(2n ** 64n - 1n, 8)).toEqual(toSignedLittleBuffer(-1n, 8));
});

test.each([
  [0n, false, '00'],
  [255n, false, 'ff'],
  [255n, true, '00ff'],
  [-128n, true, '80'],
  [65536n, false, '010000'],
] as const)('the shortest form of %s (signed: %s)', (value, isSigned, expected) => {
  // Signed 255 needs 8 bits plus one for the sign, so two bytes. For -128 the magnitude is 127,
  // and 7 + 1 bits fit into one.
  expect(hex(getByteArray(value, isSigned))).toBe(expected);
});

test('random numbers stay in the widest range that callers ask for', () => {
  const limit = Number.MAX_SAFE_INTEGER;
  const drawn = Array.from({ length: 50 }, () => getRandomInt(-limit, limit));
  expect(drawn.every(Number.isSafeInteger)).toBe(true);
  // The span is about 2^54, so a repeat among 50 draws would mean that random bits were lost.
  expect(new Set(drawn).size).toBe(50);
  expect(new Set(Array.from({ length: 100 }, () => getRandomInt(1, 2)))).toEqual(new Set([1, 2]));
});

test('powers by a modulus', () => {
  expect(modExp(3n, 200n, 1_000_007n)).toBe(3n ** 200n % 1_000_007n);
  expect(modExp(5n, 0n, 7n)).toBe(1n);
});

test('the key and initial vector for the last steps of a key exchange', async () => {
  const newNonce = readBigIntFromBuffer(
    Uint8Array.from({ length: 32 }, (_, i) => i + 1),
    true,
    true,
  );
  const serverNonce = readBigIntFromBuffer(
    Uint8Array.from({ length: 16 }, (_, i) => i + 0x40),
    true,
    true,
  );
  const { key, iv } = await generateKeyDataFromNonce(serverNonce, newNonce);
  expect(hex(key)).toBe('d4f63b36dad57f2bb3f34ddb7fe4cef39b1ee97b2c6d552fd396cf62de3a0ef0');
  expect(hex(iv)).toBe('93a43fd08b5d45057d074cbd36f731b237120beeee96d9ce389ad03a01020304');
});
