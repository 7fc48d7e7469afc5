import { EMOJI_REGEX } from '../emoji/emojiRegex.generated';
import { fixNonStandardEmoji } from '../emoji/fixNonStandardEmoji';
import { memoizeByArgs } from '../memoize';

const PUNCTUATION = /[.,!@#$%^&*()_+=\-`~[\]/\\{}:"|<>?]+/g;

/** What stands on an avatar without a photo. */
export const getFirstLetters = memoizeByArgs(findFirstLetters);

function findFirstLetters(text: string, count = 2) {
  return text.replace(PUNCTUATION, '').trim().split(/\s+/).slice(0, count).map(getFirstSign).join('');
}

function getFirstSign(word: string) {
  const standardWord = fixNonStandardEmoji(word);
  const emoji = standardWord.match(EMOJI_REGEX)?.[0];
  if (emoji && standardWord.startsWith(emoji)) return emoji;

  const [letter = ''] = standardWord;
  return letter.toUpperCase();
}
