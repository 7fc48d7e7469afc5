import { type Ref, useMutatePhaseEffect } from '../../../framework';

let pressed: EventTarget | null = null;
let isSecondPressKept = false;

for (const type of ['mousedown', 'click', 'dblclick'] as const) {
  window.addEventListener(
    type,
    (event) => {
      if (event.detail > 1) {
        if (!isSecondPressKept) return;
        event.preventDefault();
        event.stopImmediatePropagation();
      } else if (type === 'mousedown') {
        pressed = event.target;
        isSecondPressKept = false;
      }
    },
    true,
  );
}

/**
 * Some people double-click everything. When something in front of the page closes by a press in it, what lies below does not
 * get the second one.
 */
export function useSecondPressGuard(ref: Ref<HTMLElement | undefined>, isOpen: boolean) {
  useMutatePhaseEffect(() => {
    const layer = ref.current;
    if (!isOpen || !layer) return undefined;

    return () => {
      isSecondPressKept ||= layer.contains(pressed as Node | null);
    };
  }, [isOpen]);
}
