import { Api } from '../schema';
import type { PeerKey } from '../world/types';
import { peerOf } from './inputs';
import type { Call } from './registry';

/** Where a message, or a chat with its last message, stands in a list that goes through all chats. */
export type Place = { date: number; id: number; peer: PeerKey | '' };

/** Newest first. What is of the same second has an order, too, or some of it would be missing between two pages. */
export function comparePlaces(a: Place, b: Place): number {
  return b.date - a.date || b.id - a.id || (a.peer < b.peer ? -1 : Number(a.peer > b.peer));
}

/** The page that begins after the given place. Who names only a date gets all of that second. */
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
