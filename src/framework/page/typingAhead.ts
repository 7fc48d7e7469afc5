import { isInputMethodKey } from './keyHandlers';

/** Keys that would change or send the text of a focused field. */
const TYPED_KEY = /^(.|Backspace|Enter|Arrow\w+)$/u;
const CHARACTER = /^.$/u;

let release: (() => void) | undefined;

/**
 * Keeps what the user types until an input takes the focus, and puts it there. It is for an input that has yet to load:
 * without this, the letters would go to the field that has the focus now. A press of the mouse, Escape or Tab ends it.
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
    if (!(input instanceof HTMLInputElement || input instanceof HTMLTextAreaElement)) return;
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
