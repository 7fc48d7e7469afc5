import { mutateDuringMeasure, queueMutateTask } from '../../../framework';

const TEXT_FIELD_SELECTOR = 'input, textarea, [contenteditable="true"]';

/** What the arrow keys stop at. A group with keys of its own is one stop. */
export const MENU_ITEM_SELECTOR = '[tabindex="0"], a[href], button:not([tabindex="-1"]), input[type="range"]';

const MENU_ROLE_SELECTOR = '[role="menu"], [role="listbox"]';

/** Marks what matters more than what stands above it. */
const PREFERRED_SELECTOR = '[data-menu-focus]';

export function focusFirstMenuItem(bubble?: HTMLElement) {
  const preferred = bubble?.querySelector<HTMLElement>(PREFERRED_SELECTOR);
  (preferred ?? bubble?.querySelector<HTMLElement>(MENU_ITEM_SELECTOR))?.focus();
}

/** Not so in what only opens like a menu, such as a picker. Other things may stand above the items, such as reactions. */
export function isInMenu(element: Element) {
  const menu = element.closest('.Menu');
  return Boolean(menu?.matches(MENU_ROLE_SELECTOR) || menu?.querySelector(MENU_ROLE_SELECTOR));
}

/** A letter leads to the next item that begins with it, Home and End to the ends. Tells whether it was such a key. */
export function focusMenuItemByKey({ key, target, ctrlKey, metaKey, altKey }: KeyboardEvent, bubble: HTMLElement) {
  const element = target as HTMLElement;
  if (!isInMenu(element) || element.matches(TEXT_FIELD_SELECTOR)) return false;
  if (!/^(\S|Home|End)$/u.test(key) || ctrlKey || metaKey || altKey) return false;

  const items = Array.from(bubble.querySelectorAll<HTMLElement>(MENU_ITEM_SELECTOR));
  const index = items.indexOf(element);
  const beginsWithKey = (item: HTMLElement) =>
    (item.ariaLabel ?? item.textContent).trim().toLowerCase().startsWith(key.toLowerCase());
  if (key === 'Home') items[0]?.focus();
  else if (key === 'End') items.at(-1)?.focus();
  else [...items.slice(index + 1), ...items.slice(0, index)].find(beginsWithKey)?.focus();
  return true;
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

/** A text field shows its focus also to those who have clicked it, and a dialog has it from the moment it opens. */
export function isReachedByKeyboard(control: Element | null) {
  return Boolean(control?.matches(':focus-visible') && !control.matches(`${TEXT_FIELD_SELECTOR}, [role="dialog"]`));
}

/**
 * Moves the focus into a menu that was opened by keyboard, and back when it closes. Who uses a mouse keeps the focus,
 * most of all in the composer, but not in the page of somebody else: no key that is pressed there reaches the menu.
 */
export function focusMenuFromKeyboard(bubble?: HTMLElement) {
  const opener = document.activeElement as HTMLElement | null;
  const isExpected = isReachedByKeyboard(opener) || opener?.matches('iframe');
  if (isExpected && !bubble?.contains(opener)) focusFirstMenuItem(bubble);

  return () => {
    if (bubble?.contains(document.activeElement) && opener?.isConnected) opener.focus();
  };
}
