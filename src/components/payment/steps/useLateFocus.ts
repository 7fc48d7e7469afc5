import {
  HAS_COARSE_POINTER,
  measureDuringMutate,
  queueMutateTask,
  useDelayedCall,
  usePersistentRef,
} from '../../../framework';

// The focus is moved after the screen has slid in, because it would make the page jump before.
const FOCUS_DELAY_MS = 400;

/**
 * Returns a ref for the first field of a screen, which receives the focus. On touch
 * screens it doesn't, because the on-screen keyboard would cover the other fields.
 */
export function useLateFocus() {
  const ref = usePersistentRef<HTMLInputElement>();

  function focus() {
    // The user may already be typing in another field.
    if (document.activeElement?.matches('input, select')) return;
    measureDuringMutate(() => ref.current?.focus({ preventScroll: true }));
  }

  useDelayedCall(() => queueMutateTask(focus), HAS_COARSE_POINTER ? undefined : FOCUS_DELAY_MS);
  return ref;
}
