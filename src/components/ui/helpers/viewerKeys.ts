const ABOVE_SELECTOR = '.Modal.open, .Menu > .bubble.open';
const FIELD_SELECTOR = 'input, textarea, [contenteditable], [role="slider"]';
const BUTTON_SELECTOR = 'a, button, [role="button"]';

/** Not so while a dialog or a menu lies above the viewer, or while somebody writes or moves a slider. */
export function isKeyForViewer({ target }: KeyboardEvent) {
  const isInField = target instanceof Element && Boolean(target.closest(FIELD_SELECTOR));
  return !isInField && !document.querySelector(ABOVE_SELECTOR);
}

/** For keys that press what has the focus. */
export function isPressForViewer(event: KeyboardEvent) {
  return !(event.target as Element).closest(BUTTON_SELECTOR) && isKeyForViewer(event);
}
