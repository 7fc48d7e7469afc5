import { usePersistentRef } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';
import { useStableCallback } from '../state/useStableCallback';

/** Once a dropdown has opened, what changes inside it must not move any more. */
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
