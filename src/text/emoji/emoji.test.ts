/*
 * Compares the unpacked emoji table, picture names, flags and emoji sizes with fixed values.
 */
import { expect, test } from 'vitest';
import { loadEmojiData } from './emojiData';
import { emojiToImageName } from './emojiImages';
import { buildFlagEmoji } from './flagEmoji';
import { getEmojiOnlySize } from './getEmojiOnlySize';

test('the emoji data leaves out signs that only exist as parts of other emoji', async () => {
  const { categories, emojis } = await loadEmojiData();
  // The eight counts add up to 1867, the number of keys below, so no id is in two categories: the
  // later emoji would replace the earlier one.
  expect(categories.map((category) => category.emojis.length)).toEqual([529, 152, 133, 85, 218, 261, 220, 269]);
  expect(Object.keys(emojis)).toHaveLength(1867);
  expect(emojis.relaxed).toEqual({ id: 'relaxed', names: ['relaxed'], native: '\u263a\ufe0f', image: '263a-fe0f' });
});

test.each([
  ['\u263a\ufe0f', '263a'],
  ['#\ufe0f\u20e3', '0023-20e3'],
  ['\u{1f468}\u200d\u2764\ufe0f\u200d\u{1f468}', '1f468-200d-2764-fe0f-200d-1f468'],
  ['\ufe0f', ''],
  ['\ud83d', 'd83d'],
  ['a\ud83d', '0061'],
])('%j has the picture %j', (emoji, name) => {
  // Half a surrogate pair keeps its code only when it stands alone.
  expect(emojiToImageName(emoji)).toBe(name);
});

test.each([
  ['de', '🇩🇪'],
  ['FT', '🏴‍☠️'],
  ['D1', 'D1'],
])('the flag of %s', (code, flag) => {
  expect(buildFlagEmoji(code)).toBe(flag);
});

test('the fewer emoji a message without text has, the larger they are', () => {
  // The pixels assume a `REM` of 16: two emoji would get 6 × 16 = 96, but the cap of 5.625 makes
  // it 90.
  expect([0, 1, 2, 3, 7, 8].map(getEmojiOnlySize)).toEqual([undefined, 112, 90, 84, 36, 36]);
});
