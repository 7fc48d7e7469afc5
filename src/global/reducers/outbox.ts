import type { GlobalState, OutboxEntry } from '../types';
import { omitEntry, patch } from './patch';

export function addToOutbox(global: GlobalState, entries: readonly OutboxEntry[]): GlobalState {
  const added = Object.fromEntries(entries.map((entry) => [entry.randomIds[0], entry]));
  return patch(global, { outbox: patch(global.outbox, added) });
}

/** Called when the server has accepted or rejected the message, or when the user has deleted it. */
export function removeFromOutbox(global: GlobalState, localId: number): GlobalState {
  const entry = Object.values(global.outbox).find(({ localIds }) => localIds?.includes(localId));
  return entry ? patch(global, { outbox: omitEntry(global.outbox, entry.randomIds[0]) }) : global;
}
