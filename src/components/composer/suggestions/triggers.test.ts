/*
 * Checks which endings of a text start a search for emoji or names.
 */
import { expect, test } from 'vitest';
import { findEmojiQuery, findMentionQuery } from './triggers';

// "ten:30" has a digit before the colon, ": )" a space after it, and the exclamation mark in
// ":fire!" can't belong to a name.
test.each([
  ['look :', ':'],
  [':fire', ':fire'],
  [':red heart', ':red heart'],
  [':red heart:', ':red heart:'],
  ["two\n:o'clock", ":o'clock"],
  ['first :this then :that', ':that'],
  ['😄:fire', ':fire'],
  ['❤️:fire', ':fire'],
  ['ten:30', undefined],
  ['note: this', undefined],
  [': )', undefined],
  [':fire!', undefined],
])('in the text %j, the query for emoji is %j', (text, query) => {
  expect(findEmojiQuery(text)).toBe(query);
});

test.each([
  ['@', '@'],
  ['ask @Ann', '@Ann'],
  ['@ann_b-2', '@ann_b-2'],
  ['@Зоя', '@Зоя'],
  ['@दीपा', '@दीपा'],
  ['ann@example', undefined],
  ['@ann is', undefined],
])('in the text %j, the query for names is %j', (text, query) => {
  expect(findMentionQuery(text)).toBe(query);
});
