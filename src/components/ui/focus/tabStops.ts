const FOCUSABLE_SELECTOR = ':is(button, [href], input, select, textarea, iframe, [tabindex]):not([tabindex^="-"])';

/** Returns the controls inside the element at which the Tab key stops, in their order. */
export function findTabStops(element: HTMLElement) {
  const stops = Array.from(element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)).filter(canTakeFocus);
  return stops.filter((stop) => !isRadio(stop) || stop === findRadioStop(stop, stops));
}

/**
 * The Tab key stops once in a group of radio buttons: at the focused or chosen one. The arrow keys move on from there.
 */
function findRadioStop({ name }: HTMLInputElement, stops: HTMLElement[]) {
  const group = stops.filter(isRadio).filter((radio) => radio.name === name);
  return group.find((radio) => radio === document.activeElement) ?? group.find(({ checked }) => checked) ?? group[0];
}

const isRadio = (element: HTMLElement): element is HTMLInputElement => element.matches('input[type="radio"][name]');

/** Long lists in which the Tab key stops only once. */
const singleStops = new WeakSet<Element>();

export const noteSingleStop = (list: HTMLElement) => singleStops.add(list);

/** Finds the long list that contains the element. */
export function findSingleStop(element: Element | null): Element | undefined {
  if (!element) return undefined;
  return singleStops.has(element) ? element : findSingleStop(element.parentElement);
}

export function canTakeFocus(element: HTMLElement) {
  return (
    !element.matches(':disabled, [inert] *') &&
    element.getClientRects().length > 0 &&
    getComputedStyle(element).visibility === 'visible'
  );
}
