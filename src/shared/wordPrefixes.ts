const WORD_SEPARATOR = /[^\p{L}\p{M}]+/u;

/** True when every word of the query starts some word of the text. A list query must be in lower case. */
export function matchesWordPrefixes(text: string, query: string | readonly string[]) {
  if (!text || !query.length) return false;

  const queryWords = typeof query === 'string' ? splitIntoWords(query) : query;
  const searchedText = text.toLowerCase();
  // Most texts of a long list fail here, before they are split.
  if (!queryWords.every((word) => searchedText.includes(word))) return false;

  const textWords = searchedText.split(WORD_SEPARATOR);
  return queryWords.every((queryWord) => textWords.some((word) => word.startsWith(queryWord)));
}

export function makeWordPrefixMatcher(query: string) {
  const queryWords = splitIntoWords(query);
  return (text: string) => matchesWordPrefixes(text, queryWords);
}

function splitIntoWords(text: string) {
  return text.toLowerCase().split(WORD_SEPARATOR);
}
