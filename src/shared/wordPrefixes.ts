import { foldText } from './foldText';

// Digits are parts of words. Each emoji is a word of its own,
// since many names have one directly before the first letter.
const WORDS = /[\p{L}\p{M}\p{N}]+|\p{So}/gu;
const ENDS_WITHIN_WORD = /[\p{L}\p{M}\p{N}]$/u;
const IS_SIGN = /^\p{So}/u;

/**
 * Returns whether every word of the query is the start of a word
 * in the text. If the query is a list, its words have to be folded.
 */
export function matchesWordPrefixes(text: string, query: string | readonly string[]) {
  if (!text || !query.length) return false;
  return startsWords(foldText(text), typeof query === 'string' ? splitIntoWords(query) : query);
}

export function makeWordPrefixMatcher(query: string) {
  const matches = makeFoldedMatcher(query);
  return (text: string) => matches(foldText(text));
}

/** For texts that are searched so often that the caller keeps them folded. */
export function makeFoldedMatcher(query: string) {
  const queryWords = splitIntoWords(query);
  return (foldedText: string) => Boolean(foldedText) && startsWords(foldedText, queryWords);
}

function startsWords(text: string, queryWords: readonly string[]) {
  return queryWords.every((word) => startsWord(text, word));
}

/**
 * Searches for the letters first, and then checks whether a word starts there.
 * Splitting each text of a long list into words takes ten times as long.
 */
function startsWord(text: string, queryWord: string) {
  for (let at = text.indexOf(queryWord); at >= 0; at = text.indexOf(queryWord, at + 1)) {
    if (!at || !ENDS_WITHIN_WORD.test(text.slice(Math.max(0, at - 2), at)) || IS_SIGN.test(queryWord)) return true;
  }
  return false;
}

/** Returns at least one word. A query without letters gives an empty word, which matches every text. */
function splitIntoWords(text: string): readonly string[] {
  return foldText(text).match(WORDS) ?? [''];
}
