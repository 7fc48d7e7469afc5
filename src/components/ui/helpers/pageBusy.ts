import {
  getIsForegroundPlayback,
  isHeavyAnimationRunning,
  isWindowUnfocused,
  queueMeasureTask,
  useForegroundPlaybackCheck,
  useHeavyAnimationCallbacks,
  useWindowFocusCallbacks,
} from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';

/** Whether the user can't watch animated media, or the page needs the time for another animation. */
export function isPageBusy() {
  return isHeavyAnimationRunning() || getIsForegroundPlayback() || isWindowUnfocused();
}

/** Calls `onBusy` and `onCalm` when the page's state changes. Media that already plays can ignore heavy animations. */
export function usePageBusyCallbacks(
  onBusy: NoneToVoid,
  onCalm: NoneToVoid,
  isDisabled: boolean,
  goesOnThroughHeavyAnimations = false,
) {
  useHeavyAnimationCallbacks(goesOnThroughHeavyAnimations ? undefined : onBusy, onCalm, isDisabled);
  useForegroundPlaybackCheck(onBusy, onCalm, isDisabled);
  useWindowFocusCallbacks(onBusy, () => queueMeasureTask(onCalm), isDisabled);
}
