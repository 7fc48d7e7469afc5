/** Asks for the menu of an element without a pointer. A key says nothing of a place, so it opens in the middle. */
export function openMenuAt(element: HTMLElement) {
  const { left, top, width, height } = element.getBoundingClientRect();
  element.dispatchEvent(
    new MouseEvent('contextmenu', {
      clientX: left + width / 2,
      clientY: top + height / 2,
      bubbles: true,
      cancelable: true,
    }),
  );
}

/** Keys and screen readers make clicks, too, which have no place. */
export function isPointerPress({ detail }: UIEvent) {
  return detail > 0;
}
