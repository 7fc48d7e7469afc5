import {
  HAS_COARSE_POINTER,
  measureDuringMutate,
  queueMutateTask,
  useDelayedCall,
  usePersistentRef,
} from '../../../framework';

// Focusing a field while its screen still slides in makes the page jump.
const FOCUS_DELAY_MS = 400;

/** For the first field of a screen. On a touch screen the keyboard would cover the others. */
export function useLateFocus() {
  const ref = usePersistentRef<HTMLInputElement>();

  function focus() {
    // Who is quick types in another one already.
    if (document.activeElement?.matches('input, select')) return;
    measureDuringMutate(() => ref.current?.focus({ preventScroll: true }));
  }

  useDelayedCall(() => queueMutateTask(focus), HAS_COARSE_POINTER ? undefined : FOCUS_DELAY_MS);
  return ref;
}
