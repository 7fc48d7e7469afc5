import { Api } from '../schema';
import { idOf, userKey } from './peers';
import { doRulesAllow } from './privacy';
import type { PeerKey, StoryRow } from './types';
import type { World } from './world';

const DAY = 86400;

/** Everybody who can open a channel can see its stories. */
export function mayWatch(world: World, { peer, privacy }: StoryRow, viewerId: bigint): boolean {
  const group = world.group(peer);
  if (group) return group.members.has(viewerId) || group.usernames.some(({ isActive }) => isActive);
  const authorId = idOf(peer);
  if (authorId === viewerId) return true;
  const { blocked, blockedFromStories } = world.account(authorId);
  const viewer = userKey(viewerId);
  return !blocked.has(viewer) && !blockedFromStories.has(viewer) && doRulesAllow(world, authorId, privacy, viewerId);
}

/** Stories on the author's profile don't end after a day. */
export function hasEnded(world: World, { expireDate, isPinned }: StoryRow): boolean {
  return expireDate <= world.now() && !isPinned;
}

/** The stories of one peer, or of all, that the viewer can see at the top of the chat list. */
export function currentStories(world: World, viewerId: bigint, peer?: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter(
    (story) =>
      (!peer || story.peer === peer) &&
      !story.isDeleted &&
      story.expireDate > world.now() &&
      mayWatch(world, story, viewerId),
  );
}

/** Each peer numbers its own stories. */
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
