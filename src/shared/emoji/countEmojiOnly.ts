import { EMOJI_REGEX } from './emojiRegex.generated';

const MAX_LENGTH = 800;
const MAX_PER_LINE = 100;

const EMOJI_HERE = new RegExp(EMOJI_REGEX.source, 'y');

/** Emoji by emoji, so that other texts are recognised by their first character and none takes exponential time. */
function consistsOfEmoji(text: string) {
  EMOJI_HERE.lastIndex = 0;
  while (EMOJI_HERE.lastIndex < text.length) {
    if (!EMOJI_HERE.test(text)) return false;
  }
  return text.length > 0;
}

/** The number by which a message of nothing but emoji is sized: that of its lines or of its longest line. */
export function countEmojiOnly(text: string): number | false {
  const lines = text.split('\n');
  const joined = lines.join('');
  if (joined.length > MAX_LENGTH || !consistsOfEmoji(joined)) return false;

  const longestLine = Math.max(...lines.map((line) => line.match(EMOJI_REGEX)?.length ?? 0));
  return longestLine <= MAX_PER_LINE && Math.max(lines.length, longestLine);
}
