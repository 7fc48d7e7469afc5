const FOCUSABLE_SELECTOR = ':is(button, [href], input, select, textarea, iframe, [tabindex]):not([tabindex^="-"])';

/** What the Tab key stops at within the element, in its order. */
export function findTabStops(element: HTMLElement) {
  return Array.from(element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)).filter(canTakeFocus);
}

/** Long lists, of which the Tab key passes all but one stop. */
const singleStops = new WeakSet<Element>();

export const noteSingleStop = (list: HTMLElement) => singleStops.add(list);

/** The long list around the element. */
export function findSingleStop(element: Element | null): Element | undefined {
  if (!element) return undefined;
  return singleStops.has(element) ? element : findSingleStop(element.parentElement);
}

function canTakeFocus(element: HTMLElement) {
  return !element.matches(':disabled, [inert] *') && element.getClientRects().length > 0;
}
