import { sha256, sha256Sync } from '../crypto/hashes';
import { SecurityError } from '../errors';

export const MESSAGE_KEY_BYTES = 16;

const HASHED_KEY_OFFSET = 88;
const HASHED_KEY_BYTES = 32;

/**
 * Room for a plaintext. The part of the auth key that is hashed along stands in front of it,
 * so that large messages never have to be joined again. `keyOffset` differs by who has sent the message.
 */
export class HashedPlaintext {
  readonly content: Uint8Array<ArrayBuffer>;

  readonly #hashed: Uint8Array<ArrayBuffer>;

  constructor(authKey: Uint8Array, keyOffset: number, byteCount: number) {
    const start = HASHED_KEY_OFFSET + keyOffset;
    this.#hashed = new Uint8Array(HASHED_KEY_BYTES + byteCount);
    this.#hashed.set(authKey.subarray(start, start + HASHED_KEY_BYTES));
    this.content = this.#hashed.subarray(HASHED_KEY_BYTES);
  }

  /** Names the content and, with the auth key, gives the key that hides it. */
  async computeMessageKey(): Promise<Uint8Array<ArrayBuffer>> {
    return (await sha256(this.#hashed)).subarray(8, 24);
  }

  /** The packet for the content, which may be encrypted in place: its header takes the room of the hashed key. */
  openPacket(headerBytes: number): Uint8Array<ArrayBuffer> {
    const start = HASHED_KEY_BYTES - headerBytes;
    // Whoever takes the packet's memory as a whole must not get a piece of the key.
    this.#hashed.fill(0, 0, start);
    return this.#hashed.subarray(start);
  }

  async checkMessageKey(messageKey: Uint8Array) {
    const expected = await this.computeMessageKey();
    if (!expected.every((byte, i) => byte === messageKey[i])) {
      throw new SecurityError("Received msg_key doesn't match with expected one");
    }
  }
}

export function calcKey(authKey: Uint8Array, messageKey: Uint8Array, keyOffset: number) {
  const forward = new Uint8Array(52);
  forward.set(messageKey);
  forward.set(authKey.subarray(keyOffset, keyOffset + 36), MESSAGE_KEY_BYTES);
  const backward = new Uint8Array(52);
  backward.set(authKey.subarray(keyOffset + 40, keyOffset + 76));
  backward.set(messageKey, 36);
  const a = sha256Sync(forward);
  const b = sha256Sync(backward);
  return { aesKey: interleave(a, b), iv: interleave(b, a) };
}

function interleave(outer: Uint8Array, inner: Uint8Array): Uint8Array<ArrayBuffer> {
  const result = new Uint8Array(outer);
  result.set(inner.subarray(8, 24), 8);
  return result;
}
