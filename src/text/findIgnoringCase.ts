import { foldText } from '../shared/foldText';

/** Returns the position of the first match in the original text. Accents don't matter, either. */
export function findIgnoringCase(text: string, query: string): { start: number; end: number } | undefined {
  const foldedQuery = foldText(query);
  const foldedStart = foldedQuery ? foldText(text).indexOf(foldedQuery) : -1;
  if (foldedStart < 0) return undefined;

  // Folding changes the length of some letters, so the position has to be counted again in the original text.
  const start = skipFolded(text, 0, foldedStart);
  return { start, end: skipFolded(text, start, foldedQuery.length) };
}

/** Accents that follow as characters of their own belong to the letter before them. */
function skipFolded(text: string, start: number, foldedLength: number) {
  let end = start;
  let passed = 0;
  for (const letter of text.slice(start)) {
    const { length } = foldText(letter);
    if (passed >= foldedLength && length) break;
    passed += length;
    end += letter.length;
  }
  return end;
}
