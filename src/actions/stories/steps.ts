import { selectStoryList } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { StoryViewerState } from '../../global/types/tabState/stories';

type StoryPlace = { peerId: string; storyId: number };

/** The story before or after the shown one: of the same person or, from the last one on, of the next. */
export function findStoryBeside(
  global: GlobalState,
  viewer: StoryViewerState,
  direction: 1 | -1,
): StoryPlace | undefined {
  const { peerId, storyId, peerIds = [] } = viewer;
  if (!peerId || !storyId) return undefined;

  // Only the latest news begin with the oldest.
  const isAscending = !viewer.isArchive && !viewer.isPrivate;
  const ownId = findIdBeside(selectStoryList(global, peerId, viewer), storyId, direction, isAscending);
  if (ownId) return { peerId, storyId: ownId };
  if (viewer.isSinglePeer) return undefined;

  // Somebody's last story may have gone since.
  for (let i = peerIds.indexOf(peerId) + direction; i in peerIds; i += direction) {
    const otherId = selectStoryList(global, peerIds[i], viewer).at(direction === 1 ? 0 : -1);
    if (otherId) return { peerId: peerIds[i], storyId: otherId };
  }
  return undefined;
}

/** The shown story itself may have been deleted. */
function findIdBeside(ids: readonly number[], storyId: number, direction: 1 | -1, isAscending: boolean) {
  const isBeyond = (id: number) => (isAscending === (direction === 1) ? id > storyId : id < storyId);
  return direction === 1 ? ids.find(isBeyond) : ids.findLast(isBeyond);
}
