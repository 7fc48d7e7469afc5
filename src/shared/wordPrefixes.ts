// Figures belong to words. An emoji is a word of its own: many names have one right before the first letter.
const WORDS = /[\p{L}\p{M}\p{N}]+|\p{So}/gu;

/** True when every word of the query starts some word of the text. A list query must be in lower case. */
export function matchesWordPrefixes(text: string, query: string | readonly string[]) {
  if (!text || !query.length) return false;

  const queryWords = typeof query === 'string' ? splitIntoWords(query) : query;
  const searchedText = text.toLowerCase();
  // Most texts of a long list fail here, before they are split.
  if (!queryWords.every((word) => searchedText.includes(word))) return false;

  const textWords = splitIntoWords(searchedText);
  return queryWords.every((queryWord) => textWords.some((word) => word.startsWith(queryWord)));
}

export function makeWordPrefixMatcher(query: string) {
  const queryWords = splitIntoWords(query);
  return (text: string) => matchesWordPrefixes(text, queryWords);
}

/** There is always one. An empty word begins every other, so that a query of mere signs leaves nothing out. */
function splitIntoWords(text: string): readonly string[] {
  return text.toLowerCase().match(WORDS) ?? [''];
}
