/*
 * Checks in a real browser that the text before the caret is replaced while the text after it
 * stays. A table covers plain, formatted, multi-line and emoji input, and a separate test covers
 * typing after an undo.
 */
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { placeCaretAtEnd } from '../../../framework';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppFormattedText } from '../../../shared/types';
import { readInputText, readTextBeforeCaret } from './readInputText';
import { replaceBeforeCaret } from './replaceBeforeCaret';

/**
 * One visible character made of 8 UTF-16 units. Stepping back by units instead of graphemes would
 * also select the letter before it.
 */
const FAMILY = '👨‍👩‍👧';
const PICTURE = '<img alt="😀">';

/**
 * The text looks like markup, and the entity covers its 8 characters. The tags have to come out as
 * text, not as bold type.
 */
const mention: AppFormattedText = {
  text: '<b>x</b>\u00A0',
  entities: [{ type: ApiMessageEntityTypes.MentionName, offset: 0, length: 8, userId: '5' }],
};

afterEach(() => document.body.replaceChildren());

test.each<[html: string, typed: string, text: AppFormattedText, result: string]>([
  ['Hi @an', '@an', { text: '@ann\u00A0' }, 'Hi @ann '],
  ['<b>Hi @an</b>', '@an', { text: '@ann\u00A0' }, 'Hi @ann '],
  ['Hi @x', '@x', mention, 'Hi <b>x</b> '],
  ['two<br>lines :a b', ':a b', { text: 'c' }, 'two\nlines c'],
  [`a${FAMILY}${FAMILY}`, FAMILY + FAMILY, { text: 'bb' }, 'abb'],
  ['a👍🏽👍🏽', '👍🏽👍🏽', { text: 'bb' }, 'abb'],
  [`a${PICTURE}${PICTURE}`, '😀😀', { text: 'bb' }, 'abb'],
])('in %j, %j before the caret is replaced', (html, typed, text, result) => {
  // The text appended next lies after the caret, so the replacement happens in the middle of the
  // content.
  const input = showInput(html);
  input.append(' and more');

  expect(readTextBeforeCaret(input)?.endsWith(typed)).toBe(true);
  replaceBeforeCaret(input, typed, text);
  expect(readInputText(input)).toBe(`${result} and more`);
  expect(readTextBeforeCaret(input)).toBe(result);
});

test('after an undo, the next letter follows the restored text', async () => {
  const input = showInput('a :fire:');
  replaceBeforeCaret(input, ':fire:', { text: '🔥' });
  // The first undo takes back the exclamation mark, the second one the replacement. If the
  // restored text stayed selected, the x would overwrite it.
  await userEvent.keyboard('!{Control>}zz{/Control}x');
  expect(readInputText(input)).toBe('a :fire:x');
});

function showInput(html: string) {
  const input = document.createElement('div');
  input.contentEditable = 'true';
  input.innerHTML = html;
  document.body.append(input);
  placeCaretAtEnd(input, true);
  return input;
}
