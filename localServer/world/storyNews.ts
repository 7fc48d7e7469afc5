import { Api } from '../schema';
import { storyView } from '../views/storyViews';
import { idOf, toPeer, userKey } from './peers';
import type { News } from './sequence';
import { currentStories } from './stories';
import type { PeerKey, StoryRow } from './types';
import type { World } from './world';

/** Stores a changed story and tells everybody. People who can no longer see it are told that it was deleted. */
export function storyChanged(world: World, news: News, story: StoryRow): void {
  const { peer, id } = story;
  world.stories.changed(`${peer}/${id}`);
  for (const readerId of followersOf(world, peer)) {
    const update = new Api.UpdateStory({ peer: toPeer(peer), story: storyView(world, readerId, story, true) });
    news.tell(readerId, update);
  }
}

/** Tells everybody who can see a user's stories after the user has changed that. */
export function audienceChanged(world: World, news: News, authorId: bigint): void {
  for (const story of currentStories(world, authorId, userKey(authorId))) storyChanged(world, news, story);
}

function followersOf(world: World, peer: PeerKey): Iterable<bigint> {
  const group = world.group(peer);
  if (group) return group.members.keys();
  const authorId = idOf(peer);
  const followers = [...world.accounts.values()].filter(({ contacts }) => contacts.has(authorId));
  return new Set([authorId, ...followers.map(({ userId }) => userId)]);
}
