/*
 * Gives components debounced and throttled functions that persist between renders. The callback is
 * memoized first and the limiter is built around it, so calls from different renders share one
 * limiter until a dependency or a setting changes.
 */
import { debounce, type Scheduler, throttle, throttleWith } from '../../../shared/schedulers';
import { type Dependencies, useMemo, useMemoizedCallback } from '../../vexel/primitiveHooks';

export function useDebouncedFunction<Args extends unknown[]>(
  callback: (...args: Args) => unknown,
  dependencies: Dependencies,
  ms: number,
  noFirst = false,
  noLast = false,
) {
  const memoized = useMemoizedCallback(callback, dependencies);
  // Without the memo each render would get its own debounce, and calls from two renders wouldn't
  // hold each other back.
  return useMemo(() => debounce(memoized, ms, !noFirst, !noLast), [memoized, ms, noFirst, noLast]);
}

export function useThrottledFunction<Args extends unknown[]>(
  callback: (...args: Args) => unknown,
  dependencies: Dependencies,
  msOrScheduler: number | Scheduler,
  noFirst = false,
) {
  const memoized = useMemoizedCallback(callback, dependencies);
  // With a scheduler in place of a number, `noFirst` has no effect on the calls.
  return useMemo(
    () =>
      typeof msOrScheduler === 'number'
        ? throttle(memoized, msOrScheduler, !noFirst)
        : throttleWith(msOrScheduler, memoized),
    [memoized, msOrScheduler, noFirst],
  );
}

/** Returns a debounced function that runs whatever function it is given. */
export function useDebouncedRunner(ms: number, noFirst = false, noLast = false, dependencies: Dependencies = []) {
  return useDebouncedFunction((run: () => void) => run(), dependencies, ms, noFirst, noLast);
}
