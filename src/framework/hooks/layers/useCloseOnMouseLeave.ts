import type { NoneToVoid } from '../../../shared/schedulers';
import { HAS_COARSE_POINTER } from '../../page/environment';
import { useDeferredEffect, usePersistentRef } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

const CLOSE_DELAY_MS = 250;

// All menus share one timer: when the mouse enters another menu, the timer of the last one must not close it.
let closeTimer: ReturnType<typeof setTimeout> | undefined;

/** Closes a menu that the mouse leaves or never enters. Returns [on enter, on leave, mark entered]. */
export function useCloseOnMouseLeave(isOpen: boolean, close: NoneToVoid, delay = CLOSE_DELAY_MS, isDisabled = false) {
  const isMouseInsideRef = usePersistentRef(false);
  const closeUnlessInside = useStableCallback(() => {
    if (isOpen && !isMouseInsideRef.current) close();
  });

  function closeAfter(ms: number) {
    clearTimeout(closeTimer);
    closeTimer = setTimeout(closeUnlessInside, ms);
  }

  useDeferredEffect(() => {
    if (!isOpen || isDisabled || HAS_COARSE_POINTER) return undefined;

    closeAfter(delay * 2);
    return () => {
      isMouseInsideRef.current = false;
    };
  }, [isOpen, isDisabled]);

  const markMouseInside = useStableCallback(() => {
    isMouseInsideRef.current = true;
  });

  const handleMouseLeave = useStableCallback(() => {
    isMouseInsideRef.current = false;
    if (isOpen && !isDisabled) closeAfter(delay);
  });

  return [markMouseInside, handleMouseLeave, markMouseInside] as const;
}
