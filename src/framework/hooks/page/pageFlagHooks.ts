/*
 * Connects a component to page-wide flags. Each exported hook picks one flag and passes its
 * callbacks to `usePageFlag`, which listens from a deferred effect and gives the effect what
 * `listen` returns as its clean-up.
 */
import type { NoneToVoid } from '../../../shared/schedulers';
import { foregroundPlayback, heavyAnimation, type PageFlag, unfocusedWindow } from '../../pageFlags';
import { useDeferredEffect } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

export function useHeavyAnimationCallbacks(onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  usePageFlag(heavyAnimation, onStart, onEnd, isDisabled);
}

export function useForegroundPlaybackCheck(onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  usePageFlag(foregroundPlayback, onStart, onEnd, isDisabled);
}

/**
 * The flag stands for the window being out of focus, so blur is its start and focus its end.
 */
export function useWindowFocusCallbacks(onBlur?: NoneToVoid, onFocus?: NoneToVoid, isDisabled = false) {
  usePageFlag(unfocusedWindow, onBlur, onFocus, isDisabled);
}

function usePageFlag(flag: PageFlag, onStart?: NoneToVoid, onEnd?: NoneToVoid, isDisabled = false) {
  const stableStart = useStableCallback(onStart);
  const stableEnd = useStableCallback(onEnd);

  // Only `isDisabled` restarts the effect, so a render with new callbacks keeps the subscription.
  useDeferredEffect(() => (isDisabled ? undefined : flag.listen(stableStart, stableEnd)), [isDisabled]);
}
