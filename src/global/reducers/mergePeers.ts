import { valuesDeepEqual } from '../../shared/equality';
import type { AppChat, AppUser } from '../../shared/types';
import { patch } from './patch';

/** Gives nothing when the stored record is to stay as it is, or when too little is known for a new one. */
export function mergePeer<Peer extends AppChat | AppUser>(stored: Peer | undefined, changes: Partial<Peer>) {
  // The server sends a reduced record where it does not share the full one.
  if (changes.isMin && stored && !stored.isMin) return undefined;

  const peer = patch<Peer>(stored, stored ? pickNews(stored, changes) : changes);
  return peer.id && peer.type ? peer : undefined;
}

/** The worker tells of a peer with each of its messages, in new objects that say the same as the stored ones. */
function pickNews<Peer extends object>(stored: Peer, changes: Partial<Peer>) {
  const news: Partial<Peer> = {};
  for (const key in changes) if (!valuesDeepEqual(changes[key], stored[key])) news[key] = changes[key];
  return news;
}

/** Takes many at once. Newly found peers are left alone where they are known as fully already. */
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
