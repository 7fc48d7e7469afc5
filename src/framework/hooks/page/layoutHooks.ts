import { makeCallbackSet } from '../../../shared/callbackSet';
import { debounce, throttle } from '../../../shared/schedulers';
import { addLayoutChangeListener, getLayoutFlags } from '../../page/layoutFlags';
import { viewportTracker } from '../../page/viewport';
import { useMutatePhaseEffect, useState } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';

const RESIZE_INTERVAL_MS = 250;

// These hooks add their listeners in the frame that draws the component.
// Later, they would miss a change between the two.

const pixelRatioCallbacks = makeCallbackSet();
let isPixelRatioTracked = false;

export function useLayoutFlags() {
  const rerender = useRerender();
  useMutatePhaseEffect(() => addLayoutChangeListener(rerender), []);
  return getLayoutFlags();
}

export function useViewportSize() {
  const [size, setSize] = useState(viewportTracker.get());
  const [isResizing, setIsResizing] = useState(false);

  useMutatePhaseEffect(() => {
    const markResizing = throttle(() => setIsResizing(true), RESIZE_INTERVAL_MS);
    const markResized = debounce(() => setIsResizing(false), RESIZE_INTERVAL_MS, false);
    const readSize = throttle(
      () => {
        setSize(viewportTracker.get());
        markResized();
      },
      RESIZE_INTERVAL_MS,
      false,
    );

    function handleResize() {
      markResizing();
      readSize();
    }

    window.addEventListener('resize', handleResize);
    return () => window.removeEventListener('resize', handleResize);
  }, []);

  return { ...size, isResizing };
}

/** Changes when the window moves to another screen or the user zooms the page. */
export function usePixelRatio() {
  const rerender = useRerender();

  useMutatePhaseEffect(() => {
    if (!isPixelRatioTracked) {
      isPixelRatioTracked = true;
      trackPixelRatio();
    }
    return pixelRatioCallbacks.addCallback(rerender);
  }, []);

  return window.devicePixelRatio;
}

/** A media query fires only when its own ratio stops matching, so each change needs a new query. */
function trackPixelRatio() {
  window.matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`).addEventListener(
    'change',
    () => {
      trackPixelRatio();
      pixelRatioCallbacks.runCallbacks();
    },
    { once: true },
  );
}
