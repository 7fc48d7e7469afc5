const FOCUSABLE_SELECTOR = ':is(button, [href], input, select, textarea, iframe, [tabindex]):not([tabindex^="-"])';

/** What the Tab key stops at within the element, in its order. */
export function findTabStops(element: HTMLElement) {
  return Array.from(element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)).filter(canTakeFocus);
}

function canTakeFocus(element: HTMLElement) {
  return !element.matches(':disabled, [inert] *') && element.getClientRects().length > 0;
}
