/*
 * Checks that breaks become line ends, `div` tags vanish and other tags stay.
 */
import { expect, test } from 'vitest';
import { htmlToPlainForMatch } from './htmlToPlainForMatch';

test.each([
  ['a<br>', 'a'],
  ['a&nbsp;b\u00A0<BR/>c<br />d', 'a b \nc\nd'],
  ['<div>a <b>b</b></div><DIV>c</DIV>', 'a <b>b</b>c'],
])('%j', (html, text) => {
  expect(htmlToPlainForMatch(html)).toBe(text);
});
