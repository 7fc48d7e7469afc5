import { sha256 } from '@noble/hashes/sha2.js';
import { createStore, get, set } from 'idb-keyval';
import type { MessageFromWorker } from '../messages';

declare const self: DedicatedWorkerGlobalScope;

// An earlier store, `pv-refused-files`, also has harmless files that were loading beside an endless one.
const store = createStore('pv-endless-files', 'store');

/** The hash of a file's content, by which a refused file is recognized later. */
export function fingerprintOf(file: Uint8Array) {
  return Array.from(sha256(file), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * Tells the page which file the worker is going to process. A damaged file may keep the worker busy for ever. The page
 * then replaces the worker and refuses the file from then on. Any later message, such as this one without a file, tells
 * that the worker has finished.
 */
export function announceWork(fingerprint: string | undefined) {
  self.postMessage({ type: 'update', update: fingerprint } satisfies MessageFromWorker);
}

export function refuseFile(fingerprint: string) {
  return set(fingerprint, true, store);
}

export async function assertNotRefused(fingerprint: string) {
  // Some browsers don't allow the storage. Then no file is refused.
  const isRefused = await get(fingerprint, store).catch(() => false);
  if (isRefused) throw new Error('This file has stopped a worker before');
}
