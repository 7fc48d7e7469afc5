/** Opens the context menu of an element for a key press. Keys have no position, so the menu opens at the centre. */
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

/** Whether a pointer has caused the click. Clicks from keys and screen readers have no position. */
export function isPointerPress({ detail }: UIEvent) {
  return detail > 0;
}
