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

  // With the frame that closes it: a press that comes right after that one is meant for what it hits.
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

    // In the capture phase: a button below that opens this very element must not toggle it again.
    document.addEventListener('mousedown', handleMouseDown, true);
    return () => document.removeEventListener('mousedown', handleMouseDown, true);
  }, [isEnabled, hasHandler, shouldIgnoreRightButton, ignoredSelector]);
}
