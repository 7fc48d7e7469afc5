import { isInputMethodKey } from './keyHandlers';

/** What would change a text, or send it. */
const TYPED_KEY = /^(.|Backspace|Enter|Arrow\w+)$/u;

let release: (() => void) | undefined;

/**
 * Keeps what is typed for the next input that takes the focus: it has yet to be loaded, and until then the keys would go
 * to whatever has the focus. Who takes the mouse or presses Escape or Tab no longer waits for it.
 */
export function holdTypingForNextInput() {
  release?.();
  let text = '';

  function handleKeyDown(event: KeyboardEvent) {
    const { key, ctrlKey, altKey, metaKey } = event;
    // Control and Alt together type a character on some keyboards.
    const isShortcut = metaKey || (ctrlKey && !altKey);
    if (key === 'Escape' || key === 'Tab') release?.();
    if (!release || isShortcut || !TYPED_KEY.test(key) || isInputMethodKey(event)) return;

    event.preventDefault();
    event.stopImmediatePropagation();
    if (key === 'Backspace') text = text.slice(0, -1);
    else if (key.length === 1) text += key;
  }

  function handleFocus({ target: input }: FocusEvent) {
    if (!(input instanceof HTMLInputElement)) return;
    release?.();
    if (!text) return;
    input.setRangeText(text, input.value.length, input.value.length, 'end');
    input.dispatchEvent(new InputEvent('input', { data: text, inputType: 'insertText', bubbles: true }));
  }

  const controller = new AbortController();
  const options = { capture: true, signal: controller.signal };
  release = () => {
    controller.abort();
    release = undefined;
  };
  window.addEventListener('keydown', handleKeyDown, options);
  window.addEventListener('focusin', handleFocus, options);
  window.addEventListener('pointerdown', release, options);
}
