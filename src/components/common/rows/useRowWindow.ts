import {
  type Ref,
  runWhenIdle,
  useDeferredEffect,
  useMemo,
  useMountEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useRerender,
  useStableCallback,
  useState,
  useViewportSize,
} from '../../../framework';
import { CHAT_LIST_SLICE } from '../../../global/sliceSizes';
import { findRowShift, type RowWindow } from './rowOrder';

const ROWS_BEHIND = 10;
/** The rendered part moves by this number of rows, so that most scroll events don't cause a render. */
const STEP = 5;
const SCROLL_END_DELAY_MS = 150;
const MAX_REST_DELAY_MS = 300;

/**
 * Returns the rows of a long list that have to be rendered. All rows have the same height. When others above are added
 * or removed, the visible rows stay in place.
 */
export function useRowWindow(
  containerRef: Ref<HTMLElement | undefined>,
  orderedIds: readonly string[] | undefined,
  rowHeight: number,
  headHeight: number,
) {
  const rerender = useRerender();
  /** Before the visible rows have appeared, no others are rendered. */
  const [hasShown, setHasShown] = useState(false);
  const { height: viewportHeight } = useViewportSize();
  /** The order of the rendered rows. A new order is only applied when the user has stopped scrolling. */
  const shownIdsRef = usePersistentRef<readonly string[]>();
  const scrollTopRef = usePersistentRef(0);
  const shouldRestoreRef = usePersistentRef(false);
  const scrollEndTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  let scrolledBy = 0;
  const previousIds = shownIdsRef.current;
  if (orderedIds !== previousIds && !(scrollEndTimerRef.current && orderedIds && previousIds)) {
    const topIndex = getTopIndex();
    // At the top, the list doesn't keep its place, so that new rows are visible.
    if (topIndex > 0 && orderedIds && previousIds) scrolledBy = findRowShift(previousIds, orderedIds, topIndex);
    if (scrolledBy) {
      scrollTopRef.current += scrolledBy * rowHeight;
      shouldRestoreRef.current = true;
    }
    shownIdsRef.current = orderedIds;
  }

  useMutatePhaseEffect(() => {
    if (!shouldRestoreRef.current) return;
    shouldRestoreRef.current = false;
    containerRef.current!.scrollTop = scrollTopRef.current;
  });

  const shownIds = shownIdsRef.current;
  const stepIndex = getStepIndex();
  const rowWindow = useMemo((): RowWindow | undefined => {
    const firstIndex = Math.max(0, stepIndex - ROWS_BEHIND);
    const rowsInView = Math.ceil(viewportHeight / rowHeight);
    const rowsAhead = hasShown ? Math.max(CHAT_LIST_SLICE, rowsInView + ROWS_BEHIND) : rowsInView;
    return shownIds && { ids: shownIds.slice(firstIndex, stepIndex + rowsAhead), firstIndex };
  }, [shownIds, stepIndex, viewportHeight, rowHeight, hasShown]);

  const hasIds = Boolean(shownIds);
  useDeferredEffect(() => {
    if (hasIds) runWhenIdle(() => setHasShown(true), MAX_REST_DELAY_MS);
  }, [hasIds]);

  const handleScroll = useStableCallback(() => {
    scrollTopRef.current = containerRef.current!.scrollTop;
    clearTimeout(scrollEndTimerRef.current);
    scrollEndTimerRef.current = setTimeout(handleScrollEnd, SCROLL_END_DELAY_MS);
    if (getStepIndex() !== stepIndex) rerender();
  });

  const handleScrollEnd = useStableCallback(() => {
    scrollEndTimerRef.current = undefined;
    if (shownIdsRef.current !== orderedIds) rerender();
  });

  useMountEffect(() => () => clearTimeout(scrollEndTimerRef.current));

  function getTopIndex() {
    return Math.floor((scrollTopRef.current - headHeight) / rowHeight);
  }

  function getStepIndex() {
    return Math.max(0, Math.floor(getTopIndex() / STEP) * STEP);
  }

  return { shownIds, rowWindow, scrolledBy, handleScroll };
}
