import { TEXT_FIELD_SELECTOR } from '../../../framework';

let isTabDown = false;

for (const type of ['keydown', 'keyup'] as const) {
  document.addEventListener(
    type,
    ({ key }) => {
      isTabDown = type === 'keydown' && key === 'Tab';
    },
    true,
  );
}

/** Whether the Tab key is down, so a change of the focus comes from it. */
export function isTabKeyDown() {
  return isTabDown;
}

/**
 * Whether the keyboard has led to the element that has the focus. Text fields and dialogs match `:focus-visible` after a
 * click, too, so they don't count.
 */
export function isReachedByKeyboard(control: Element | null) {
  return Boolean(control?.matches(':focus-visible') && !control.matches(`${TEXT_FIELD_SELECTOR}, [role="dialog"]`));
}
