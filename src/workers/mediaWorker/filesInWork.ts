import { sha256 } from '@noble/hashes/sha2.js';
import { createStore, get, set } from 'idb-keyval';
import type { MessageFromWorker } from '../messages';

declare const self: DedicatedWorkerGlobalScope;

const store = createStore('pv-refused-files', 'store');

/** What makes two files the same, wherever and whenever they were loaded. */
export function fingerprintOf(file: Uint8Array) {
  return Array.from(sha256(file), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * Tells the page whose file the worker takes up, right before each piece of work that it cannot leave. If it never comes
 * back from it, the page replaces the worker and has that file refused. Whatever the page hears next ends the work, also
 * this without a file.
 */
export function announceWork(fingerprint: string | undefined) {
  self.postMessage({ type: 'update', update: fingerprint } satisfies MessageFromWorker);
}

export function refuseFile(fingerprint: string) {
  return set(fingerprint, true, store);
}

export async function assertNotRefused(fingerprint: string) {
  // Some browsers refuse the storage, and then it is better to draw all than none.
  const isRefused = await get(fingerprint, store).catch(() => false);
  if (isRefused) throw new Error('This file has stopped a worker before');
}
