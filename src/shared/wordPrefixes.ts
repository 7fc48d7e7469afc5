// Figures belong to words. An emoji is a word of its own: many names have one right before the first letter.
const WORDS = /[\p{L}\p{M}\p{N}]+|\p{So}/gu;
const ENDS_WITHIN_WORD = /[\p{L}\p{M}\p{N}]$/u;
const IS_SIGN = /^\p{So}/u;

/** True when every word of the query starts some word of the text. A list query must be in lower case. */
export function matchesWordPrefixes(text: string, query: string | readonly string[]) {
  if (!text || !query.length) return false;
  return startsWords(text.toLowerCase(), typeof query === 'string' ? splitIntoWords(query) : query);
}

export function makeWordPrefixMatcher(query: string) {
  const matches = makeLowerCaseMatcher(query);
  return (text: string) => matches(text.toLowerCase());
}

/** For texts that are searched so often that their small letters are kept. */
export function makeLowerCaseMatcher(query: string) {
  const queryWords = splitIntoWords(query);
  return (lowerCaseText: string) => Boolean(lowerCaseText) && startsWords(lowerCaseText, queryWords);
}

function startsWords(text: string, queryWords: readonly string[]) {
  return queryWords.every((word) => startsWord(text, word));
}

/** Looks only at the places where the letters are found: to split each text of a long list takes ten times as long. */
function startsWord(text: string, queryWord: string) {
  for (let at = text.indexOf(queryWord); at >= 0; at = text.indexOf(queryWord, at + 1)) {
    if (!at || !ENDS_WITHIN_WORD.test(text.slice(Math.max(0, at - 2), at)) || IS_SIGN.test(queryWord)) return true;
  }
  return false;
}

/** There is always one. An empty word begins every other, so that a query of mere signs leaves nothing out. */
function splitIntoWords(text: string): readonly string[] {
  return text.toLowerCase().match(WORDS) ?? [''];
}
