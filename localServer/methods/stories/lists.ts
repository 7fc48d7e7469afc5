/*
 * Answers requests for lists of stories and holds the access checks that the other story modules
 * share. Handlers turn the requested peer into a key, pick rows from the world and pass them to
 * peerStoriesView for current stories or to answerList for the rest. Both add the peers that the
 * client needs to show the result. ownPeerOf guards the management of stories, and storyOf guards
 * watching a single one.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { storyView } from '../../views/storyViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import { currentStories, mayWatch } from '../../world/stories';
import type { PeerKey, StoryRow } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';

const PEERS_A_PAGE = 4;

/** Lists of stories: those of other people, and those on a profile. */
export function addStoryListMethods(on: On): void {
  on(Api.stories.GetAllStories, ({ hidden, next, state }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    // Followed means a group or channel the caller belongs to, a contact, or the caller's own
    // account.
    const isFollowed = (peer: PeerKey) =>
      world.group(peer)?.members.has(userId) || account.contacts.has(idOf(peer)) || idOf(peer) === userId;
    // A peer with several stories appears once, at the place of its first story. The hidden flag
    // selects either hidden or shown peers, never a mix.
    const peers = [...new Set(currentStories(world, userId).map(({ peer }) => peer))].filter(
      (peer) => isFollowed(peer) && account.hiddenStories.has(peer) === Boolean(hidden),
    );
    // The state is the number of peers already sent, as text. With ten peers the pages start at 0,
    // 4 and 8, and the last returns state "10" with hasMore false. Without next, the state is
    // ignored and the list starts over.
    const start = next ? Number(state) : 0;
    const page = peers.slice(start, start + PEERS_A_PAGE);
    const peerStories = page.map((peer) => peerStoriesView(call, peer));
    return new Api.stories.AllStories({
      hasMore: start + page.length < peers.length,
      state: String(start + page.length),
      peerStories,
      ...withPeers(world, userId, peerStories),
      stealthMode: stealthView(call),
    });
  });

  on(Api.stories.GetPeerStories, ({ peer: input }, call) => {
    const stories = peerStoriesView(call, peerOf(call, input));
    return new Api.stories.PeerStories({ stories, ...withPeers(call.world, call.userId, stories) });
  });

  on(Api.stories.GetStoriesByID, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    // Ids without a stored story are left out rather than failing the whole request.
    return answerList(
      call,
      id.flatMap((one) => call.world.stories.get(`${peer}/${one}`) ?? []),
    );
  });

  on(Api.stories.GetPinnedStories, ({ peer: input, offsetId, limit }, call) => {
    // Pinned stories are not limited to current ones, so the right to watch is tested here for
    // each story.
    const pinned = storiesOf(call, peerOf(call, input)).filter(
      (story) => story.isPinned && mayWatch(call.world, story, call.userId),
    );
    return answerPage(call, pinned, offsetId, limit);
  });

  // The archive holds every story of the peer that is not deleted, pinned or not, so it is open
  // just to those who may edit them.
  on(Api.stories.GetStoriesArchive, ({ peer: input, offsetId, limit }, call) =>
    answerPage(call, storiesOf(call, ownPeerOf(call, input)), offsetId, limit),
  );

  on(Api.stories.GetPeerMaxIDs, ({ id }, call) => {
    // Collects the highest story id for each peer in one pass. Requested peers without a current
    // story get 0, and the answer keeps the order of the request.
    const newest = new Map<PeerKey, number>();
    for (const story of currentStories(call.world, call.userId)) {
      newest.set(story.peer, Math.max(newest.get(story.peer) ?? 0, story.id));
    }
    return id.map((input) => newest.get(peerOf(call, input)) ?? 0);
  });
}

/**
 * Deleted stories stay in the world with a flag, so they have to be filtered out here.
 */
export function storiesOf({ world }: Call, peer: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter((story) => story.peer === peer && !story.isDeleted);
}

/** The peer of a request, if the caller may edit its stories. Fails otherwise. */
export function ownPeerOf(call: Call, input: Api.TypeInputPeer): PeerKey {
  const peer = peerOf(call, input);
  const group = call.world.group(peer);
  // A group or channel needs the right to edit stories, while for a user the peer must be the
  // caller.
  const isOwn = group ? hasAdminRight(group, call.userId, 'editStories') : peer === userKey(call.userId);
  if (!isOwn) throw badRequest('PEER_ID_INVALID');
  return peer;
}

/** A story that the caller may watch. Fails otherwise. */
export function storyOf({ world, userId }: Call, peer: PeerKey, id: number): StoryRow {
  const story = world.stories.get(`${peer}/${id}`);
  // Missing, deleted and forbidden stories give the same error, so the caller cannot tell that a
  // hidden story exists.
  if (!story || story.isDeleted || !mayWatch(world, story, userId)) throw badRequest('STORY_ID_INVALID');
  return story;
}

/**
 * Includes the caller's read mark for the peer, which is undefined if nothing has been read there
 * yet.
 */
function peerStoriesView(call: Call, peer: PeerKey): Api.PeerStories {
  return new Api.PeerStories({
    peer: toPeer(peer),
    maxReadId: call.world.account(call.userId).readStories.get(peer),
    stories: currentStories(call.world, call.userId, peer).map((story) =>
      storyView(call.world, call.userId, story, false),
    ),
  });
}

/**
 * Pages run from the newest id down, and offsetId itself is excluded, so a client passes the last
 * id it has. For stories 1 to 5 with offsetId 4 and limit 2, the page is 3 and 2, while count
 * stays 5. An offsetId of 0 starts at the newest.
 */
function answerPage(call: Call, stories: StoryRow[], offsetId: number, limit: number): Api.stories.Stories {
  const page = stories.filter(({ id }) => !offsetId || id < offsetId).sort((a, b) => b.id - a.id);
  return answerList(call, page.slice(0, limit), stories.length);
}

/**
 * Callers that page must pass the full count, since the default is the number of rows given. The
 * owners of the rows are handed to withPeers in addition to the views.
 */
function answerList(call: Call, rows: StoryRow[], count = rows.length): Api.stories.Stories {
  const stories = rows.map((story) => storyView(call.world, call.userId, story, true));
  return new Api.stories.Stories({
    count,
    stories,
    ...withPeers(
      call.world,
      call.userId,
      stories,
      rows.map(({ peer }) => peer),
    ),
  });
}

/**
 * Reads the account as it is now, so a caller that changes stealth mode must store the new times
 * first.
 */
export function stealthView({ world, userId }: Call): Api.StoriesStealthMode {
  const { activeUntil, cooldownUntil } = world.account(userId).stealth;
  return new Api.StoriesStealthMode({ activeUntilDate: activeUntil, cooldownUntilDate: cooldownUntil });
}
