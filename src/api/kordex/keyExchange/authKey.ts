import { equalBytes, fromSignedLittleBuffer, readBigIntFromBuffer, toSignedLittleBuffer } from '../bytes';
import { sha1Sync } from '../crypto/hashes';

type Waiter = () => void;

/** The key shared with one data centre. The object stays the same while its key is made, changed or deleted. */
export class AuthKey {
  #key?: Uint8Array;

  #hash?: Uint8Array;

  #auxHash?: bigint;

  #keyId?: bigint;

  readonly #waiters = new Set<Waiter>();

  constructor(key?: Uint8Array, hash?: Uint8Array) {
    if (key && hash) this.#take(key, hash);
  }

  get auxHash() {
    return this.#auxHash;
  }

  get keyId() {
    return this.#keyId;
  }

  setKey(value: AuthKey | Uint8Array | undefined) {
    const key = value instanceof AuthKey ? value.getKey() : value;
    if (key?.length) {
      this.#take(key, sha1Sync(key));
    } else {
      this.#key = this.#hash = this.#auxHash = this.#keyId = undefined;
    }
  }

  getKey() {
    return this.#key;
  }

  /** SHA-1 of the key. */
  getHash() {
    return this.#hash;
  }

  /** Resolves as soon as there is a key, or rejects with the signal's reason. */
  waitForKey(signal?: AbortSignal): Promise<void> {
    if (this.#keyId !== undefined) return Promise.resolve();
    return new Promise((resolve, reject) => {
      const giveUp = () => {
        this.#waiters.delete(finish);
        reject(signal!.reason);
      };
      const finish = () => {
        signal?.removeEventListener('abort', giveUp);
        resolve();
      };
      if (signal?.aborted) {
        giveUp();
        return;
      }
      signal?.addEventListener('abort', giveUp, { once: true });
      this.#waiters.add(finish);
    });
  }

  /** Computes the answer by which the server proves that it has made the same key. */
  calcNewNonceHash(newNonce: bigint, number: number): bigint {
    if (this.#auxHash === undefined) throw new Error('There is no auth key');
    const data = new Uint8Array(41);
    data.set(toSignedLittleBuffer(newNonce, 32));
    data[32] = number;
    data.set(toSignedLittleBuffer(this.#auxHash, 8), 33);
    return fromSignedLittleBuffer(sha1Sync(data).subarray(4, 20));
  }

  equals(other: unknown): boolean {
    if (!(other instanceof AuthKey) || !this.#key || !other.#key) return false;
    return equalBytes(this.#key, other.#key);
  }

  #take(key: Uint8Array, hash: Uint8Array) {
    this.#key = key;
    this.#hash = hash;
    this.#auxHash = readBigIntFromBuffer(hash.subarray(0, 8));
    this.#keyId = readBigIntFromBuffer(hash.subarray(12, 20));
    for (const finish of this.#waiters) finish();
    this.#waiters.clear();
  }
}
