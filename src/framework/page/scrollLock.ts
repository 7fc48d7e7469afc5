/**
 * Blocks scrolling of the page by cancelling wheel, touch and key events on the document, except
 * where the caller allows it. One lock exists at a time: a new one replaces the former, and
 * unlocking without a lock does nothing.
 */
const SCROLL_KEYS = new Set([
  'Down',
  'ArrowDown',
  'Up',
  'ArrowUp',
  'Left',
  'ArrowLeft',
  'Right',
  'ArrowRight',
  ' ',
  'PageUp',
  'PageDown',
  'End',
  'Home',
  'Tab',
]);
/**
 * Scroll keys stay blocked on these inputs. An input without a `type` passes every `:not` and
 * counts as a text field.
 */
const FIELDS_WITHOUT_TEXT = 'button|checkbox|color|file|hidden|image|radio|range|reset|submit'
  .split('|')
  .map((type) => `:not([type="${type}"])`)
  .join('');
const TEXT_FIELD_SELECTOR = `textarea, input${FIELDS_WITHOUT_TEXT}`;

let releaseLock: (() => void) | undefined;

/** Stops all scrolling by wheel, finger or keys, except inside the element and inside what matches the selector. */
export function lockPageScroll(exceptElement?: HTMLElement, exceptSelector?: string) {
  unlockPageScroll();

  const listeners = new AbortController();
  // Browsers may treat wheel and touch listeners on the document as passive, and would then ignore
  // `preventDefault`.
  const options = { signal: listeners.signal, passive: false };

  function isFree(target: Element) {
    return exceptElement?.contains(target) || Boolean(exceptSelector && target.closest(exceptSelector));
  }

  function preventScroll(event: Event) {
    if (!isFree(event.target as Element)) event.preventDefault();
  }

  function preventKeyScroll(event: KeyboardEvent) {
    const target = event.target as Element;
    if (SCROLL_KEYS.has(event.key) && !target.matches(TEXT_FIELD_SELECTOR) && !isFree(target)) event.preventDefault();
  }

  document.addEventListener('wheel', preventScroll, options);
  document.addEventListener('touchmove', preventScroll, options);
  document.addEventListener('keydown', preventKeyScroll, options);
  releaseLock = () => listeners.abort();
}

export function unlockPageScroll() {
  releaseLock?.();
  releaseLock = undefined;
}
