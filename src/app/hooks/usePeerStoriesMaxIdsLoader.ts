import { useDeferredEffect } from '../../framework';
import { getActions, getGlobal } from '../../global';
import { isChatChannel, isPeerChat, isUserBot } from '../../global/helpers';
import { selectPeer, selectUserStatus } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { throttle } from '../../shared/schedulers';

const COOL_DOWN_MS = 3_600_000;
const BATCH_SIZE = 100;
const FLUSH_INTERVAL_MS = 500;

const requestedAt = new Map<string, number>();
const pendingIds = new Set<string>();

// Not called for the first row at once, so that one request is enough for all rows that appear together.
const flush = throttle(requestBatch, FLUSH_INTERVAL_MS, false);

/**
 * Checks which of these peers have stories. Only pass peers
 * that are visible. Each one is requested at most once an hour.
 */
export function usePeerStoriesMaxIdsLoader(peerIds: readonly string[]) {
  useDeferredEffect(() => {
    const global = getGlobal();
    const wantedIds = peerIds.filter((peerId) => canHaveUnknownStories(global, peerId));
    if (!wantedIds.length) return undefined;

    for (const peerId of wantedIds) pendingIds.add(peerId);
    flush();
    // Rows that were only scrolled past are not requested.
    return () => {
      for (const peerId of wantedIds) pendingIds.delete(peerId);
    };
  }, [peerIds.join()]);
}

/** The server sends updates about the stories of contacts and of the current user, but not about others. */
function canHaveUnknownStories(global: GlobalState, peerId: string) {
  const peer = selectPeer(global, peerId);
  if (!peer || Date.now() - (requestedAt.get(peerId) ?? 0) < COOL_DOWN_MS) return false;
  if (isPeerChat(peer)) return isChatChannel(peer);

  const status = selectUserStatus(global, peerId);
  const hasStatus = Boolean(status) && status!.type !== 'userStatusEmpty';
  return hasStatus && !peer.isContact && !peer.isSelf && !isUserBot(peer) && !peer.isSupport;
}

function requestBatch() {
  const peerIds = Array.from(pendingIds).slice(0, BATCH_SIZE);
  if (!peerIds.length) return;

  const now = Date.now();
  for (const peerId of peerIds) {
    pendingIds.delete(peerId);
    requestedAt.set(peerId, now);
  }
  getActions().loadStoriesMaxIds({ peerIds });
  if (pendingIds.size) flush();
}
