import {
  queueReflowTask,
  useMutatePhaseEffect,
  usePersistentRef,
  useRerender,
  viewportTracker,
} from '../../../framework';
import type { ReadingPlace } from '../../../global/types';
import { findPlaceId } from './listMeasures';

const IDS_PER_FRAME = 10;
/** The height of a message with a single line, including the gap to the next one. */
const MIN_MESSAGE_PX = 32;

type GradualOptions = {
  /** Where the list opens. */
  initialPlace: ReadingPlace;
  firstUnreadId: number | undefined;
  /** Shows all messages at once. */
  isDisabled: boolean;
};

/**
 * Returns the ids of the messages that are rendered so far. A list opens with the visible ones, and older ones are
 * added above them frame by frame. Together they would block the page for too long.
 */
export function useGradualIds(
  ids: readonly number[] | undefined,
  { initialPlace, firstUnreadId, isDisabled }: GradualOptions,
) {
  const rerender = useRerender();
  const shownRef = usePersistentRef<readonly number[]>();

  const start = ids && !isDisabled ? findStart(ids, shownRef.current) : 0;
  shownRef.current = start > 0 ? ids!.slice(start) : ids;
  const shownIds = shownRef.current;

  function findStart(newIds: readonly number[], oldIds: readonly number[] | undefined) {
    if (newIds === oldIds) return 0;
    if (oldIds) return newIds.findIndex((id) => oldIds.includes(id)) - IDS_PER_FRAME;

    const countInView = Math.ceil(viewportTracker.get().height / MIN_MESSAGE_PX);
    const placeId = initialPlace === 'end' ? undefined : findPlaceId(newIds, initialPlace.messageId);
    const placeIndex = placeId ? newIds.indexOf(placeId) : newIds.length;
    const firstUnreadIndex = firstUnreadId ? newIds.indexOf(firstUnreadId) : newIds.length;
    return Math.min(placeIndex - countInView, firstUnreadIndex - IDS_PER_FRAME);
  }

  useMutatePhaseEffect(() => {
    // The list first has to scroll to its place. It can then keep this place when the next messages are added.
    if (shownIds !== ids) queueReflowTask(() => rerender);
  }, [shownIds]);

  return shownIds;
}
