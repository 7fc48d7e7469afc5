import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import type { PeerKey, StoryRow } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';

const PEERS_A_PAGE = 4;

/** Pictures and videos that disappear after a day: whose there are. */
export function addStoryListMethods(on: On): void {
  on(Api.stories.GetAllStories, ({ hidden, next, state }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    const peers = [...new Set(activeStories(call).map(({ peer }) => peer))].filter(
      (peer) =>
        (account.contacts.has(idOf(peer)) || idOf(peer) === userId) &&
        account.hiddenStories.has(peer) === Boolean(hidden),
    );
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
    return answerList(
      call,
      id.flatMap((one) => call.world.stories.get(`${peer}/${one}`) ?? []),
      true,
    );
  });

  on(Api.stories.GetPinnedStories, ({ peer: input, offsetId, limit }, call) => {
    const pinned = storiesOf(call, peerOf(call, input)).filter((story) => story.isPinned);
    return answerPage(call, pinned, offsetId, limit);
  });

  on(Api.stories.GetStoriesArchive, ({ peer: input, offsetId, limit }, call) =>
    answerPage(call, storiesOf(call, peerOf(call, input)), offsetId, limit),
  );

  on(Api.stories.GetPeerMaxIDs, ({ id }, call) => {
    const active = activeStories(call);
    return id.map((input) => {
      const peer = peerOf(call, input);
      return Math.max(0, ...active.filter((story) => story.peer === peer).map((story) => story.id));
    });
  });
}

export function storiesOf({ world }: Call, peer: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter((story) => story.peer === peer && !story.isDeleted);
}

function activeStories({ world }: Call): StoryRow[] {
  return [...world.stories.values()].filter((story) => !story.isDeleted && story.expireDate > world.now());
}

export function storyOf({ world }: Call, peer: PeerKey, id: number): StoryRow {
  const story = world.stories.get(`${peer}/${id}`);
  if (!story || story.isDeleted) throw badRequest('STORY_ID_INVALID');
  return story;
}

function peerStoriesView(call: Call, peer: PeerKey): Api.PeerStories {
  return new Api.PeerStories({
    peer: toPeer(peer),
    maxReadId: call.world.account(call.userId).readStories.get(peer),
    stories: activeStories(call)
      .filter((story) => story.peer === peer)
      .map((story) => storyView(call.userId, story, false)),
  });
}

function answerPage(call: Call, stories: StoryRow[], offsetId: number, limit: number): Api.stories.Stories {
  const page = stories.filter(({ id }) => !offsetId || id < offsetId).sort((a, b) => b.id - a.id);
  return answerList(call, page.slice(0, limit), true);
}

function answerList(call: Call, rows: StoryRow[], isFull: boolean): Api.stories.Stories {
  const stories = rows.map((story) => storyView(call.userId, story, isFull));
  return new Api.stories.Stories({
    count: stories.length,
    stories,
    ...withPeers(
      call.world,
      call.userId,
      stories,
      rows.map(({ peer }) => peer),
    ),
  });
}

/** Some stories travel in outline first; whoever opens one asks for it by id. */
export function storyView(viewerId: bigint, story: StoryRow, isFull: boolean): Api.TypeStoryItem {
  const { id, date, expireDate, privacy, views } = story;
  if (story.isDeleted) return new Api.StoryItemDeleted({ id });
  if (story.isSkipped && !isFull) return new Api.StoryItemSkipped({ id, date, expireDate });
  const isOwn = story.peer === userKey(viewerId);
  const [rule] = privacy;
  const reactions = [...views.values()].filter(({ reaction }) => reaction);
  return new Api.StoryItem({
    pinned: story.isPinned,
    public: rule instanceof Api.PrivacyValueAllowAll,
    closeFriends: rule instanceof Api.PrivacyValueAllowCloseFriends,
    contacts: rule instanceof Api.PrivacyValueAllowContacts,
    out: isOwn,
    id,
    date,
    fwdFrom: story.forward,
    expireDate,
    caption: story.caption,
    media: story.media,
    mediaAreas: story.areas,
    privacy: isOwn ? privacy : undefined,
    views: isOwn
      ? new Api.StoryViews({
          viewsCount: views.size,
          reactionsCount: reactions.length || undefined,
          recentViewers: views.size ? [...views.keys()].slice(0, 3) : undefined,
        })
      : undefined,
    sentReaction: views.get(viewerId)?.reaction,
  });
}

export function stealthView({ world, userId }: Call): Api.StoriesStealthMode {
  const { activeUntil, cooldownUntil } = world.account(userId).stealth;
  return new Api.StoriesStealthMode({ activeUntilDate: activeUntil, cooldownUntilDate: cooldownUntil });
}
