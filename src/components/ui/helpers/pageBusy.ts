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

/** Whether the user cannot watch what moves by itself, or the page needs the time for an animation. */
export function isPageBusy() {
  return isHeavyAnimationRunning() || getIsForegroundPlayback() || isWindowUnfocused();
}

/** What moves already may go on through heavy animations. */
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
