/*
 * Keeps two things in step with the stored stories: the story flags on the peers' own records and
 * the order of the ribbon, which is split into an active and an archived list. The order is
 * rebuilt from the peers already listed plus those passed in, so a caller must name a peer that is
 * to appear for the first time. `patchStories` is the shared last step that writes into the
 * `stories` part of the state.
 */
import { sortByField } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import type { AppPeerStories } from '../../shared/types';
import { selectPeerStories } from '../selectors/stories';
import { selectPeer } from '../selectors/users';
import type { GlobalState } from '../types';
import { keepListIfEqual, patch, withoutItem } from './patch';
import { updatePeer, updatePeers } from './users';

export function updatePeersWithStories(
  global: GlobalState,
  storiesByPeerId: Record<string, Pick<AppPeerStories, 'lastReadId' | 'orderedIds'>>,
): GlobalState {
  const changesById: Record<string, { hasStories: true; hasUnreadStories: boolean }> = {};
  for (const [peerId, { lastReadId, orderedIds }] of Object.entries(storiesByPeerId)) {
    // The peer's record may be older than the newest story in the list.
    const newestId = Math.max(selectPeer(global, peerId)?.maxStoryId ?? 0, orderedIds.at(-1) ?? 0);
    // A missing mark counts as unread, so the entry should be passed only for peers that have
    // stories.
    changesById[peerId] = { hasStories: true, hasUnreadStories: !lastReadId || lastReadId < newestId };
  }
  return updatePeers(global, changesById);
}

export function updatePeerStoriesHidden(global: GlobalState, peerId: string, isHidden: boolean): GlobalState {
  const peer = selectPeer(global, peerId);
  // An unknown peer or an unchanged setting returns the same object. `Boolean` makes a missing
  // flag equal to false.
  if (!peer || Boolean(peer.areStoriesHidden) === isHidden) return global;
  return sortPeersWithStories(updatePeer(global, peerId, { areStoriesHidden: isHidden }), [peerId]);
}

/**
 * The current user comes first in the ribbon, then peers with unread
 * stories, then people before channels, then those with the newest stories.
 */
export function sortPeersWithStories(global: GlobalState, extraPeerIds: readonly string[]): GlobalState {
  const { orderedPeerIds } = global.stories;
  // The set drops duplicates, so a peer that is listed already and also passed in is ranked once.
  const candidates = new Set([...orderedPeerIds.active, ...orderedPeerIds.archived, ...extraPeerIds]);
  const active: RankedPeer[] = [];
  const archived: RankedPeer[] = [];

  for (const peerId of candidates) {
    const stories = selectPeerStories(global, peerId);
    // Peers without active stories drop out of both lists here.
    if (!stories?.orderedIds.length) continue;
    const isUnread = (stories.lastReadId ?? 0) < stories.orderedIds[stories.orderedIds.length - 1];
    // Each weight exceeds the sum of the smaller ones, so a lower criterion can't outvote a higher
    // one. The current user has at least 4, while an unread person reaches 3, an unread channel 2
    // and a read person 1.
    const rank = (peerId === global.currentUserId ? 4 : 0) + (isUnread ? 2 : 0) + (isUserId(peerId) ? 1 : 0);
    const list = selectPeer(global, peerId)?.areStoriesHidden ? archived : active;
    list.push({ peerId, rank, lastUpdatedAt: stories.lastUpdatedAt ?? 0 });
  }

  return patchPeerOrder(global, sortRanked(active), sortRanked(archived));
}

type RankedPeer = { peerId: string; rank: number; lastUpdatedAt: number };

function sortRanked(peers: RankedPeer[]) {
  // The date decides only between peers of equal rank.
  return sortByField(peers, ['rank', 'lastUpdatedAt'], ['desc', 'desc']).map(({ peerId }) => peerId);
}

export function removePeerFromRibbon(global: GlobalState, peerId: string): GlobalState {
  const { active, archived } = global.stories.orderedPeerIds;
  // Taken out of both lists, so it doesn't matter whether the peer was hidden.
  return patchPeerOrder(global, withoutItem(active, peerId), withoutItem(archived, peerId));
}

function patchPeerOrder(global: GlobalState, active: string[], archived: string[]): GlobalState {
  const { orderedPeerIds } = global.stories;
  return patchStories(global, {
    orderedPeerIds: patch(orderedPeerIds, {
      active: keepListIfEqual(orderedPeerIds.active, active),
      archived: keepListIfEqual(orderedPeerIds.archived, archived),
    }),
  });
}

export function patchStories(global: GlobalState, changes: Partial<GlobalState['stories']>): GlobalState {
  return patch(global, { stories: patch(global.stories, changes) });
}
