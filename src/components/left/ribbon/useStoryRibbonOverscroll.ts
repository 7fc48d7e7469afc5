/*
 * Turns scrolling, wheel and touch events of the list into the action that shows or hides the row.
 * The handlers share the last scroll position, the time of the last movement and the start of a
 * touch, which begin anew when `isArchived` or `isDisabled` changes. They go through `toggle`,
 * which compares the wish with the global state, so that repeated events don't send repeated
 * actions.
 */
import { type Ref, useDeferredEffect } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';

/** The user must pause at the top of the list. Otherwise scrolling to the top would already open the row. */
const PAUSE_MS = 100;
const PULL_PX = 24;

/**
 * Opens the row of people with stories when the user scrolls up
 * at the top of the list, and closes it when they scroll down.
 */
export function useStoryRibbonOverscroll(
  containerRef: Ref<HTMLElement | undefined>,
  isArchived: boolean,
  isDisabled: boolean,
) {
  useDeferredEffect(() => {
    const container = containerRef.current;
    if (isDisabled || !container) return undefined;

    let scrollTop = 0;
    let lastMoveAt = 0;
    let touchStart: Touch | undefined;

    function toggle(isShown: boolean) {
      const { isRibbonShown = false, isArchivedRibbonShown = false } = selectTabRecord(getGlobal()).storyViewer;
      if ((isArchived ? isArchivedRibbonShown : isRibbonShown) === isShown) return;
      getActions().toggleStoryRibbon({ isShown, isArchived });
    }

    function handleScroll() {
      const wasAt = scrollTop;
      scrollTop = container!.scrollTop;
      lastMoveAt = performance.now();
      // Where the list bounces, the position can be negative. Coming back from -30 to 0 must not
      // count as scrolling down.
      if (scrollTop > Math.max(wasAt, 0)) toggle(false);
    }

    function handleWheel({ deltaY }: WheelEvent) {
      // Turns of the wheel renew the time too, so a long spin that reaches the top doesn't open
      // the row until it has paused.
      const hasPaused = performance.now() - lastMoveAt > PAUSE_MS;
      lastMoveAt = performance.now();
      if (deltaY > 0) toggle(false);
      else if (deltaY < 0 && hasPaused && container!.scrollTop <= 0) toggle(true);
    }

    function handleTouchStart({ touches }: TouchEvent) {
      touchStart = touches.length === 1 && container!.scrollTop <= 0 ? touches[0] : undefined;
    }

    function handleTouchMove({ touches }: TouchEvent) {
      if (!touchStart) return;
      const pulledBy = touches[0].clientY - touchStart.clientY;
      const movedAside = Math.abs(touches[0].clientX - touchStart.clientX);
      // A pull of 30 px down and 10 px aside opens the row, but 30 px down and 40 px aside does
      // nothing.
      if (Math.abs(pulledBy) < PULL_PX || movedAside > Math.abs(pulledBy)) return;
      // Without a start, further moves are ignored, so a touch toggles the row at most once.
      touchStart = undefined;
      toggle(pulledBy > 0);
    }

    const listeners = new AbortController();
    const options = { passive: true, signal: listeners.signal };
    container.addEventListener('scroll', handleScroll, options);
    container.addEventListener('wheel', handleWheel, options);
    container.addEventListener('touchstart', handleTouchStart, options);
    container.addEventListener('touchmove', handleTouchMove, options);
    return () => listeners.abort();
  }, [isArchived, isDisabled]);
}
