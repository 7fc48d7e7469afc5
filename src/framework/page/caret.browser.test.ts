/*
 * Checks the caret functions against the browser's real selection in an editable field. Each test
 * starts with a new field whose text is split over three text nodes, so positions counted in
 * characters have to cross element borders. The tests make a selection, through these functions or
 * directly, and then compare the selection, the field's HTML or a returned value.
 */
import { beforeEach, expect, test } from 'vitest';
import {
  getCaretPosition,
  getHtmlBeforeSelection,
  insertHtmlInSelection,
  isRangeInsideElement,
  placeCaretAtEnd,
  removeAllSelections,
  setCaretPosition,
} from './caret';

let field: HTMLElement;

beforeEach(() => {
  document.body.innerHTML = '<p>outside</p><div id="field" contenteditable="true">ab<b>cd</b>ef</div>';
  field = document.getElementById('field')!;
});

// A node that is just long enough takes the caret, so position 2 stays at the end of "ab" instead
// of moving into the bold element. Position 6 uses up two characters in each of the first two
// nodes and leaves offset 2 for "ef".
test.each([
  [0, 'ab', 0, ''],
  [2, 'ab', 2, 'ab'],
  [3, 'cd', 1, 'ab<b>c</b>'],
  [6, 'ef', 2, 'ab<b>cd</b>ef'],
])('the caret at %i', (position, text, offset, htmlBefore) => {
  expect(setCaretPosition(field, position)).toBe(0);
  const { focusNode, focusOffset } = document.getSelection()!;
  expect([focusNode!.textContent, focusOffset]).toEqual([text, offset]);
  expect(getCaretPosition(field)).toBe(position);
  expect(getHtmlBeforeSelection(field)).toBe(htmlBefore);
});

test('a selection outside of the field, or only partly inside', () => {
  removeAllSelections();
  expect([getCaretPosition(field), getHtmlBeforeSelection(field)]).toEqual([0, field.innerHTML]);
  // The field has 6 characters, so 3 of the 9 are missing and no range is made.
  expect(setCaretPosition(field, 9)).toBe(3);
  expect(document.getSelection()!.rangeCount).toBe(0);

  // The range begins in the paragraph, so its common ancestor is the body, which the field doesn't
  // contain.
  document.getSelection()!.setBaseAndExtent(document.querySelector('p')!, 0, field, 1);
  expect(getHtmlBeforeSelection(field)).toBe('');
});

test('HTML takes the place of the selection, with the caret behind it', () => {
  document.getSelection()!.selectAllChildren(field.querySelector('b')!);
  insertHtmlInSelection('x<i>y</i>');
  insertHtmlInSelection('z');
  expect(field.innerHTML).toBe('ab<b>x<i>y</i>z</b>ef');
});

test.each(['a', 'a<img alt="b">', '<b>a</b>', ''])('writing goes on at the end of %j', (html) => {
  field.innerHTML = html;
  placeCaretAtEnd(field);
  document.execCommand('insertText', false, '!');
  expect(field.lastChild!.textContent).toMatch(/!$/);

  // The field already has the focus here, so without `force` the second call must leave the caret
  // at 0.
  setCaretPosition(field, 0);
  placeCaretAtEnd(field);
  expect(getCaretPosition(field)).toBe(0);
});

test('only the nearest elements around a range are looked at', () => {
  field.innerHTML = '<i><i><i>a<i>b</i></i></i></i>';
  const range = document.createRange();
  const isInside = [1, 2, 3, 4].map((depth) => {
    // At depth 3 the range is in the text "a", and the field is the fifth node checked, just
    // within the limit. At depth 4 it would be the sixth.
    range.selectNodeContents(field.querySelector('i '.repeat(depth))!.firstChild!);
    return isRangeInsideElement(range, 'field');
  });
  expect(isInside).toEqual([true, true, true, false]);
});
