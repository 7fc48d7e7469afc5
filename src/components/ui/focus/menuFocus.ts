import { mutateDuringMeasure, queueMutateTask, TEXT_FIELD_SELECTOR } from '../../../framework';
import { isReachedByKeyboard } from './keyboardUse';
import { findTabStops } from './tabStops';

/** Elements that the arrow keys reach. A group that handles keys itself counts as one element. */
export const MENU_ITEM_SELECTOR = '[tabindex="0"], a[href], button:not([tabindex="-1"]), input[type="range"]';

const MENU_ROLE_SELECTOR = '[role="menu"], [role="listbox"]';

/** Marks the item that gets the focus first, even if it isn't the first of the menu. */
const PREFERRED_SELECTOR = '[data-menu-focus]';

export function focusFirstMenuItem(bubble?: HTMLElement) {
  const preferred = bubble?.querySelector<HTMLElement>(PREFERRED_SELECTOR);
  (preferred ?? bubble?.querySelector<HTMLElement>(MENU_ITEM_SELECTOR))?.focus();
}

/**
 * Whether the element is in a real menu that is open. Pickers open like menus but have no
 * menu items, and a menu can have other controls above its items, such as reactions.
 */
export function isInMenu(element: Element) {
  const menu = element.closest('.bubble:not(.closing)')?.closest('.Menu');
  return Boolean(menu?.matches(MENU_ROLE_SELECTOR) || menu?.querySelector(MENU_ROLE_SELECTOR));
}

/**
 * A letter moves the focus to the next item that begins with it, and Home and
 * End to the first and last one. Returns whether the key was one of these.
 */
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

/**
 * Pickers, such as the one for emoji, have several groups of controls. Tab leads from one to the next, and leaves the
 * picker after the last one.
 */
export function hasNextGroup(bubble: HTMLElement, isBackwards: boolean) {
  const focused = document.activeElement as HTMLElement;
  if (!bubble.contains(focused) || isInMenu(focused)) return false;
  const stops = findTabStops(bubble);
  return Boolean(stops[stops.indexOf(focused) + (isBackwards ? -1 : 1)]);
}

/** Lets the Tab key leave the menu, which can have hundreds of items. */
export function letTabPass(bubble: HTMLElement) {
  const setInert = (isInert: boolean) => {
    bubble.inert = isInert;
  };
  mutateDuringMeasure(() => setInert(true), bubble);
  // By the next mutate phase, the browser has moved the focus out of the menu.
  queueMutateTask(() => setInert(false));
}

/**
 * Moves the focus into a menu that was opened by keyboard, and back when the menu
 * closes. When the mouse opened the menu, the focus stays, for example in the composer.
 * Only a page in a frame loses it, because the menu wouldn't receive any keys.
 */
export function focusMenuFromKeyboard(bubble?: HTMLElement) {
  const opener = document.activeElement as HTMLElement | null;
  const isExpected = isReachedByKeyboard(opener) || opener?.matches('iframe');
  if (isExpected && !bubble?.contains(opener)) focusFirstMenuItem(bubble);

  return () => {
    if (bubble?.contains(document.activeElement) && opener?.isConnected) opener.focus();
  };
}
