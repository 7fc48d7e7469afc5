const ABOVE_SELECTOR = '.Modal.open, .Menu > .bubble.open';
const FIELD_SELECTOR = 'input, textarea, [contenteditable], [role="slider"]';
const BUTTON_SELECTOR = 'a, button, [role="button"]';

/** False while a dialog or a menu covers the viewer, and while the user is typing or moving a slider. */
export function isKeyForViewer({ target }: KeyboardEvent) {
  const isInField = target instanceof Element && Boolean(target.closest(FIELD_SELECTOR));
  return !isInField && !document.querySelector(ABOVE_SELECTOR);
}

/** Like `isKeyForViewer`, for keys that would also press a focused button. */
export function isPressForViewer(event: KeyboardEvent) {
  return !(event.target as Element).closest(BUTTON_SELECTOR) && isKeyForViewer(event);
}
