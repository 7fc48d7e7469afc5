/*
 * Loads stories from the server and merges them into the global state: the active ones of a peer,
 * those on the profile, the archive, or single stories by id. Story requests go through
 * `takeAnswer`, whose callback changes the state that is current when the answer arrives, and adds
 * the peers of the answer before its stories. Loading by id also leaves out stories that are
 * already on their way. The check of the highest ids starts a load for each peer with a highest id
 * above zero.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getStoryKey } from '../../global/helpers';
import { addFoundPeers, addStoriesForPeer, replaceActiveStories, updatePeers } from '../../global/reducers';
import { selectIsNewestStoryKnown, selectPeer, selectPeerStories } from '../../global/selectors';
import { dropFalsy } from '../../shared/collections';
import { makeRunningRequests } from '../../shared/requests';
import type { AppChat, AppStory, AppUser } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadPeerStories: { peerId: string };
    /** Loads the stories on the profile that are older than the given one. */
    loadPeerPinnedStories: { peerId: string; offsetId?: number };
    /** Loads all stories of the current user, including those that have ended. */
    loadStoriesArchive: { peerId: string; offsetId?: number };
    loadPeerStoriesByIds: { peerId: string; storyIds: number[] };
    /** Loads stories of which only the ids are known. */
    loadPeerSkippedStories: { peerId: string };
    /** Checks which peers have stories, and loads them. */
    loadStoriesMaxIds: { peerIds: readonly string[] };
  }
}

/** Several rows may request the same story at once. */
const storyLoads = makeRunningRequests<string>();

addActionHandler('loadPeerStories', (_global, _actions, { peerId }) => void fetchActiveStories(peerId));

// Loads the stories when a chat opens, because the avatar only shows its ring if they are known.
addActionHandler('openChat', (global, actions, { id }) => {
  // If the newest story is already known, opening the chat again sends no request from here.
  if (id && selectPeer(global, id)?.hasStories && !selectIsNewestStoryKnown(global, id)) {
    actions.loadPeerStories({ peerId: id });
  }
});

/** Returns whether the server has answered. */
export async function fetchActiveStories(peerId: string) {
  const peer = selectPeer(getGlobal(), peerId);
  // An unknown peer gives false, just like a missing answer.
  if (!peer) return false;
  const answer = await takeAnswer(callApi('fetchPeerStories', { peer }), (global, { stories, ...found }) =>
    replaceActiveStories(addFoundPeers(global, found), peerId, stories, found.lastReadStoryId),
  );
  return Boolean(answer);
}

addActionHandler('loadPeerPinnedStories', async (global, _actions, { peerId, offsetId }) => {
  const peer = selectPeer(global, peerId);
  if (peer) await takeStories(peerId, callApi('fetchPeerPinnedStories', { peer, offsetId }));
});

addActionHandler('loadStoriesArchive', async (global, _actions, { peerId, offsetId }) => {
  const peer = selectPeer(global, peerId);
  // The last argument makes the reducer list these stories in `archiveIds`.
  if (peer) await takeStories(peerId, callApi('fetchStoriesArchive', { peer, offsetId }), true);
});

addActionHandler('loadPeerStoriesByIds', (_global, _actions, { peerId, storyIds }) => {
  void loadStoriesByIds(peerId, storyIds);
});

addActionHandler('loadPeerSkippedStories', (global, _actions, { peerId }) => {
  const stories = Object.values(selectPeerStories(global, peerId)?.byId ?? {});
  // Deleted entries can lack content as well, and are left out so that they aren't requested
  // again.
  const skipped = stories.filter(({ isDeleted, content }) => !isDeleted && !content);
  void loadStoriesByIds(
    peerId,
    skipped.map(({ id }) => id),
  );
});

async function loadStoriesByIds(peerId: string, storyIds: readonly number[]) {
  // If 1, 2 and 3 are wanted while 1 and 2 are still loading, only 3 is requested.
  const ids = storyIds.filter((id) => !storyLoads.has(getStoryKey(peerId, id)));
  if (!ids.length) return;

  const keys = ids.map((id) => getStoryKey(peerId, id));
  // The keys contain the peer because two peers can have stories with the same id. There is no
  // await before this call, so a second row that asks in the same tick already finds them.
  await storyLoads.run(keys, () => fetchStoriesByIds(peerId, ids));
}

/** Returns whether the server has answered. */
export async function fetchStoriesByIds(peerId: string, ids: number[]) {
  const peer = selectPeer(getGlobal(), peerId);
  return Boolean(peer && (await takeStories(peerId, callApi('fetchPeerStoriesByIds', { peer, ids }))));
}

type StoriesAnswer = { users: AppUser[]; chats: AppChat[]; stories: Record<number, AppStory> };

function takeStories(peerId: string, request: Promise<StoriesAnswer | undefined>, isArchive?: boolean) {
  return takeAnswer(request, (global, answer) =>
    addStoriesForPeer(addFoundPeers(global, answer), peerId, answer.stories, isArchive),
  );
}

addActionHandler('loadStoriesMaxIds', async (global, actions, { peerIds }) => {
  // Unknown peers have to be dropped before the request, because the answer is matched by
  // position: `maxIds[i]` belongs to `peers[i]`, not to `peerIds[i]`.
  const peers = dropFalsy(peerIds.map((peerId) => selectPeer(global, peerId)));
  const maxIds = peers.length ? await callApi('fetchStoriesMaxIds', { peers }) : undefined;
  if (!maxIds) return;

  // With `maxIds` of [12, 0], the first peer has stories and is loaded below, while the second is
  // marked as having none.
  const changes = peers.map(({ id }, i) => [id, { maxStoryId: maxIds[i], hasStories: maxIds[i] !== 0 }]);
  // The state is read again here, since `global` dates from before the request.
  setGlobal(updatePeers(getGlobal(), Object.fromEntries(changes)));
  for (const [i, { id }] of peers.entries()) {
    if (maxIds[i]) actions.loadPeerStories({ peerId: id });
  }
});
