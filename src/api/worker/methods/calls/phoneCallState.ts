import { ExposedPromise } from '../../../../shared/schedulers';
import type { AppDhConfig } from '../../../../shared/types';
import { AuthKey, CallEncryptionState, helpers } from '../../../kordex';

const SECRET_BYTES = 256;
const FINGERPRINT_OFFSET = 12;
const SEQUENCE_BYTES = 4;
const EMOJI_HASH_BYTES = 8;

type OwnValue = {
  p: bigint;
  /** The length of the prime in bytes. Numbers are sent and hashed with this length, including leading zeros. */
  length: number;
  /** The secret number from which the key is computed. It never leaves this device. */
  secret: bigint;
  bytes: Uint8Array;
};

/** The key exchange of a phone call on this side, and the encryption of its messages. The server can't read them. */
export class PhoneCallState {
  /**
   * The hash of the caller's public value. The caller sends it first, and
   * so can't choose a value that fits the callee's.
   */
  gAHash?: Uint8Array;

  #own?: OwnValue;

  #encryption?: CallEncryptionState;

  #seq = 0;

  /** Resolves to the encryption once this side has the key, or to `undefined` if the call ends before. */
  readonly #agreement = new ExposedPromise<CallEncryptionState | undefined>();

  /** Messages have to stay in order, but hashing may finish in a different one. */
  readonly #encodeInOrder = makeSequence();

  readonly #decodeInOrder = makeSequence();

  constructor(readonly isOutgoing: boolean) {}

  /** Starts the exchange as the caller. Returns the hash of the public value. */
  async requestCall(config: AppDhConfig): Promise<number[]> {
    return Array.from(await helpers.sha256(this.#choose(config)));
  }

  /** Answers the caller. Returns the callee's public value. */
  acceptCall(config: AppDhConfig): number[] {
    return Array.from(this.#choose(config));
  }

  #choose({ g, p: prime, random }: AppDhConfig): Uint8Array {
    const secretBytes = helpers.generateRandomBytes(SECRET_BYTES);
    // The server's random bytes are mixed in, so that the secret can't be guessed
    // even if this computer's random numbers are weak.
    random.slice(0, SECRET_BYTES).forEach((byte, index) => {
      secretBytes[index] ^= byte;
    });
    const secret = helpers.fromBigEndianBuffer(secretBytes);
    const p = helpers.fromBigEndianBuffer(Uint8Array.from(prime));
    const length = prime.length;
    const bytes = helpers.toBigEndianBuffer(helpers.modExp(BigInt(g), secret, p), length);
    this.#own = { p, length, secret, bytes };
    return bytes;
  }

  /**
   * Computes the key from the other side's public value. The emoji are the same
   * on both sides unless the call is intercepted.
   */
  async confirmCall(peerValueBytes: readonly number[], emojiUnits: readonly number[], emojiOffsets: readonly number[]) {
    if (!this.#own) throw new Error('The call has no secret of its own yet');
    const { p, length, secret, bytes } = this.#own;
    const received = Uint8Array.from(peerValueBytes);
    const peerValue = helpers.fromBigEndianBuffer(received);
    if (peerValue <= 1n || peerValue >= p - 1n) throw new Error('The public value of the other side is unsafe');
    if (!this.isOutgoing && !(await this.#isPromised(received))) {
      throw new Error('The caller has changed its public value');
    }

    const key = helpers.toBigEndianBuffer(helpers.modExp(peerValue, secret, p), length);
    const gA = this.isOutgoing ? bytes : helpers.toBigEndianBuffer(peerValue, length);
    const keyHash = await helpers.sha1(key);
    const emojis = await pickEmojis(helpers.concatBytes(key, gA), emojiUnits, emojiOffsets);

    this.#encryption = new CallEncryptionState(new AuthKey(key, keyHash), this.isOutgoing);
    this.#agreement.resolve(this.#encryption);
    return {
      gA: Array.from(gA),
      keyFingerprint: helpers.readBigIntFromBuffer(keyHash.subarray(FINGERPRINT_OFFSET)).toString(),
      emojis,
    };
  }

  async #isPromised(gA: Uint8Array) {
    return Boolean(this.gAHash && helpers.equalBytes(await helpers.sha256(gA), this.gAHash));
  }

  /** Returns `undefined` as long as there is no key. */
  async encode(text: string): Promise<number[] | undefined> {
    const encryption = this.#encryption;
    if (!encryption) return undefined;

    const sequence = new Uint8Array(SEQUENCE_BYTES);
    new DataView(sequence.buffer).setUint32(0, this.#seq++);
    const data = helpers.concatBytes(sequence, new TextEncoder().encode(text));
    return Array.from(await this.#encodeInOrder(() => encryption.encryptMessageData(data)));
  }

  /** Waits for the key. Resolves to `undefined` if the call ends before there is one. */
  decode(packet: readonly number[]): Promise<unknown> {
    return this.#decodeInOrder(async () => {
      const encryption = await this.#agreement.promise;
      if (!encryption) return undefined;
      const data = await encryption.decryptMessageData(Uint8Array.from(packet));
      return JSON.parse(new TextDecoder().decode(data)) as unknown;
    });
  }

  destroy() {
    this.#agreement.resolve(undefined);
  }
}

/** An account can have only one phone call at a time. */
export const currentCall: { state?: PhoneCallState } = {};

/** Returns a function that runs tasks one after the other, even if one of them fails. */
function makeSequence() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(task: () => Promise<Result>) => {
    const result = last.then(task, task);
    last = result;
    return result;
  };
}

async function pickEmojis(source: Uint8Array, units: readonly number[], offsets: readonly number[]) {
  const hash = await helpers.sha256(source);
  const count = BigInt(offsets.length - 1);
  let emojis = '';
  for (let start = 0; start < hash.length; start += EMOJI_HASH_BYTES) {
    const group = hash.slice(start, start + EMOJI_HASH_BYTES);
    group[0] &= 127;
    const index = Number(helpers.fromBigEndianBuffer(group) % count);
    emojis += String.fromCharCode(...units.slice(offsets[index], offsets[index + 1]));
  }
  return emojis;
}
