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
export function isPageBusy(ignoresHeavyAnimations = false) {
  return (!ignoresHeavyAnimations && isHeavyAnimationRunning()) || getIsForegroundPlayback() || isWindowUnfocused();
}

export function usePageBusyCallbacks(
  onBusy: NoneToVoid,
  onCalm: NoneToVoid,
  isDisabled: boolean,
  ignoresHeavyAnimations = false,
) {
  useHeavyAnimationCallbacks(onBusy, onCalm, isDisabled || ignoresHeavyAnimations);
  useForegroundPlaybackCheck(onBusy, onCalm, isDisabled);
  useWindowFocusCallbacks(onBusy, () => queueMeasureTask(onCalm), isDisabled);
}
