import { usePersistentRef } from '../../vexel/primitiveHooks';

/** Returns the value of the previous render. With `shouldSkipUndefined`, renders without a value are skipped. */
export function usePreviousValue<Value>(value: Value, shouldSkipUndefined: true): Exclude<Value, undefined> | undefined;
export function usePreviousValue<Value>(value: Value, shouldSkipUndefined?: boolean): Value | undefined;
export function usePreviousValue<Value>(value: Value, shouldSkipUndefined = false) {
  const ref = usePersistentRef<Value>();
  const previous = ref.current;
  if (!shouldSkipUndefined || value !== undefined) ref.current = value;
  return previous;
}

/** Keeps showing the previous value while there is none, as in a panel that is closing. */
export function usePreviousWhileEmpty<Value>(value: Value, shouldSkipUndefined = false, isDisabled = false) {
  const previous = usePreviousValue(value, shouldSkipUndefined);
  return isDisabled || (value !== undefined && value !== null) ? value : previous;
}
