import { selectStoryList } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { StoryViewerState } from '../../global/types/tabState/stories';

type StoryPlace = { peerId: string; storyId: number };

/** Returns the story before or after the current one. After the last story of a person, the next person follows. */
export function findStoryBeside(
  global: GlobalState,
  viewer: StoryViewerState,
  direction: 1 | -1,
): StoryPlace | undefined {
  const { peerId, storyId, peerIds = [] } = viewer;
  if (!peerId || !storyId) return undefined;

  // Active stories start with the oldest one, all other lists with the newest.
  const isAscending = !viewer.isArchive && !viewer.isPrivate;
  const ownId = findIdBeside(selectStoryList(global, peerId, viewer), storyId, direction, isAscending);
  if (ownId) return { peerId, storyId: ownId };
  if (viewer.isSinglePeer) return undefined;

  // Skips people whose last story has ended in the meantime.
  for (let i = peerIds.indexOf(peerId) + direction; i in peerIds; i += direction) {
    const otherId = selectStoryList(global, peerIds[i], viewer).at(direction === 1 ? 0 : -1);
    if (otherId) return { peerId: peerIds[i], storyId: otherId };
  }
  return undefined;
}

/** Compares ids, because the current story may have been deleted from the list. */
function findIdBeside(ids: readonly number[], storyId: number, direction: 1 | -1, isAscending: boolean) {
  const isBeyond = (id: number) => (isAscending === (direction === 1) ? id > storyId : id < storyId);
  return direction === 1 ? ids.find(isBeyond) : ids.findLast(isBeyond);
}
