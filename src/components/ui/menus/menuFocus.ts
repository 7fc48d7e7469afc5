import { mutateDuringMeasure, queueMutateTask } from '../../../framework';

const TEXT_FIELD_SELECTOR = 'input, textarea, [contenteditable="true"]';

/** What the arrow keys stop at. A group with keys of its own is one stop. */
export const MENU_ITEM_SELECTOR = '[tabindex="0"], a[href], button:not([tabindex="-1"]), input[type="range"]';

/** Marks what matters more than what stands above it. */
const PREFERRED_SELECTOR = '[data-menu-focus]';

export function focusFirstMenuItem(bubble?: HTMLElement) {
  const preferred = bubble?.querySelector<HTMLElement>(PREFERRED_SELECTOR);
  (preferred ?? bubble?.querySelector<HTMLElement>(MENU_ITEM_SELECTOR))?.focus();
}

/** Who presses Tab wants to go past the items, of which there may be hundreds. */
export function letTabPass(bubble: HTMLElement) {
  const setInert = (isInert: boolean) => {
    bubble.inert = isInert;
  };
  mutateDuringMeasure(() => setInert(true), bubble);
  // By then the browser has moved the focus.
  queueMutateTask(() => setInert(false));
}

/**
 * Moves the focus into a menu that was opened by keyboard, and back when it closes. Who uses a mouse keeps the focus,
 * most of all in the composer, but not in the page of somebody else: no key that is pressed there reaches the menu.
 */
export function focusMenuFromKeyboard(bubble?: HTMLElement) {
  const opener = document.activeElement as HTMLElement | null;
  const isKeyboardUsed = opener?.matches(':focus-visible') && !opener.matches(TEXT_FIELD_SELECTOR);
  if ((isKeyboardUsed || opener?.matches('iframe')) && !bubble?.contains(opener)) focusFirstMenuItem(bubble);

  return () => {
    if (bubble?.contains(document.activeElement) && opener?.isConnected) opener.focus();
  };
}
