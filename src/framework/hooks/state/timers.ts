/*
 * Ties timers to the life of a component. The callback hooks start theirs in deferred effects,
 * while the hooks that return a value start them during the render, so that the same render
 * already returns the right result. Those keep their state in refs and ask for a render when the
 * time is up.
 */
import type { NoneToVoid } from '../../../shared/schedulers';
import { addBeforeUnloadCallback } from '../../frameScheduler';
import { type Dependencies, useDeferredEffect, usePersistentRef } from '../../vexel/primitiveHooks';
import { useImmediateEffect, useMountEffect } from './effects';
import { useRerender } from './useRerender';
import { useStableCallback } from './useStableCallback';

/** Calls back once after `ms`; without a number, never. */
export function useDelayedCall(callback: NoneToVoid, ms: number | undefined, dependencies: Dependencies = []) {
  const stableCallback = useStableCallback(callback);

  // A change of `ms` or of a dependency clears the pending timer and starts the full wait again.
  useDeferredEffect(() => {
    if (typeof ms !== 'number') return undefined;
    const timer = setTimeout(stableCallback, ms);
    return () => clearTimeout(timer);
  }, [ms, ...dependencies]);
}

/** Calls back now, unless told otherwise, and then every `ms`. */
export function useRepeatingTimer(callback: NoneToVoid, ms: number | undefined, shouldSkipFirst = false) {
  const stableCallback = useStableCallback(callback);

  useDeferredEffect(() => {
    if (ms === undefined) return undefined;
    const interval = setInterval(stableCallback, ms);
    // The first call comes from the effect, not from the render, and again whenever `ms` changes.
    if (!shouldSkipFirst) stableCallback();
    return () => clearInterval(interval);
  }, [ms, shouldSkipFirst]);
}

/** Returns false from each change of the dependencies until the delay has passed. */
export function useIsDelayElapsed(dependencies: Dependencies, delay?: number) {
  const rerender = useRerender();
  const isElapsedRef = usePersistentRef(true);

  useImmediateEffect(() => {
    // With a delay of 300, the render that sees the change returns false, and a timer brings a
    // render with true 300 ms later. A further change at 200 ms restarts the wait. A delay of 0
    // counts as elapsed at once.
    isElapsedRef.current = !delay;
    if (!delay) return undefined;

    const timer = setTimeout(() => {
      isElapsedRef.current = true;
      rerender();
    }, delay);
    return () => clearTimeout(timer);
  }, dependencies);

  return delay === undefined || isElapsedRef.current;
}

/** Returns the value, and keeps the last one for `ms` after it has become empty. */
export function useLingeringValue<Value>(value: Value, ms: number) {
  const rerender = useRerender();
  const lingeringRef = usePersistentRef<Value>();
  const isEmpty = value === undefined || value === null;

  useImmediateEffect(() => {
    if (!isEmpty) {
      lingeringRef.current = value;
      return undefined;
    }
    // Nothing is left to keep, as on a first render without a value.
    if (lingeringRef.current === undefined) return undefined;

    const timer = setTimeout(() => {
      lingeringRef.current = undefined;
      rerender();
    }, ms);
    // If a value returns in time, this stops the old timer from erasing it.
    return () => clearTimeout(timer);
  }, [value]);

  // After the wait the caller gets its own empty value back, so null stays null and doesn't turn
  // into undefined.
  return isEmpty ? (lingeringRef.current ?? value) : value;
}

export function useBeforeUnload(callback: NoneToVoid) {
  const stableCallback = useStableCallback(callback);
  useMountEffect(() => addBeforeUnloadCallback(stableCallback));
}
