import type { NoneToVoid } from '../../../shared/schedulers';
import { cancelEvent } from '../../page/domHelpers';
import { PointerButton } from '../../page/environment';
import { type Ref, useMutatePhaseEffect } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

const BACKDROP_CLASS_NAME = 'backdrop';

/** Closes what is open when the user presses elsewhere; the press itself does nothing more. */
export function useOutsideMouseDown(
  isEnabled: boolean,
  ref: Ref<HTMLElement | undefined>,
  onClose?: NoneToVoid,
  shouldIgnoreRightButton = false,
  ignoredSelector?: string,
) {
  const close = useStableCallback(onClose);
  const hasHandler = Boolean(onClose);

  // The listener goes in the same frame as the element it closes. A press right after that reaches its target.
  useMutatePhaseEffect(() => {
    if (!isEnabled || !hasHandler) return undefined;

    function handleMouseDown(event: MouseEvent) {
      const element = ref.current;
      const target = event.target as HTMLElement;
      if (!element || (shouldIgnoreRightButton && event.button === PointerButton.Secondary)) return;
      if (ignoredSelector && target.closest(ignoredSelector)) return;

      if (!element.contains(target) || target.classList.contains(BACKDROP_CLASS_NAME)) {
        cancelEvent(event);
        close();
      }
    }

    // In the capture phase the press can be stopped before it reaches a button that would open this element again.
    document.addEventListener('mousedown', handleMouseDown, true);
    return () => document.removeEventListener('mousedown', handleMouseDown, true);
  }, [isEnabled, hasHandler, shouldIgnoreRightButton, ignoredSelector]);
}
