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
/** The window moves by so many rows at a time, so that most scroll events change nothing. */
const STEP = 5;
const SCROLL_END_DELAY_MS = 150;
const MAX_REST_DELAY_MS = 300;

/**
 * Says which rows of a long list have to be there, all being of one height. What the user looks at stays in its place
 * when rows above it come or go.
 */
export function useRowWindow(
  containerRef: Ref<HTMLElement | undefined>,
  orderedIds: readonly string[] | undefined,
  rowHeight: number,
  headHeight: number,
) {
  const rerender = useRerender();
  /** Until the rows in view are on the screen, the others wait. */
  const [hasShown, setHasShown] = useState(false);
  const { height: viewportHeight } = useViewportSize();
  /** The order that is shown: a new one waits until the user has stopped scrolling. */
  const shownIdsRef = usePersistentRef<readonly string[]>();
  const scrollTopRef = usePersistentRef(0);
  const shouldRestoreRef = usePersistentRef(false);
  const scrollEndTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  let scrolledBy = 0;
  const previousIds = shownIdsRef.current;
  if (orderedIds !== previousIds && !(scrollEndTimerRef.current && orderedIds && previousIds)) {
    const topIndex = getTopIndex();
    // At the top people wait for what is new.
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
