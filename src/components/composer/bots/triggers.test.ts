/*
 * Pins down which texts count as an inline query or a command, including the near misses that must
 * give undefined.
 */
import { expect, test } from 'vitest';
import { parseCommand, parseInlineQuery } from './triggers';

// The space after the name decides, and line breaks belong to the query. Names end at 32
// characters, so 33 fail.
test.each([
  ['@gif', undefined],
  ['@gif ', { username: 'gif', query: '' }],
  ['@Gif  two cats\nand a dog', { username: 'Gif', query: 'two cats\nand a dog' }],
  ['@gif \n', { username: 'gif', query: '\n' }],
  [' @gif cat', undefined],
  [`@${'a'.repeat(33)} cat`, undefined],
])('in the text %j, the inline query is %j', (text, query) => {
  expect(parseInlineQuery(text)).toEqual(query);
});

test.each([
  ['/', ''],
  ['/Sta', 'sta'],
  ['/start@desk_bot', 'start@desk_bot'],
  ['/start now', undefined],
  ['a/b', undefined],
])('in the text %j, the command is %j', (text, command) => {
  expect(parseCommand(text)).toBe(command);
});
