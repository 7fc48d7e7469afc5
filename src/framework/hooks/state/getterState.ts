/*
 * Derives a value from a getter and renders the component again only when that value changes. A
 * change of the dependencies resolves the getter during the render, while a signal among them
 * resolves it outside of one; both paths end in `push`, which stores the value and decides whether
 * a render is needed. The throttled and debounced variants wrap the getter in a rate-limited
 * function that receives `push` and may call it after the render is over.
 */
import type { Scheduler } from '../../../shared/schedulers';
import { type Dependencies, usePersistentRef } from '../../vexel/primitiveHooks';
import { useImmediateEffect } from './effects';
import { useDebouncedFunction, useThrottledFunction } from './rateLimits';
import { useSignalEffect } from './signalHooks';
import { useRerender } from './useRerender';
import { useStableCallback } from './useStableCallback';

type Push<Value> = (value: Value) => void;
/** Calls `push` with the value, now or later. */
type PushingGetter<Value> = (push: Push<Value>) => void;

export function useThrottledGetterResolver<Value>(
  getter: () => Value,
  msOrScheduler: number | Scheduler,
  noFirst = false,
): PushingGetter<Value> {
  const stableGetter = useStableCallback(getter);
  return useThrottledFunction((push: Push<Value>) => push(stableGetter()), [stableGetter], msOrScheduler, noFirst);
}

export function useDebouncedGetterResolver<Value>(
  getter: () => Value,
  ms: number,
  noFirst = false,
  noLast = false,
): PushingGetter<Value> {
  const stableGetter = useStableCallback(getter);
  return useDebouncedFunction((push: Push<Value>) => push(stableGetter()), [stableGetter], ms, noFirst, noLast);
}

/**
 * Returns the getter's value and reads it again whenever the dependencies, or signals among them, change. The component
 * renders only when the value differs. With `isPushing` the getter gets the setter and may call it later.
 */
export function useGetterState<Value>(getter: () => Value, dependencies: Dependencies, isPushing?: false): Value;
/**
 * A pushing getter may not have pushed by the time the render returns, hence the possible
 * `undefined`.
 */
export function useGetterState<Value>(
  getter: PushingGetter<Value>,
  dependencies: Dependencies,
  isPushing: true,
): Value | undefined;
export function useGetterState<Value>(
  getter: (push: Push<Value>) => unknown,
  dependencies: Dependencies,
  isPushing = false,
) {
  const rerender = useRerender();
  const ref = usePersistentRef<{ value?: Value; isRendering: boolean }>({ isRendering: false });
  const state = ref.current;

  // If the value is 3 and a signal makes the getter return 3 again, nothing happens; if it returns
  // 4, that is stored and a render follows.
  const push = useStableCallback((value: Value) => {
    if (value === state.value) return;
    state.value = value;
    // During the render no other one is needed, because the hook returns `state.value` after this
    // point.
    if (!state.isRendering) rerender();
  });
  const resolve = useStableCallback(() => {
    if (isPushing) {
      getter(push);
    } else {
      push((getter as () => Value)());
    }
  });

  // The mark covers only pushes made synchronously here. A delayed push finds it cleared and asks
  // for a render.
  useImmediateEffect(() => {
    state.isRendering = true;
    // Were the mark left set after a getter throws, later pushes would store values without
    // rendering them.
    try {
      resolve();
    } finally {
      state.isRendering = false;
    }
  }, dependencies);
  // Signals are handled apart from the effect above, which compares dependencies only when the
  // component renders.
  useSignalEffect(resolve, dependencies);

  return state.value;
}

export function useGetterValue<Value>(getter: () => Value, dependencies: Dependencies): Value {
  return useGetterState(getter, dependencies);
}

export function useThrottledGetterState<Value>(
  getter: () => Value,
  msOrScheduler: number | Scheduler,
  dependencies: Dependencies,
) {
  return useGetterState(useThrottledGetterResolver(getter, msOrScheduler), dependencies, true) as Value;
}

export function useDebouncedGetterState<Value>(getter: () => Value, ms: number, dependencies: Dependencies) {
  return useGetterState(useDebouncedGetterResolver(getter, ms), dependencies, true) as Value;
}
