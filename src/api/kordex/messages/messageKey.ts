import { sha256, sha256Sync } from '../crypto/hashes';
import { SecurityError } from '../errors';

export const MESSAGE_KEY_BYTES = 16;

const HASHED_KEY_OFFSET = 88;
const HASHED_KEY_BYTES = 32;

/**
 * Memory for a plaintext, behind the part of the auth key that is hashed with it. So large messages need not be copied
 * for the hash. `keyOffset` depends on which side has sent the message.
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

  /** Computes the message key: it identifies the content and, with the auth key, gives the key for its encryption. */
  async computeMessageKey(): Promise<Uint8Array<ArrayBuffer>> {
    return (await sha256(this.#hashed)).subarray(8, 24);
  }

  /**
   * Returns the packet with room for its header. The header overwrites the part of the
   * auth key; the content may be encrypted in place.
   */
  openPacket(headerBytes: number): Uint8Array<ArrayBuffer> {
    const start = HASHED_KEY_BYTES - headerBytes;
    // The packet's memory may be passed on as a whole, and must not contain a piece of the auth key.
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
