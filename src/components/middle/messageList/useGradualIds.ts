import {
  queueReflowTask,
  useMutatePhaseEffect,
  usePersistentRef,
  useRerender,
  viewportTracker,
} from '../../../framework';

const IDS_PER_FRAME = 10;
/** A single line, with what keeps it from the next one. */
const MIN_MESSAGE_PX = 32;

type GradualOptions = {
  /** How far the end of the list lies below the top of the view when it opens; 0 is the end itself. */
  initialOffset: number;
  firstUnreadId: number | undefined;
  /** All are wanted at once. */
  isDisabled: boolean;
};

/**
 * The messages that are in the list already. It opens with those in view, and older ones come above them frame by frame:
 * all together would hold up the page.
 */
export function useGradualIds(
  ids: readonly number[] | undefined,
  { initialOffset, firstUnreadId, isDisabled }: GradualOptions,
) {
  const rerender = useRerender();
  const shownRef = usePersistentRef<readonly number[]>();

  const start = ids && !isDisabled ? findStart(ids, shownRef.current) : 0;
  shownRef.current = start > 0 ? ids!.slice(start) : ids;
  const shownIds = shownRef.current;

  function findStart(newIds: readonly number[], oldIds: readonly number[] | undefined) {
    if (newIds === oldIds) return 0;
    if (oldIds) return newIds.findIndex((id) => oldIds.includes(id)) - IDS_PER_FRAME;

    const countInView = Math.ceil(Math.max(initialOffset, viewportTracker.get().height) / MIN_MESSAGE_PX);
    const firstUnreadIndex = firstUnreadId ? newIds.indexOf(firstUnreadId) : newIds.length;
    return Math.min(newIds.length - countInView, firstUnreadIndex - IDS_PER_FRAME);
  }

  useMutatePhaseEffect(() => {
    // The next ones keep in its place what the list shows once it has come there.
    if (shownIds !== ids) queueReflowTask(() => rerender);
  }, [shownIds]);

  return shownIds;
}
