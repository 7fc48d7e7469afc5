import { EMOJI_REGEX } from './emojiRegex.generated';

const MAX_LENGTH = 800;
const MAX_PER_LINE = 100;

const EMOJI_HERE = new RegExp(EMOJI_REGEX.source, 'y');

/** Checks one emoji after another. A single expression for the whole text could take exponential time. */
function consistsOfEmoji(text: string) {
  EMOJI_HERE.lastIndex = 0;
  while (EMOJI_HERE.lastIndex < text.length) {
    if (!EMOJI_HERE.test(text)) return false;
  }
  return text.length > 0;
}

/**
 * Returns the number that decides the size of the emoji in a message without other
 * text: the number of its lines or the length of the longest line, whichever is larger.
 */
export function countEmojiOnly(text: string): number | false {
  const lines = text.split('\n');
  const joined = lines.join('');
  if (joined.length > MAX_LENGTH || !consistsOfEmoji(joined)) return false;

  const longestLine = Math.max(...lines.map((line) => line.match(EMOJI_REGEX)?.length ?? 0));
  return longestLine <= MAX_PER_LINE && Math.max(lines.length, longestLine);
}
