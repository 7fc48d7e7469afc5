import { type Ref, useMutatePhaseEffect } from '../../../framework';

// Some people double-click everything. What the first press brings under their pointer must not get the second one.

/** A row often leads to another screen, which has something else in its place. */
const ROW_SELECTOR = '.ListItem';

let pressed: EventTarget | null = null;
let isTakenOver = false;

if (typeof window !== 'undefined') trackPresses();

function trackPresses() {
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    window.addEventListener(type, handlePress, true);
  }
}

function handlePress(event: MouseEvent) {
  if (event.detail > 1) {
    if (!isTakenOver && !hasLeftRow(event.target)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  } else if (event.type === 'mousedown') {
    pressed = event.target;
    isTakenOver = false;
  }
}

function hasLeftRow(target: EventTarget | null) {
  const row = pressed instanceof Element ? pressed.closest(ROW_SELECTOR) : undefined;
  return row ? !row.contains(target as Node | null) : false;
}

/** For what opens in front of the page. When it closes by a press beside it, the next one is meant for what lies there. */
export function useSecondPressGuard(ref: Ref<HTMLElement | undefined>, isOpen: boolean) {
  useMutatePhaseEffect(() => {
    if (!isOpen) return undefined;

    const layer = ref.current;
    isTakenOver = true;
    return () => {
      isTakenOver ||= Boolean(layer?.contains(pressed as Node | null));
    };
  }, [isOpen]);
}
