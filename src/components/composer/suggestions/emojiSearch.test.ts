/*
 * Checks the order, uniqueness and limit of found emoji with the loaded emoji data and a few
 * keywords.
 */
import { expect, test } from 'vitest';
import { loadEmojiData } from '../../../text/emoji/emojiData';
import { getRecentEmojis, indexEmojis, searchEmojis } from './emojiSearch';

const data = await loadEmojiData();
/**
 * Both tables contain "dog". The second one wins, so the search has to begin with 🐶 rather than 🐕.
 */
const index = indexEmojis(data, { cat: ['🐈', '🐱'], cab: ['🚕'], dog: ['🐕'] }, { dog: ['🐶'], katze: ['🐈'] });

test.each([
  ['cab', ['🚕']],
  ['CA', ['🚕', '🐈', '🐱']],
  ['dog', ['🐶']],
  ['katz', ['🐈']],
  // These are found by their names. Shorter names come first.
  ['fire', ['🔥']],
  ['1', []],
  ['A', []],
  ['nothing like it', []],
])('%j finds %j first', (filter, emojis) => {
  const found = searchEmojis(index, filter).map(({ native }) => native);
  // If nothing is expected, one element is still compared, because an empty slice would match
  // whatever was found.
  expect(found.slice(0, emojis.length || 1)).toEqual(emojis);
  expect(new Set(found).size).toBe(found.length);
  expect(found.length).toBeLessThanOrEqual(36);
});

test('recent emoji keep their order, without unknown ones', () => {
  expect(getRecentEmojis(data, ['fire', 'gone', 'dog']).map(({ native }) => native)).toEqual(['🔥', '🐶']);
});
