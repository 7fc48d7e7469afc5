/** No character that people write is made of more. */
const LONGEST_CHARACTER = 40;
/** No sign below it belongs to the one before. */
const FIRST_MARK = 0x300;

let characters: Intl.Segmenter | undefined;

/** Without a maximum, or with 0, the text stays whole. */
export function truncateText(text: string, maxLength?: number) {
  return maxLength && text.length > maxLength ? `${text.slice(0, findCut(text, maxLength))}...` : text;
}

/** An emoji or a letter with its marks would turn into something else if it were cut in two. */
function findCut(text: string, maxLength: number) {
  if (text.charCodeAt(maxLength) < FIRST_MARK) return maxLength;

  characters ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  const start = characters.segment(text.slice(0, maxLength + 2)).containing(maxLength)!.index;
  return maxLength - start < Math.min(LONGEST_CHARACTER, maxLength) ? start : maxLength;
}
