import { type Ref, useMemoizedCallback, usePersistentRef } from '../../vexel/primitiveHooks';

/** Holds the value of the latest render. */
export function useLatestValueRef<Value>(value: Value): Ref<Value> {
  const ref = usePersistentRef(value);
  ref.current = value;
  return ref;
}

/** Returns one callback for the component's life that calls the latest one given. */
export function useStableCallback<Args extends unknown[], Result>(
  callback: (...args: Args) => Result,
): (...args: Args) => Result;
export function useStableCallback<Args extends unknown[], Result>(
  callback: ((...args: Args) => Result) | undefined,
): (...args: Args) => Result | undefined;
export function useStableCallback<Args extends unknown[], Result>(callback?: (...args: Args) => Result) {
  const ref = useLatestValueRef(callback);
  return useMemoizedCallback((...args: Args) => ref.current?.(...args), []);
}
