/*
 * Loads stories, either for a ribbon of many people or for one peer, and turns the answers into
 * the app's records. Story items go through takeStories, which puts them into the local database
 * and indexes the records by id. toAppPeerStories adds order, pins and dates for the ribbon, while
 * toStoryPage gives pinned, archived and requested stories a common shape. The loaders that build
 * a result return undefined when there is no answer.
 */
import type { AppPeerStories, AppStory } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toAppStealthMode, toAppStory } from '../../builders/stories';
import { invokeRequest } from '../../client';
import { addStoryToLocalDb } from '../../localDb';
import { peerIdOfPeer } from '../../peerIds';
import { takePeers } from '../answeredPeers';

const STORY_LIST_LIMIT = 100;

/** Loads a page of people with active stories. `stateHash` comes from the answer with the previous page. */
export async function fetchAllStories({
  stateHash,
  isFirstRequest = false,
  isHidden = false,
}: {
  stateHash?: string;
  isFirstRequest?: boolean;
  isHidden?: boolean;
}) {
  // A first request leaves out both fields, even if a `stateHash` was passed. Later ones send the
  // state of the previous page together with `next`.
  const position = isFirstRequest ? undefined : { state: stateHash, next: true };
  const answer = await invokeRequest(new Api.stories.GetAllStories({ ...position, hidden: isHidden }));
  if (!answer) return undefined;

  const { state } = answer;
  const stealthMode = toAppStealthMode(answer.stealthMode);
  // This answer carries no people, so the result has no `peerStories` key. Callers must check for
  // the key before they read it.
  if (answer instanceof Api.stories.AllStoriesNotModified) return { state, stealthMode };

  const peers = takePeers(answer);
  const peerStories: Record<string, AppPeerStories> = {};
  for (const entry of answer.peerStories) {
    const stories = toAppPeerStories(entry);
    // People without a story left to show are omitted, so a listed person has at least one id in
    // `orderedIds`.
    if (stories.orderedIds.length) peerStories[peerIdOfPeer(entry.peer)] = stories;
  }
  return { ...peers, peerStories, hasMore: answer.hasMore, state, stealthMode };
}

function toAppPeerStories({ peer, stories, maxReadId }: Api.PeerStories): AppPeerStories {
  const byId = takeStories(peerIdOfPeer(peer), stories);
  // The order has to come from the server's list: an object with integer keys is walked in
  // ascending order, so `byId` would turn 3, 1 into 1, 3.
  const list = stories.map(({ id }) => byId[id]);
  const present = list.filter((story) => !story.isDeleted);
  // `byId` keeps the deleted stories, while `orderedIds` and the date use `present`. Without the
  // length check, `Math.max()` of nothing would give -Infinity as the date.
  return {
    byId,
    orderedIds: present.map(({ id }) => id),
    pinnedIds: list.filter((story) => 'isPinned' in story && story.isPinned).map(({ id }) => id),
    lastUpdatedAt: present.length ? Math.max(...present.map(({ date }) => date)) : undefined,
    lastReadId: maxReadId,
  };
}

export async function fetchPeerStories({ peer }: { peer: PeerReference }) {
  const answer = await invokeRequest(new Api.stories.GetPeerStories({ peer: toInputPeer(peer) }));
  if (!answer) return undefined;

  const { stories, maxReadId } = answer.stories;
  return { ...takePeers(answer), stories: takeStories(peer.id, stories), lastReadStoryId: maxReadId };
}

/** Loads stories by their ids. Those missing in the answer count as deleted. */
export async function fetchPeerStoriesByIds({ peer, ids }: { peer: PeerReference; ids: number[] }) {
  const request = new Api.stories.GetStoriesByID({ peer: toInputPeer(peer), id: ids });
  const answer = toStoryPage(peer.id, await invokeRequest(request));
  if (!answer) return undefined;

  const stories: Record<number, AppStory> = {};
  // The requested ids decide the keys, not the answer. For ids [4, 7] and an answer with 7 alone,
  // 4 gets a deleted record.
  for (const id of ids) stories[id] = answer.stories[id] ?? { id, peerId: peer.id, isDeleted: true };
  return { ...answer, stories };
}

export async function fetchPeerPinnedStories({ peer, offsetId }: { peer: PeerReference; offsetId?: number }) {
  const request = new Api.stories.GetPinnedStories({
    peer: toInputPeer(peer),
    offsetId,
    limit: STORY_LIST_LIMIT,
  });
  return toStoryPage(peer.id, await invokeRequest(request));
}

/** Loads all stories of the account or of a channel, including expired ones. */
export async function fetchStoriesArchive({ peer, offsetId }: { peer: PeerReference; offsetId?: number }) {
  const request = new Api.stories.GetStoriesArchive({
    peer: toInputPeer(peer),
    offsetId,
    limit: STORY_LIST_LIMIT,
  });
  return toStoryPage(peer.id, await invokeRequest(request));
}

function toStoryPage(peerId: string, answer: Api.stories.Stories | undefined) {
  // An undefined answer passes straight through, so callers can hand over the result of
  // invokeRequest unchecked.
  return answer && { ...takePeers(answer), stories: takeStories(peerId, answer.stories) };
}

/** Stores the media of the stories and returns their records by id. */
function takeStories(peerId: string, stories: readonly Api.TypeStoryItem[]) {
  const byId: Record<number, AppStory> = {};
  for (const story of stories) {
    addStoryToLocalDb(story, peerId);
    byId[story.id] = toAppStory(peerId, story);
  }
  return byId;
}

/** The newest story of each peer, 0 for a peer without stories. */
export function fetchStoriesMaxIds({ peers }: { peers: PeerReference[] }) {
  const id = peers.map(toInputPeer);
  return invokeRequest(new Api.stories.GetPeerMaxIDs({ id }));
}
