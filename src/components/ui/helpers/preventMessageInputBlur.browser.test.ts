/*
 * Presses a button or its content while a field has the focus, and checks whether the handler
 * cancels the `mousedown`.
 */
import { expect, test } from 'vitest';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';
import { preventMessageInputBlur, preventMessageInputBlurWithBubbling } from './preventMessageInputBlur';

test.each([
  [
    'the composer keeps the focus when the button itself is pressed',
    EDITABLE_INPUT_ID,
    'b',
    preventMessageInputBlur,
    false,
  ],
  [
    'without bubbling, a press on the content of the button removes the focus',
    EDITABLE_INPUT_ID,
    'i',
    preventMessageInputBlur,
    true,
  ],
  [
    'with bubbling, a press on the content of the button keeps the focus',
    EDITABLE_INPUT_ID,
    'i',
    preventMessageInputBlurWithBubbling,
    false,
  ],
  ['other fields lose the focus as usual', 'other', 'b', preventMessageInputBlurWithBubbling, true],
])('%s', (_what, fieldId, target, handler, isAllowed) => {
  document.body.innerHTML = `<input id="${fieldId}"><b><i></i></b>`;
  document.getElementById(fieldId)!.focus();
  // The handler sits on the `b`, so a press on the `i` only bubbles up to it, and `target` differs
  // from `currentTarget`.
  document.querySelector('b')!.addEventListener('mousedown', handler);
  const press = new MouseEvent('mousedown', { bubbles: true, cancelable: true });
  // `dispatchEvent` returns false once a handler has called `preventDefault`, so false stands for
  // a field that keeps the focus.
  expect(document.querySelector(target)!.dispatchEvent(press)).toBe(isAllowed);
});
