import { fromBase64 } from '../bytes';
import { AuthKey } from '../keyExchange/authKey';
import { InMemorySession } from './session';

const VERSION = '1';

/** Keeps one data centre and its key in one text: id, address with its length, port, key. */
export class PackedStringSession extends InMemorySession {
  readonly #authKey = new AuthKey();

  readonly #storedKey?: Uint8Array;

  constructor(packed?: string) {
    super();
    if (!packed) return;
    if (!packed.startsWith(VERSION)) throw new Error('Not a valid string');
    const bytes = fromBase64(packed.slice(VERSION.length));
    const view = new DataView(bytes.buffer);
    const addressEnd = 3 + view.getInt16(1);
    this.setDC(bytes[0], new TextDecoder().decode(bytes.subarray(3, addressEnd)), view.getInt16(addressEnd));
    this.#storedKey = bytes.subarray(addressEnd + 2);
  }

  async load() {
    this.#authKey.setKey(this.#storedKey);
  }

  getAuthKey(dcId = this.dcId) {
    return dcId === this.dcId && this.#authKey.getKey() ? this.#authKey : undefined;
  }

  /** Does nothing, since the owner of the text deletes it. */
  delete() {}
}
