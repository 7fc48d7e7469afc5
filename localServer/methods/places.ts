import { Api } from '../schema';
import type { PeerKey } from '../world/types';
import { peerOf } from './inputs';
import type { Call } from './registry';

/** The position of a message, or of a chat by its last message, in a list that covers all chats. */
export type Place = { date: number; id: number; peer: PeerKey | '' };

/**
 * Sorts by date, newest first. Entries of the same second need an order as well, or pages could leave some of them out.
 */
export function comparePlaces(a: Place, b: Place): number {
  return b.date - a.date || b.id - a.id || (a.peer < b.peer ? -1 : Number(a.peer > b.peer));
}

/** Returns the page behind the given position. An offset with only a date includes all entries of that second. */
export function pageAfter<Entry extends { place: Place }>(
  call: Call,
  entries: readonly Entry[],
  offset: { date: number; id: number; peer: Api.TypeInputPeer },
  limit: number,
): Entry[] {
  const { date, id, peer } = offset;
  const place: Place =
    peer instanceof Api.InputPeerEmpty
      ? { date: date || Infinity, id: Infinity, peer: '' }
      : { date, id, peer: peerOf(call, peer) };
  const start = entries.findIndex((entry) => comparePlaces(place, entry.place) < 0);
  return start < 0 ? [] : entries.slice(start, start + limit);
}
