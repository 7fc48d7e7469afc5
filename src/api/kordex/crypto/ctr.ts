import { unsafe } from '@noble/ciphers/aes.js';

const BLOCK_BYTES = 16;

/** AES-256 in counter mode as one endless key stream: every call continues where the last one stopped. */
export class CtrCipher {
  readonly #roundKeys: Uint32Array;

  readonly #counter: Uint8Array;

  readonly #keyStream = new Uint8Array(BLOCK_BYTES);

  /** Bytes of the current key stream block that are used up. */
  #used = BLOCK_BYTES;

  constructor(key: Uint8Array, iv: Uint8Array) {
    if (!(key instanceof Uint8Array) || !(iv instanceof Uint8Array) || iv.length !== BLOCK_BYTES) {
      throw new Error('Key and iv need to be a buffer');
    }
    this.#roundKeys = unsafe.expandKeyLE(key);
    this.#counter = iv.slice();
  }

  /** Encrypts or decrypts; the target may be the data itself. */
  encrypt(data: Uint8Array, target: Uint8Array<ArrayBuffer> = new Uint8Array(data.length)): Uint8Array<ArrayBuffer> {
    let position = this.#applyRest(data, target, 0);
    const blocksEnd = position + Math.floor((data.length - position) / BLOCK_BYTES) * BLOCK_BYTES;
    if (blocksEnd > position) {
      const blocks = data.subarray(position, blocksEnd);
      const place = target.subarray(position, blocksEnd);
      // The block function writes whole words only where they belong in memory.
      if (place.byteOffset % 4) place.set(unsafe.ctrCounter(this.#roundKeys, this.#counter, blocks));
      else unsafe.ctrCounter(this.#roundKeys, this.#counter, blocks, place);
      position = blocksEnd;
    }
    if (position < data.length) {
      this.#keyStream.fill(0);
      unsafe.ctrCounter(this.#roundKeys, this.#counter, this.#keyStream, this.#keyStream);
      this.#used = 0;
      this.#applyRest(data, target, position);
    }
    return target;
  }

  #applyRest(data: Uint8Array, target: Uint8Array, start: number): number {
    const end = Math.min(data.length, start + BLOCK_BYTES - this.#used);
    for (let i = start; i < end; i++) target[i] = data[i] ^ this.#keyStream[this.#used++];
    return end;
  }
}
