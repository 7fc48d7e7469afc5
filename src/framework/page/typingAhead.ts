import { isInputMethodKey } from './keyHandlers';

/** What would change a text, or send it. */
const TYPED_KEY = /^(.|Backspace|Enter|Arrow\w+)$/u;
const CHARACTER = /^.$/u;

let release: (() => void) | undefined;

/**
 * Keeps what is typed for the next input that takes the focus: it has yet to be loaded, and until then the keys would go
 * to whatever has the focus. Who takes the mouse or presses Escape or Tab no longer waits for it.
 */
export function holdTypingForNextInput() {
  release?.();
  const characters: string[] = [];

  function handleKeyDown(event: KeyboardEvent) {
    const { key, ctrlKey, altKey, metaKey } = event;
    // Control and Alt together type a character on some keyboards.
    const isShortcut = metaKey || (ctrlKey && !altKey);
    if (key === 'Escape' || key === 'Tab') release?.();
    if (!release || isShortcut || !TYPED_KEY.test(key) || isInputMethodKey(event)) return;

    event.preventDefault();
    event.stopImmediatePropagation();
    if (key === 'Backspace') characters.pop();
    else if (CHARACTER.test(key)) characters.push(key);
  }

  function handleFocus({ target: input }: FocusEvent) {
    if (!(input instanceof HTMLInputElement)) return;
    release?.();
    if (!characters.length) return;
    const text = characters.join('');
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
