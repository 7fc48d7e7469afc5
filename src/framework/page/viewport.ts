import { throttle } from '../../shared/schedulers';
import { queueMutateTask } from '../domPhases';
import { PLATFORM_IS_IOS } from './environment';

const RESIZE_INTERVAL_MS = 250;
const ORIENTATION_INTERVAL_MS = 100;

/** In px. The bars that browsers hide during a full-screen video are lower than this, keyboards are higher. */
const MIN_KEYBOARD_HEIGHT = 150;

export type Size = { width: number; height: number };

let size: Size = { width: 0, height: 0 };
// The height without an on-screen keyboard. It shrinks only when the device is turned.
let fullHeight = 0;

export const viewportTracker = {
  get: () => size,
  // `size` may lag behind, since keyboards open and close in several steps.
  getIsKeyboardVisible: () => fullHeight - window.innerHeight >= MIN_KEYBOARD_HEIGHT,
};

/** Sets `--vh` to a hundredth of the height that is really free. Style sheets use it in place of the unit `vh`. */
export function updateViewportHeightVar(): Size {
  const { visualViewport } = window;
  const usableHeight =
    PLATFORM_IS_IOS && visualViewport ? visualViewport.height + visualViewport.pageTop : window.innerHeight;

  queueMutateTask(() => {
    document.documentElement.style.setProperty('--vh', `${usableHeight * 0.01}px`);
  });

  return { width: window.innerWidth, height: window.innerHeight };
}

function trackViewport() {
  fullHeight = window.innerHeight;
  size = updateViewportHeightVar();

  const handleResize = throttle(() => {
    size = updateViewportHeightVar();
    fullHeight = Math.max(fullHeight, size.height);
  }, RESIZE_INTERVAL_MS);

  const handleOrientationChange = throttle(
    () => {
      fullHeight = window.innerHeight;
      handleResize();
    },
    ORIENTATION_INTERVAL_MS,
    false,
  );

  const resizeSource = (PLATFORM_IS_IOS && window.visualViewport) || window;
  resizeSource.addEventListener('resize', handleResize);
  window.addEventListener('orientationchange', handleOrientationChange);
}

if (typeof window !== 'undefined') trackViewport();
