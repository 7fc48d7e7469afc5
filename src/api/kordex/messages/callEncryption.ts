/*
 * Turns call data into packets and back with the auth key that both sides share. Each direction
 * uses its own part of that key, so the receiver has to take the sender's offset. A packet is the
 * 16-byte message key followed by the ciphertext. The message key is a hash of the padded
 * plaintext, and `makeCipher` derives the cipher from it on both sides.
 */
import { CtrCipher } from '../crypto/ctr';
import { InvalidBufferError, SecurityError } from '../errors';
import type { AuthKey } from '../keyExchange/authKey';
import { calcKey, HashedPlaintext, MESSAGE_KEY_BYTES } from './messageKey';

/**
 * The hashed part begins 88 bytes after the offset and takes 32, so the larger offset reaches 136
 * + 88 + 32 = 256, the end of a 256-byte key.
 */
const CALLER_KEY_OFFSET = 128;
const CALLEE_KEY_OFFSET = 136;
const SEQUENCE_BYTES = 4;
const PADDING = 0x20;

/** Encrypts and decrypts the messages by which the two sides of a phone call set up their connection. */
export class CallEncryptionState {
  readonly #authKey: AuthKey;

  readonly #ownOffset: number;

  readonly #otherOffset: number;

  constructor(authKey: AuthKey, isOutgoing: boolean) {
    this.#authKey = authKey;
    this.#ownOffset = isOutgoing ? CALLER_KEY_OFFSET : CALLEE_KEY_OFFSET;
    this.#otherOffset = isOutgoing ? CALLEE_KEY_OFFSET : CALLER_KEY_OFFSET;
  }

  /** The data begins with a sequence number of 4 bytes. Waits until there is a key or the signal aborts. */
  async encryptMessageData(data: Uint8Array, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
    await this.#authKey.waitForKey(signal);
    const key = this.#authKey.getKey()!;
    const plain = new HashedPlaintext(key, this.#ownOffset, Math.ceil(data.length / 4) * 4);
    // Must come before `set`, or it would overwrite the data. With 7 bytes of data, the eighth
    // stays padding.
    plain.content.fill(PADDING);
    plain.content.set(data);

    const messageKey = await plain.computeMessageKey();
    const packet = new Uint8Array(MESSAGE_KEY_BYTES + plain.content.length);
    packet.set(messageKey);
    makeCipher(key, messageKey, this.#ownOffset).encrypt(plain.content, packet.subarray(MESSAGE_KEY_BYTES));
    return packet;
  }

  /** Returns the data without its sequence number. */
  async decryptMessageData(packet: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
    if (packet.length < 8) throw new InvalidBufferError(packet);
    const key = this.#authKey.getKey();
    if (!key) throw new SecurityError('There is no auth key');
    const messageKey = packet.subarray(0, MESSAGE_KEY_BYTES);
    const encrypted = packet.subarray(MESSAGE_KEY_BYTES);
    const plain = new HashedPlaintext(key, this.#otherOffset, encrypted.length);
    // In counter mode, encrypting the ciphertext again restores the plaintext.
    makeCipher(key, messageKey, this.#otherOffset).encrypt(encrypted, plain.content);
    // Counter mode turns altered bytes into altered plaintext without an error, so nothing may be
    // returned before this check.
    await plain.checkMessageKey(messageKey);
    // The copy doesn't share memory with the auth key part in front of `content`. Padding stays at
    // its end.
    return plain.content.slice(SEQUENCE_BYTES);
  }
}

function makeCipher(key: Uint8Array, messageKey: Uint8Array, keyOffset: number): CtrCipher {
  const { aesKey, iv } = calcKey(key, messageKey, keyOffset);
  return new CtrCipher(aesKey, Uint8Array.of(...iv.subarray(0, 4), ...iv.subarray(8, 16), ...iv.subarray(24, 28)));
}
