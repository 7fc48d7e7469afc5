/*
 * Tests the emoji expression against every sequence in the list of emoji-datasource, and
 * countEmojiOnly against chosen texts. A sequence that the expression splits fails in the first
 * test already, while the table covers line breaks, limits and selectors.
 */
import emojiList from 'emoji-datasource/emoji.json';
import { expect, test } from 'vitest';
import { countEmojiOnly } from './countEmojiOnly';
import { EMOJI_REGEX } from './emojiRegex.generated';

type Emoji = { unified: string; skin_variations?: Record<string, Emoji> };

test('every published sequence is one emoji', () => {
  const sequences = (emojiList as Emoji[]).flatMap((emoji) => [emoji, ...Object.values(emoji.skin_variations ?? {})]);
  const split = sequences.filter(({ unified }) => {
    const text = String.fromCodePoint(...unified.split('-').map((code) => Number.parseInt(code, 16)));
    // A match shorter than the text would make one emoji count as several.
    return text.match(EMOJI_REGEX)?.[0] !== text;
  });
  expect(split).toEqual([]);
});

// The line breaks don't count towards the length limit. The family has 11 code units, so 73 of
// them make 803, just above 800, although no line holds more than one emoji.
test.each([
  ['three on a line', '😀👍🏽👨‍👩‍👧', 3],
  ['one above another', '😀\n😀', 2],
  ['an empty line between two', '😀\n\n😀', 3],
  ['as many as a line may hold', '😀'.repeat(100), 100],
  ['one more than that', '😀'.repeat(101), false],
  ['more code units than counted', '👨‍👩‍👧‍👦\n'.repeat(73), false],
  ['with a space', '😀 ', false],
  ['nothing', '\n', false],
  ['a keycap without its selector, a lone flag letter', '1\u20e3🇩', 2],
  ['a plain sign', '©', false],
  ['the sign as an emoji', '©\ufe0f', 1],
  ['an emoji asked to be text', '☎\ufe0e', false],
  ['a sequence of a later Unicode version', '🙂\u200d↔\ufe0f', false],
  ['selectors that could be split in many ways', `${'❤\ufe0f'.repeat(90)}!`, false],
])('%s', (_, text, count) => {
  expect(countEmojiOnly(text)).toBe(count);
});
