/*
 * Holds a boolean with two memoized setters that have no dependencies, so they stay the same
 * between renders.
 */
import { useMemoizedCallback, useState } from '../../vexel/primitiveHooks';

export function useBooleanState(initial = false, debugLabel?: string) {
  const [value, setValue] = useState<boolean>(initial, debugLabel);
  const setTrue = useMemoizedCallback(() => setValue(true), []);
  const setFalse = useMemoizedCallback(() => setValue(false), []);
  return [value, setTrue, setFalse] as const;
}
