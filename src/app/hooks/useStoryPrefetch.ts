import { useDeferredEffect } from '../../framework';
import { getGlobal } from '../../global';
import { selectPeerFirstUnreadStoryId, selectStoryList, selectTabRecord } from '../../global/selectors';
import { prefetchStories, type StoryPlace } from '../media/storyPrefetch';

const STORIES_BEFORE = 5;
const STORIES_AFTER = 4;

/**
 * Loads stories in advance. With `storyId`, the first peer's story is being
 * watched, and the ones after it have priority over all other requests.
 */
export function useStoryPrefetch(peerIds: string | readonly string[], storyId?: number) {
  const key = String(peerIds);
  useDeferredEffect(() => {
    if (key) prefetchStories(planStories(key.split(','), storyId), storyId !== undefined);
  }, [key, storyId]);
}

/** Returns the nearest story of each peer first, then the others. */
function planStories([first, ...others]: string[], storyId?: number): StoryPlace[] {
  // While watching, the stories of the next peer start with the first.
  // When opened from a list, they start with the first unread one.
  const findStart = (peerId: string) => (storyId ? undefined : selectPeerFirstUnreadStoryId(getGlobal(), peerId));
  const lists = [
    listAround(first, storyId ?? findStart(first)),
    ...others.map((peerId) => listAround(peerId, findStart(peerId))),
  ];
  const nearCount = storyId ? 2 : 1;
  const near = lists.flatMap((places, i) => places.slice(0, i ? 1 : nearCount));
  const far = lists.flatMap((places, i) => places.slice(i ? 1 : nearCount));
  return [...near, ...far];
}

/** Returns the given story and those after it, followed by those before it. */
function listAround(peerId: string, storyId?: number): StoryPlace[] {
  const global = getGlobal();
  const ids = selectStoryList(global, peerId, selectTabRecord(global).storyViewer);
  const index = storyId ? Math.max(ids.indexOf(storyId), 0) : 0;
  const following = ids.slice(index, index + STORIES_AFTER + 1);
  const previous = ids.slice(Math.max(index - STORIES_BEFORE, 0), index).reverse();
  return [...following, ...previous].map((id) => ({ peerId, storyId: id }));
}
