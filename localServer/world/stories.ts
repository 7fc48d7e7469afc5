import { Api } from '../schema';
import { idOf, userKey } from './peers';
import { doRulesAllow } from './privacy';
import type { PeerKey, StoryRow } from './types';
import type { World } from './world';

const DAY = 86400;

/** Stories of channels are for everybody who can open the channel. */
export function mayWatch(world: World, { peer, privacy }: StoryRow, viewerId: bigint): boolean {
  const group = world.group(peer);
  if (group) return group.members.has(viewerId) || group.usernames.some(({ isActive }) => isActive);
  const authorId = idOf(peer);
  if (authorId === viewerId) return true;
  const { blocked, blockedFromStories } = world.account(authorId);
  const viewer = userKey(viewerId);
  return !blocked.has(viewer) && !blockedFromStories.has(viewer) && doRulesAllow(world, authorId, privacy, viewerId);
}

/** What is kept on the profile stays for others after its day. */
export function hasEnded(world: World, { expireDate, isPinned }: StoryRow): boolean {
  return expireDate <= world.now() && !isPinned;
}

/** Of one peer or of all: what the viewer finds in the ribbon. */
export function currentStories(world: World, viewerId: bigint, peer?: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter(
    (story) =>
      (!peer || story.peer === peer) &&
      !story.isDeleted &&
      story.expireDate > world.now() &&
      mayWatch(world, story, viewerId),
  );
}

/** Everybody's stories are numbered for themselves. */
export function addStory(world: World, peer: PeerKey, values: Partial<StoryRow> & Pick<StoryRow, 'media'>): StoryRow {
  const ids = [...world.stories.values()].filter((story) => story.peer === peer).map(({ id }) => id);
  const id = 1 + Math.max(0, ...ids);
  const { date = world.now() } = values;
  return world.stories.set(`${peer}/${id}`, {
    id,
    peer,
    date,
    expireDate: date + DAY,
    privacy: [new Api.PrivacyValueAllowAll()],
    views: new Map(),
    ...values,
  });
}
