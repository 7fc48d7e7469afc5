import { sha1 } from './crypto/hashes';
import { pause, type Random, realSurroundings } from './surroundings';

export { sha1, sha256 } from './crypto/hashes';

const WORD_SIZE = 8;

export function generateRandomBytes(count: number): Uint8Array<ArrayBuffer> {
  return realSurroundings.randomBytes(count);
}

export function generateRandomLong(isSigned = true): bigint {
  return readBigIntFromBuffer(generateRandomBytes(WORD_SIZE), true, isSigned);
}

/** Returns a random whole number from min to max. All are equally probable. */
export function getRandomInt(min: number, max: number, { randomBytes }: Random = realSurroundings): number {
  const span = BigInt(Math.floor(max)) - BigInt(Math.ceil(min)) + 1n;
  // With 64 random bits more than needed, the remainder is practically uniform.
  const random = readBigIntFromBuffer(randomBytes(2 * WORD_SIZE));
  return Number(BigInt(Math.ceil(min)) + (random % span));
}

export function readBigIntFromBuffer(bytes: Uint8Array, isLittle = true, isSigned = false): bigint {
  const size = Math.ceil(bytes.length / WORD_SIZE) * WORD_SIZE;
  const words = new Uint8Array(size);
  words.set(bytes, isLittle ? 0 : size - bytes.length);
  const view = new DataView(words.buffer);
  let value = 0n;
  for (let offset = 0; offset < size; offset += WORD_SIZE) {
    const word = isLittle ? view.getBigUint64(size - WORD_SIZE - offset, true) : view.getBigUint64(offset);
    value = (value << 64n) | word;
  }
  return isSigned ? BigInt.asIntN(bytes.length * 8, value) : value;
}

/** Returns the number in exactly `length` bytes. Throws if it doesn't fit. */
export function readBufferFromBigInt(
  value: bigint,
  length: number,
  isLittle = true,
  isSigned = false,
): Uint8Array<ArrayBuffer> {
  const bits = length * 8;
  if (value !== (isSigned ? BigInt.asIntN(bits, value) : BigInt.asUintN(bits, value))) {
    throw new RangeError(`The number does not fit into ${length} ${isSigned ? 'signed' : 'unsigned'} bytes`);
  }
  return toBytes(value, length, isLittle);
}

/** Reads a number in the form in which the protocol writes ids and nonces. */
export function fromSignedLittleBuffer(bytes: Uint8Array): bigint {
  return readBigIntFromBuffer(bytes, true, true);
}

/** Returns the number as two's complement. An unsigned number with the same bytes is accepted as well. */
export function toSignedLittleBuffer(value: bigint | number, length: number): Uint8Array<ArrayBuffer> {
  return toBytes(BigInt(value), length, true);
}

/** Reads a number with its most significant byte first, the form of numbers in key exchanges. */
export function fromBigEndianBuffer(bytes: Uint8Array): bigint {
  return readBigIntFromBuffer(bytes, false);
}

export function toBigEndianBuffer(value: bigint, length: number): Uint8Array<ArrayBuffer> {
  return readBufferFromBigInt(value, length, false);
}

/** Returns the number in as few bytes as possible, the most significant byte first. */
export function getByteArray(value: bigint | number, isSigned = false): Uint8Array<ArrayBuffer> {
  const number = BigInt(value);
  const magnitude = number < 0n ? -number - 1n : number;
  const bits = magnitude === 0n ? 0 : magnitude.toString(2).length;
  return readBufferFromBigInt(number, Math.max(1, Math.ceil((bits + (isSigned ? 1 : 0)) / 8)), false, isSigned);
}

export function modExp(base: bigint, exponent: bigint, modulus: bigint): bigint {
  let result = 1n % modulus;
  let power = bigIntMod(base, modulus);
  for (let rest = exponent; rest > 0n; rest >>= 1n) {
    if (rest & 1n) result = (result * power) % modulus;
    power = (power * power) % modulus;
  }
  return result;
}

export function bigIntMod(a: bigint, m: bigint): bigint {
  return ((a % m) + m) % m;
}

export function mod(a: number, b: number): number {
  return ((a % b) + b) % b;
}

export function bufferXor(a: Uint8Array, b: Uint8Array): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(a, (byte, index) => byte ^ b[index]!);
}

export function concatBytes(...parts: Uint8Array[]): Uint8Array<ArrayBuffer> {
  const joined = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    joined.set(part, offset);
    offset += part.length;
  }
  return joined;
}

export function equalBytes(a: Uint8Array, b: Uint8Array): boolean {
  return a.length === b.length && a.every((byte, index) => byte === b[index]);
}

export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
}

/** Derives the key and initial vector that encrypt the last steps of a key exchange. */
export async function generateKeyDataFromNonce(
  serverNonce: bigint,
  newNonce: bigint,
): Promise<{ key: Uint8Array<ArrayBuffer>; iv: Uint8Array<ArrayBuffer> }> {
  const server = toSignedLittleBuffer(serverNonce, 16);
  const fresh = toSignedLittleBuffer(newNonce, 32);
  const [freshServer, serverFresh, freshFresh] = await Promise.all([
    sha1(concatBytes(fresh, server)),
    sha1(concatBytes(server, fresh)),
    sha1(concatBytes(fresh, fresh)),
  ]);
  return {
    key: concatBytes(freshServer, serverFresh.subarray(0, 12)),
    iv: concatBytes(serverFresh.subarray(12, 20), freshFresh, fresh.subarray(0, 4)),
  };
}

/** Turns each word into four bytes, the most significant byte first. */
export { i2abLow as convertToLittle } from './crypto/words';

export function sleep(ms: number): Promise<void> {
  return pause(realSurroundings, ms);
}

function toBytes(value: bigint, length: number, isLittle: boolean): Uint8Array<ArrayBuffer> {
  const size = Math.ceil(length / WORD_SIZE) * WORD_SIZE;
  const view = new DataView(new ArrayBuffer(size));
  let rest = value;
  for (let offset = 0; offset < size; offset += WORD_SIZE) {
    if (isLittle) view.setBigInt64(offset, rest, true);
    else view.setBigInt64(size - WORD_SIZE - offset, rest);
    rest >>= 64n;
  }
  const start = isLittle ? 0 : size - length;
  return new Uint8Array(view.buffer.slice(start, start + length));
}
