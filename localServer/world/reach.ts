/*
 * Searches the world for places where a story or a channel post was shared. Both searches go
 * through the same two lists, public messages and stories, and differ in the test they apply.
 * There is no index for this, so each call scans them all.
 */
import { Api } from '../schema';
import { idOf, peerKeyOf } from './peers';
import type { MessageRow, PeerKey, StoryRow } from './types';
import type { World } from './world';

type Reach = { forwards: MessageRow[]; reposts: StoryRow[] };

/** Finds public messages and stories in which others have shared this story. */
export function reachOf(world: World, story: StoryRow): Reach {
  // The id alone isn't enough, because stories of different peers can have the same one. The peer
  // must match as well.
  const isIt = (from: Api.TypePeer | undefined, id: number | undefined) =>
    id === story.id && from !== undefined && peerKeyOf(from) === story.peer;
  return {
    forwards: publicMessages(world).filter(
      ({ media }) => media instanceof Api.MessageMediaStory && isIt(media.peer, media.id),
    ),
    reposts: publicStories(world).filter(({ forward }) => isIt(forward?.from, forward?.storyId)),
  };
}

/** Finds public messages and stories in which others have shared a post of a channel. */
export function reachOfPost(world: World, channel: PeerKey, id: number): Reach {
  return {
    forwards: publicMessages(world).filter(
      ({ forward }) => forward?.channelPost === id && forward.fromId && peerKeyOf(forward.fromId) === channel,
    ),
    reposts: publicStories(world).filter(({ areas }) =>
      areas?.some(
        (area) => area instanceof Api.MediaAreaChannelPost && area.msgId === id && area.channelId === idOf(channel),
      ),
    ),
  };
}

function publicMessages(world: World): MessageRow[] {
  // A group or channel is public here if at least one of its usernames is active.
  const publicGroups = [...world.groups.values()].filter(({ usernames }) => usernames.some(({ isActive }) => isActive));
  // The key stands for both box and chat, since the messages of a channel lie in a box under its
  // own key.
  return publicGroups.flatMap(({ key }) => world.messagesAt(key, world.histories.idsOf(key, key)));
}

function publicStories(world: World): StoryRow[] {
  return [...world.stories.values()].filter(({ isDeleted }) => !isDeleted);
}
