import { isInputMethodKey, TEXT_FIELD_SELECTOR } from '../../framework';

const WRITING_KEY = /^(.|Backspace|Delete)$/u;

let inputCount = 0;
let lastInput: Event | undefined;
let writtenField: Element | undefined;

if (typeof window !== 'undefined') {
  window.addEventListener('mousedown', handlePress, true);
  window.addEventListener('keydown', handleKey, true);
  // The user may drop a file from another window.
  window.addEventListener('blur', stopWriting);
}

/** How often the user has pressed or typed something in this window. */
export const getInputCount = () => inputCount;

/** The last time that the user has pressed or typed something in this window. */
export const getLastInput = () => lastInput;

/** Whether the last thing that the user did was to write into a text field, which still has the focus. */
export function isUserWriting() {
  return Boolean(writtenField) && writtenField === document.activeElement;
}

function stopWriting() {
  writtenField = undefined;
}

function handlePress(event: MouseEvent) {
  stopWriting();
  lastInput = event;
  // Some people double-click everything. The second press means the same as the first.
  if (event.detail <= 1) inputCount++;
}

function handleKey(event: KeyboardEvent) {
  const { key, ctrlKey, metaKey, altKey, target } = event;
  // Control and Alt together type a character on some keyboards.
  const isShortcut = metaKey || (ctrlKey && !altKey);
  const isWriting = isInputMethodKey(event) || (!isShortcut && WRITING_KEY.test(key));
  const isInField = target instanceof Element && target.matches(TEXT_FIELD_SELECTOR);
  writtenField = isWriting && isInField ? target : undefined;
  lastInput = event;
  if (!event.repeat) inputCount++;
}
