import { usePersistentRef } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';
import { useStableCallback } from '../state/useStableCallback';

/** Turns the transitions of a dropdown off once it has opened, so that later changes inside it aren't animated. */
export function useDropdownMenuTransition(isOpen: boolean) {
  const rerender = useRerender();
  const shouldDisableDropdownMenuTransitionRef = usePersistentRef(false);
  if (!isOpen) shouldDisableDropdownMenuTransitionRef.current = false;

  const handleDropdownMenuTransitionEnd = useStableCallback(() => {
    shouldDisableDropdownMenuTransitionRef.current = isOpen;
    rerender();
  });

  return { shouldDisableDropdownMenuTransitionRef, handleDropdownMenuTransitionEnd };
}
