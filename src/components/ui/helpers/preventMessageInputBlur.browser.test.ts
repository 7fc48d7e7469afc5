import { expect, test } from 'vitest';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';
import { preventMessageInputBlur, preventMessageInputBlurWithBubbling } from './preventMessageInputBlur';

test.each([
  [
    'the composer keeps its caret when the button itself is pressed',
    EDITABLE_INPUT_ID,
    'b',
    preventMessageInputBlur,
    false,
  ],
  ['a press on what the button holds counts only with bubbling', EDITABLE_INPUT_ID, 'i', preventMessageInputBlur, true],
  ['as it does here', EDITABLE_INPUT_ID, 'i', preventMessageInputBlurWithBubbling, false],
  ['any other field loses the focus as usual', 'other', 'b', preventMessageInputBlurWithBubbling, true],
])('%s', (_what, fieldId, target, handler, isAllowed) => {
  document.body.innerHTML = `<input id="${fieldId}"><b><i></i></b>`;
  document.getElementById(fieldId)!.focus();
  document.querySelector('b')!.addEventListener('mousedown', handler);
  const press = new MouseEvent('mousedown', { bubbles: true, cancelable: true });
  expect(document.querySelector(target)!.dispatchEvent(press)).toBe(isAllowed);
});
