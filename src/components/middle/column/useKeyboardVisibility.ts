/*
 * Keeps a class on the body in step with the on-screen keyboard of phones, updated whenever the
 * visual viewport is resized.
 */
import {
  PLATFORM_IS_ANDROID,
  PLATFORM_IS_IOS,
  queueMutateTask,
  useMountEffect,
  viewportTracker,
} from '../../../framework';

const CLASS_NAME = 'keyboard-visible';

/** Some phones lay their keyboard over the page and scroll the page. Others make the page shorter. */
export function useKeyboardVisibility() {
  useMountEffect(() => {
    const { visualViewport } = window;
    if (!visualViewport || !(PLATFORM_IS_IOS || PLATFORM_IS_ANDROID)) return undefined;

    const update = () => {
      // A keyboard that lies over the page shrinks only the visual viewport, so the two heights
      // differ.
      const isCovered = visualViewport.height !== document.documentElement.clientHeight;
      const isVisible = isCovered || viewportTracker.getIsKeyboardVisible();
      queueMutateTask(() => {
        document.body.classList.toggle(CLASS_NAME, isVisible);
        // Undoes the scrolling that the keyboard caused, once it's gone.
        if (!isVisible && visualViewport.pageTop > 0) window.scrollTo(0, 0);
      });
    };
    visualViewport.addEventListener('resize', update);
    return () => visualViewport.removeEventListener('resize', update);
  });
}
