import { dropSignalSubscriptions, hasSignalMark, makeSignal } from '../../signals';
import { type Dependencies, usePersistentRef, useUnmountCleanup } from '../../vexel/primitiveHooks';
import { useStableCallback } from './useStableCallback';

/** Returns the getter and the setter of a signal that stays the same for the component's whole life. */
export function useSignalRef<Value>(initial: Value) {
  const ref = usePersistentRef<ReturnType<typeof makeSignal<Value>>>();
  ref.current ??= makeSignal(initial);
  return ref.current;
}

/**
 * Calls the callback without a render when a signal changes. Only signals
 * among the dependencies of the first render count.
 */
export function useSignalEffect(callback: () => void, dependencies: Dependencies) {
  const stableCallback = useStableCallback(callback);
  const isSubscribedRef = usePersistentRef(false);

  if (!isSubscribedRef.current) {
    isSubscribedRef.current = true;
    for (const dependency of dependencies) {
      if (hasSignalMark(dependency)) dependency.subscribe(stableCallback);
    }
  }

  useUnmountCleanup(() => dropSignalSubscriptions(stableCallback));
}
