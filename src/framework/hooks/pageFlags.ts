/*
 * Lets components react to the start and end of page-wide states. The exported hooks differ only
 * in the listening function they choose; `usePageFlag` calls it in a deferred effect, and the
 * function it returns ends the subscription.
 */
import type { NoneToVoid } from '../../shared/schedulers';
import { listenToForegroundPlayback } from '../foregroundPlayback';
import { listenToHeavyAnimation } from '../heavyAnimation';
import { useDeferredEffect } from '../vexelHooks';
import { listenToWindowFocus } from '../windowFocus';
import { useStableCallback } from './useStableCallback';

/**
 * The returned function must remove both callbacks, since the effect uses it as its only clean-up.
 */
type FlagListener = (onStart: NoneToVoid, onEnd: NoneToVoid) => NoneToVoid;

export function useHeavyAnimationCallbacks(onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  usePageFlag(listenToHeavyAnimation, onStart, onEnd, isDisabled);
}

export function useForegroundPlaybackCheck(onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  usePageFlag(listenToForegroundPlayback, onStart, onEnd, isDisabled);
}

export function useWindowFocusCallbacks(onBlur?: NoneToVoid, onFocus?: NoneToVoid, isDisabled = false) {
  usePageFlag(listenToWindowFocus, onBlur, onFocus, isDisabled);
}

function usePageFlag(listen: FlagListener, onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  const stableStart = useStableCallback(onStart);
  const stableEnd = useStableCallback(onEnd);

  // Turning `isDisabled` on unsubscribes, and turning it off subscribes again. The callbacks
  // aren't dependencies, so passing new ones doesn't do this.
  useDeferredEffect(() => (isDisabled ? undefined : listen(stableStart, stableEnd)), [isDisabled]);
}
