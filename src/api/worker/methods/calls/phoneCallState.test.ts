/*
 * Tests the key exchange of calls by playing both sides in one process, with a small prime and
 * server bytes fixed at 255. The cases cover public values that the callee has to refuse, a value
 * that differs from the promised hash, and whether both sides reach the same result.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { PhoneCallState } from './phoneCallState';

// So small that numbers often begin with a zero byte. All numbers have the length of the prime.
const PRIME = 2n ** 521n - 1n;
/**
 * 65 bytes hold 520 bits, so the 521st bit needs a 66th byte, which is either 0 or 1.
 */
const LENGTH = 66;
/**
 * The offsets cut the units into [65] and [66], so each emoji is the letter A or B.
 */
const EMOJI: [number[], number[]] = [
  [65, 66],
  [0, 1, 2],
];

const toBytes = (value: bigint) => Array.from(Buffer.from(value.toString(16).padStart(LENGTH * 2, '0'), 'hex'));
const hash = (bytes: number[]) => createHash('sha256').update(Uint8Array.from(bytes)).digest();
const config = { g: 3, p: toBytes(PRIME), random: Array(300).fill(255) };

/**
 * The promised hash fits gA, so a test that confirms this same value gets past the promise and can
 * fail only for its range.
 */
async function startCallee(gA: number[]) {
  const callee = new PhoneCallState(false);
  callee.acceptCall(config);
  callee.gAHash = hash(gA);
  return callee;
}

test.each([
  ['0', 0n],
  ['1', 1n],
  ['the prime less 1', PRIME - 1n],
  ['the prime and more', PRIME + 5n],
])('a public value of %s would give the key away', async (_name, value) => {
  const gA = toBytes(value);
  const callee = await startCallee(gA);
  await expect(callee.confirmCall(gA, ...EMOJI)).rejects.toThrow('unsafe');
  // The refusal came before any encryption was set up, so there is nothing to encode with.
  expect(await callee.encode('{}')).toBeUndefined();
});

test('a caller keeps to the value that was promised', async () => {
  const callee = await startCallee(toBytes(12345n));
  await expect(callee.confirmCall(toBytes(12346n), ...EMOJI)).rejects.toThrow('changed');
  // A missing promise counts as a broken one, even for the value that fitted the hash before.
  callee.gAHash = undefined;
  await expect(callee.confirmCall(toBytes(12345n), ...EMOJI)).rejects.toThrow('changed');
});

test('numbers keep their leading zeros, as the other side hashes them too', async () => {
  // Since one in two numbers begins with a zero byte, some of these rounds have such numbers.
  for (let round = 0; round < 8; round++) {
    const caller = new PhoneCallState(true);
    const promise = await caller.requestCall(config);
    const callee = new PhoneCallState(false);
    const gB = callee.acceptCall(config);
    callee.gAHash = Uint8Array.from(promise);
    const key = await caller.confirmCall(gB, ...EMOJI);
    expect([gB.length, key.gA.length]).toEqual([LENGTH, LENGTH]);
    // Compares the public value, the fingerprint and the emoji at once.
    expect(await callee.confirmCall(key.gA, ...EMOJI)).toEqual(key);
  }
});
