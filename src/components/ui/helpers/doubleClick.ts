import { type Ref, useMutatePhaseEffect } from '../../../framework';

// Some people double-click everything. If the first press opens
// something under the pointer, the second press must not act on that.

/** A press on a row often opens another screen, which has other controls in the same place. */
const ROW_SELECTOR = '.ListItem';

/**
 * A part of the page that has just appeared, and that the user hasn't asked for (see `useReadingTime`). Scrolling and the
 * way back work at once.
 */
const NEW_PART_SELECTOR = '.just-appeared';

let pressed: EventTarget | null = null;
let isTakenOver = false;

if (typeof window !== 'undefined') trackPresses();

function trackPresses() {
  for (const type of ['mousedown', 'click', 'dblclick'] as const) {
    window.addEventListener(type, handlePress, true);
  }
}

function handlePress(event: MouseEvent) {
  if (isInNewPart(event.target) || (event.detail > 1 && (isTakenOver || hasLeftRow(event.target)))) {
    event.preventDefault();
    event.stopImmediatePropagation();
  } else if (event.detail <= 1 && event.type === 'mousedown') {
    pressed = event.target;
    isTakenOver = false;
  }
}

function isInNewPart(target: EventTarget | null) {
  return target instanceof Element && target.closest(NEW_PART_SELECTOR) && !target.closest('.back-button');
}

function hasLeftRow(target: EventTarget | null) {
  const row = pressed instanceof Element ? pressed.closest(ROW_SELECTOR) : undefined;
  return row ? !row.contains(target as Node | null) : false;
}

/**
 * For menus, dialogs and viewers. If a press outside of the layer closes it, the next press acts on the content below.
 */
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
