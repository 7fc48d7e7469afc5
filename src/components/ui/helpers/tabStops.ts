const FOCUSABLE_SELECTOR = ':is(button, [href], input, select, textarea, iframe, [tabindex]):not([tabindex^="-"])';

/** What the Tab key stops at within the element, in its order. */
export function findTabStops(element: HTMLElement) {
  const stops = Array.from(element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)).filter(canTakeFocus);
  return stops.filter((stop) => !isRadio(stop) || stop === findRadioStop(stop, stops));
}

/** Radio buttons are one stop: the one that has the focus already, or is chosen. From there the arrow keys lead on. */
function findRadioStop({ name }: HTMLInputElement, stops: HTMLElement[]) {
  const group = stops.filter(isRadio).filter((radio) => radio.name === name);
  return group.find((radio) => radio === document.activeElement) ?? group.find(({ checked }) => checked) ?? group[0];
}

const isRadio = (element: HTMLElement): element is HTMLInputElement => element.matches('input[type="radio"][name]');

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
