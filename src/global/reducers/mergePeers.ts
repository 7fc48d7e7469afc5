import { valuesDeepEqual } from '../../shared/equality';
import type { AppChat, AppUser } from '../../shared/types';
import { patch } from './patch';

/** Returns nothing if the stored record stays as it is, or if there is too little data for a new one. */
export function mergePeer<Peer extends AppChat | AppUser>(stored: Peer | undefined, changes: Partial<Peer>) {
  // The server sends a reduced record if the full one isn't available in that place. It must not replace a full one.
  if (changes.isMin && stored && !stored.isMin) return undefined;

  const peer = patch<Peer>(stored, stored ? pickNews(stored, changes) : changes);
  return peer.id && peer.type ? peer : undefined;
}

/**
 * The worker sends the records of peers with each of their messages,
 * mostly without changes. Equal values keep their identity.
 */
function pickNews<Peer extends object>(stored: Peer, changes: Partial<Peer>) {
  const news: Partial<Peer> = {};
  for (const key in changes) if (!valuesDeepEqual(changes[key], stored[key])) news[key] = changes[key];
  return news;
}

/** Merges many records at once. With `areFound`, records that are stored as completely already are not changed. */
export function mergePeers<Peer extends AppChat | AppUser>(
  storedById: Record<string, Peer>,
  changesById: Record<string, Partial<Peer>>,
  merge: (stored: Peer | undefined, changes: Partial<Peer>) => Peer | undefined,
  areFound = false,
) {
  const merged = new Map<string, Peer>();
  for (const [id, changes] of Object.entries(changesById)) {
    const stored = storedById[id] as Peer | undefined;
    if (areFound && stored && isKnownAsFully(stored, changes)) continue;
    const peer = merge(stored, changes);
    if (peer) merged.set(id, peer);
  }
  return merged;
}

function isKnownAsFully(stored: AppChat | AppUser, found: Partial<AppChat | AppUser>) {
  return !stored.isMin && (Boolean(found.isMin) || stored.accessHash === found.accessHash);
}
