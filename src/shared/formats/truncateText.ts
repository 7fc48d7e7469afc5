/** The longest character that `truncateText` keeps whole, in UTF-16 code units. Real ones are shorter. */
const LONGEST_CHARACTER = 40;
/** Code units below this never continue the character before them. */
const FIRST_MARK = 0x300;

let characters: Intl.Segmenter | undefined;

/** Returns the whole text if there is no maximum, or if it is 0. */
export function truncateText(text: string, maxLength?: number) {
  return maxLength && text.length > maxLength ? `${text.slice(0, findCut(text, maxLength))}...` : text;
}

/**
 * Returns the place to cut. Emoji and letters with accents are
 * not split, since their parts would look like other characters.
 */
function findCut(text: string, maxLength: number) {
  if (text.charCodeAt(maxLength) < FIRST_MARK) return maxLength;

  characters ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  const start = characters.segment(text.slice(0, maxLength + 2)).containing(maxLength)!.index;
  return maxLength - start < Math.min(LONGEST_CHARACTER, maxLength) ? start : maxLength;
}
