import { loadImageElement } from '../../framework';
import { getGlobal } from '../../global';
import { getStoryKey, getStoryMediaHash } from '../../global/helpers';
import { selectPeerStory } from '../../global/selectors';
import { ApiMediaFormat } from '../../shared/constants';
import { ExposedPromise, sleep } from '../../shared/schedulers';
import type { AppFullStory } from '../../shared/types';
import { waitForFreeLine } from '../freeLine';
import { fetchMedia } from './mediaLoader';
import { rangeChunkStream } from './rangeChunkStream';
import { isMediaSourceStreamSupported, STORY_VIDEO_HEVC_TYPE } from './storyVideo';

export type StoryPlace = { peerId: string; storyId: number };

/** Leaves time for the start of the page. */
const START_DELAY_MS = 1000;
const MAX_HOLD_MS = 5000;
const WARM_BYTES = 1_048_576;
const MAX_STREAMED_BYTES = 2_097_152;

const pageStarted = sleep(START_DELAY_MS);
const prefetched = new Set<string>();
let queue: StoryPlace[] = [];
let isAtWork = false;
let shownStoryLoad = ExposedPromise.resolved();
/** Resolved once somebody waits for a story in the queue. */
let urgency = new ExposedPromise();

/** Loads the media of stories in advance, one after another. The latest requests come first. */
export function prefetchStories(places: readonly StoryPlace[], isUrgent: boolean) {
  const wishes = isUrgent ? [...places, ...queue] : [...queue, ...places];
  const byKey = new Map(wishes.map((place) => [getStoryKey(place.peerId, place.storyId), place]));
  for (const key of prefetched) byKey.delete(key);
  queue = Array.from(byKey.values());
  if (isUrgent) urgency.resolve();
  if (!isAtWork) void workOff();
}

/**
 * Pauses the prefetch while the story on the screen is loading.
 * Ends with a call of the returned function, or after a timeout.
 */
export function holdStoryPrefetch() {
  const load = new ExposedPromise();
  shownStoryLoad = load;
  return load.resolve;
}

async function workOff() {
  isAtWork = true;
  await pageStarted;
  await Promise.race([waitForFreeLine(), urgency.promise]);
  for (;;) {
    await Promise.race([shownStoryLoad.promise, sleep(MAX_HOLD_MS)]);
    const place = queue.shift();
    if (!place) break;

    const story = selectPeerStory(getGlobal(), place.peerId, place.storyId);
    const key = getStoryKey(place.peerId, place.storyId);
    if (!story?.content || prefetched.has(key)) continue;
    prefetched.add(key);
    await prefetchStory(story).catch(() => prefetched.delete(key));
  }
  urgency = new ExposedPromise();
  isAtWork = false;
}

async function prefetchStory(story: AppFullStory) {
  const fullHash = getStoryMediaHash(story, 'full');
  if (!fullHash) return;
  // Once the whole photo is there, its preview isn't needed.
  if (!story.content.video) {
    const url = await fetchMedia(fullHash, ApiMediaFormat.BlobUrl);
    if (url) await loadImageElement(url);
    return;
  }

  const previewHash = getStoryMediaHash(story);
  if (previewHash) await fetchMedia(previewHash, ApiMediaFormat.BlobUrl);
  const altHash = getStoryMediaHash(story, 'full', true);
  const url = await fetchMedia(fullHash, ApiMediaFormat.Progressive);
  const altUrl = altHash && (await fetchMedia(altHash, ApiMediaFormat.Progressive));
  if (url && isMediaSourceStreamSupported(STORY_VIDEO_HEVC_TYPE)) await warmStream(url);
  else if (url) await warmVideo((!canPlayHevc() && altUrl) || url);
}

/**
 * The service worker keeps parts that a player has loaded. A
 * plain request has the same effect, and needs no video decoder.
 */
async function warmVideo(url: string) {
  if (url.startsWith('blob:')) return;
  for (let start = 0; start < WARM_BYTES; ) {
    const response = await fetch(url, { headers: { Range: `bytes=${start}-${WARM_BYTES - 1}` } });
    const { byteLength } = await response.arrayBuffer();
    start += byteLength;
    const fullSize = Number(response.headers.get('Content-Range')?.split('/')[1]);
    if (!response.ok || !byteLength || start >= fullSize) return;
  }
}

async function warmStream(url: string) {
  let loaded = 0;
  for await (const { byteLength } of rangeChunkStream(url)) {
    loaded += byteLength;
    if (loaded >= MAX_STREAMED_BYTES) return;
  }
}

function canPlayHevc() {
  return Boolean(document.createElement('video').canPlayType(STORY_VIDEO_HEVC_TYPE));
}
