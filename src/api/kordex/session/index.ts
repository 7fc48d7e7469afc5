export { CallbackSession } from './callbackSession';
export { PackedStringSession } from './packedStringSession';
export { AbstractSession, InMemorySession } from './session';
export { CacheStorageSession, KeyValueSession, StoredSession, WebStorageSession } from './storedSession';
