/*
 * Builds the link preview for a text without fetching anything. The first link found decides: a
 * story link is resolved against the stories in world, a link to a known host gets a fixed
 * article, and other links give undefined.
 */
import { Api } from '../../schema';
import { completeEntities, textOf } from '../../world/entities';
import { idOf, toPeer } from '../../world/peers';
import { hasEnded } from '../../world/stories';
import type { World } from '../../world/world';

/** The server has no access to the internet. It knows what the page of the example domain says. */
const KNOWN_HOST = /^(?:https?:\/\/)?(?:www\.)?(example\.(?:org|com|net))(?:\/|$)/i;

/**
 * The groups catch the author's username and the story's number. The end is anchored, so a
 * trailing slash or query keeps a link from matching.
 */
const STORY_LINK = /^(?:https?:\/\/)?vx\.example\/(\w+)\/s\/(\d+)$/i;

export function previewOf(world: World, text: string): Api.MessageMediaWebPage | undefined {
  // Later links are not tried, even if the first one has no preview.
  const link = completeEntities(text).find((entity) => entity instanceof Api.MessageEntityUrl);
  const url = link && textOf(text, link);
  const [, author, storyId] = (url && STORY_LINK.exec(url)) || [];
  // A story link ends here: if the story cannot be shown, the result is undefined.
  if (url && author) return storyPreview(world, url, author, Number(storyId));
  const host = url && KNOWN_HOST.exec(url)?.[1];
  if (!host) return undefined;
  // The id is derived from lengths, so the same link gets the same id again: 21 characters with a
  // host of 11 give 21011.
  return new Api.MessageMediaWebPage({
    webpage: new Api.WebPage({
      id: BigInt(url.length * 1000 + host.length),
      url: url.includes('://') ? url : `https://${url}`,
      displayUrl: url.replace(/^https?:\/\//, ''),
      type: 'article',
      siteName: host,
      title: 'Example Domain',
      description: 'This domain is for use in illustrative examples in documents.',
      photo: url.includes('/gallery/') ? anyPhoto(world) : undefined,
    }),
  });
}

function anyPhoto(world: World): Api.Photo | undefined {
  return [...world.photos.values()].find(({ sizes }) => sizes.some(({ type }) => type === 'x'));
}

function storyPreview(world: World, url: string, author: string, id: number): Api.MessageMediaWebPage | undefined {
  const peer = world.findByUsername(author);
  const story = world.stories.get(`${peer}/${id}`);
  // Also catches an unknown username, for which the key above was built with an undefined peer.
  if (!peer || !story || story.isDeleted || hasEnded(world, story)) return undefined;
  // A channel or group has no user row, so its title stands in for the first name, and trim
  // removes the space left by the empty last name.
  const { firstName, lastName = '' } = world.user(idOf(peer)) ?? { firstName: world.group(peer)?.title };
  return new Api.MessageMediaWebPage({
    webpage: new Api.WebPage({
      id: BigInt(id),
      url,
      displayUrl: url.replace(/^https?:\/\//, ''),
      type: 'parlevox_story',
      siteName: 'Parlevox',
      title: `${firstName} ${lastName}`.trim(),
      attributes: [new Api.WebPageAttributeStory({ peer: toPeer(peer), id })],
    }),
  });
}
