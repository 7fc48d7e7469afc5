/*
 * Makes an id on the first render and keeps it for later ones.
 */
import { makeUniqueId } from '../../../shared/uniqueId';
import { usePersistentRef } from '../../vexel/primitiveHooks';

export function useInstanceUniqueId() {
  const ref = usePersistentRef<string>();
  ref.current ??= makeUniqueId();
  return ref.current;
}
