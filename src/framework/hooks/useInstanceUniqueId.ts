/*
 * Gives a component one generated id that stays the same between renders.
 */
import { makeUniqueId } from '../../shared/uniqueId';
import { usePersistentRef } from '../vexelHooks';

export function useInstanceUniqueId() {
  const ref = usePersistentRef<string>();
  ref.current ??= makeUniqueId();
  return ref.current;
}
