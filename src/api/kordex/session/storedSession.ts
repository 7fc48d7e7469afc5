/*
 * Loads a session from the text it is given or from one of three browser stores, and can delete
 * the stored record, but never writes one. The base class parses the record and holds the keys,
 * while the subclasses only fetch and delete text. There are no keys until `load` has succeeded.
 */
import { createStore, del, get, type UseStore } from 'idb-keyval';

import type { SessionData } from '../../../shared/types';
import { fromHex } from '../hex';
import { AuthKey } from '../keyExchange/authKey';
import { getDC } from '../utils';
import { InMemorySession } from './session';
import { readKeys, type SessionRecord, writeSessionData } from './sessionRecord';

/**
 * `session:2:0aff` gives data centre 2 and the bytes 0a and ff. A name such as `old` doesn't match
 * and is looked up in the store.
 */
const INLINE_SESSION = /^session:(\d+):([\da-f]+)$/i;
const STORE_NAME = 'Kordex';

/** Reads sessions that earlier versions stored themselves. The present version doesn't store them this way. */
export abstract class StoredSession extends InMemorySession {
  #keys = new Map<number, AuthKey>();

  /**
   * `storageKey` is either the session itself as text ("session:", data
   * centre, key) or the key under which it is stored.
   */
  constructor(protected readonly storageKey: string) {
    super();
  }

  protected abstract fetchRecord(): Promise<string | undefined>;

  protected abstract deleteRecord(): Promise<unknown>;

  async load() {
    const inline = INLINE_SESSION.exec(this.storageKey);
    if (inline) {
      const authKey = new AuthKey();
      authKey.setKey(fromHex(inline[2]));
      this.#apply(Number(inline[1]), new Map([[Number(inline[1]), authKey]]));
      return;
    }
    // Whatever fails here, be it the store, the JSON or a malformed key, is logged, and `load`
    // still resolves. The client then goes on without a stored key.
    try {
      const text = await this.fetchRecord();
      if (!text) return;
      const record = JSON.parse(text) as SessionRecord;
      // `readKeys` runs before `#apply` changes anything, so a record with an unreadable key
      // leaves the session as it was.
      this.#apply(record.mainDcId, readKeys(record));
    } catch (error) {
      console.warn('Failed to retrieve or parse session from storage');
      console.warn(error);
    }
  }

  getAuthKey(dcId = this.dcId) {
    return this.#keys.get(dcId);
  }

  getSessionData(): SessionData {
    return writeSessionData(this.dcId, this.#keys);
  }

  /**
   * Removes the stored record only; keys that are already loaded stay in memory. A failure is
   * logged and doesn't reach the caller.
   */
  async delete() {
    try {
      await this.deleteRecord();
    } catch (error) {
      console.warn('Failed to delete session from storage');
      console.warn(error);
    }
  }

  #apply(dcId: number, keys: Map<number, AuthKey>) {
    const { id, ipAddress, port } = getDC(dcId);
    this.setDC(id, ipAddress, port);
    this.#keys = keys;
  }
}

export class CacheStorageSession extends StoredSession {
  protected async fetchRecord() {
    const cache = await caches.open(STORE_NAME);
    // Without an entry, `match` gives undefined, which `load` takes as no session.
    return (await cache.match(this.storageKey))?.text();
  }

  protected async deleteRecord() {
    const cache = await caches.open(STORE_NAME);
    await cache.delete(this.storageKey);
  }
}

export class KeyValueSession extends StoredSession {
  #store?: UseStore;

  protected fetchRecord() {
    return get<string>(this.#recordKey, this.#openStore());
  }

  protected deleteRecord() {
    return del(this.#recordKey, this.#openStore());
  }

  get #recordKey() {
    // The storage key `abc` becomes `Kordex:abc`. The other two stores use the storage key as it
    // is.
    return `${STORE_NAME}:${this.storageKey}`;
  }

  #openStore() {
    // Opened at first use, so a session given as text loads without touching the database.
    this.#store ??= createStore('keyval-store', 'keyval');
    return this.#store;
  }
}

type TextStorage = { getItem(key: string): string | null; removeItem(key: string): void };

export class WebStorageSession extends StoredSession {
  readonly #storage: TextStorage;

  /**
   * The default is evaluated only when no storage is passed, so tests can run where `localStorage`
   * doesn't exist.
   */
  constructor(storageKey: string, storage = (globalThis as unknown as { localStorage: TextStorage }).localStorage) {
    super(storageKey);
    this.#storage = storage;
  }

  protected async fetchRecord() {
    return this.#storage.getItem(this.storageKey) ?? undefined;
  }

  protected async deleteRecord() {
    this.#storage.removeItem(this.storageKey);
  }
}
