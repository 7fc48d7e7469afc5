import { EMOJI_REGEX } from '../emoji/emojiRegex.generated';
import { fixNonStandardEmoji } from '../emoji/fixNonStandardEmoji';
import { memoizeByArgs } from '../memoize';

/** Right-to-left names often start with an invisible direction mark. */
const UNSEEN = /^[\p{DI}\p{M}]+/u;
const PUNCTUATION = /[.,!@#$%^&*()_+=\-`~[\]/\\{}:"|<>?]+/g;

/** Returns the letters for an avatar without a photo. */
export const getFirstLetters = memoizeByArgs(findFirstLetters);

function findFirstLetters(text: string, count = 2) {
  const words = text.replace(PUNCTUATION, '').split(/\s+/);
  return words
    .map((word) => word.replace(UNSEEN, ''))
    .filter(Boolean)
    .slice(0, count)
    .map(getFirstSign)
    .join('');
}

function getFirstSign(word: string) {
  const standardWord = fixNonStandardEmoji(word);
  const emoji = standardWord.match(EMOJI_REGEX)?.[0];
  if (emoji && standardWord.startsWith(emoji)) return emoji;

  const [letter = ''] = standardWord;
  return letter.toUpperCase();
}
