/*
 * Builds sorted lists of keywords and names from the emoji data, and searches them by their
 * beginnings. The index is kept for the last arguments, so typing another letter doesn't sort
 * everything again.
 */
import { dedupe } from '../../../shared/collections';
import { memoizeLastCall } from '../../../shared/memoize';
import type { Emoji, EmojiData } from '../../../text/emoji/emojiData';

type Keywords = Record<string, string[]>;
type EmojiIndex = { byKeyword: [keyword: string, emojis: Emoji[]][]; byName: [name: string, emojis: Emoji[]][] };

const EMOJI_SUGGESTION_LIMIT = 36;
const EMOJI_KEYWORD_MIN_LENGTH = 2;

/** Builds the index of emoji by keyword and by name. Keywords of the user's language replace equal ones in English. */
export const indexEmojis = memoizeLastCall(
  ({ emojis }: EmojiData, baseKeywords?: Keywords, languageKeywords?: Keywords): EmojiIndex => {
    const all = Object.values(emojis);
    // Keywords may write an emoji with or without the variation selector, so it's removed on both
    // sides before they are compared.
    const byNative = new Map(all.map((emoji) => [withoutVariation(emoji.native), emoji]));
    const byName = new Map<string, Emoji[]>();
    for (const emoji of all) {
      // Several emoji can share a name, so they are collected in a list.
      for (const name of emoji.names) byName.set(name, [...(byName.get(name) ?? []), emoji]);
    }
    const byKeyword = Object.entries({ ...baseKeywords, ...languageKeywords }).map(
      ([keyword, natives]): [string, Emoji[]] => [
        keyword,
        natives.flatMap((native) => byNative.get(withoutVariation(native)) ?? []),
      ],
    );
    return { byKeyword: sortByKey(byKeyword), byName: sortByKey(Array.from(byName)) };
  },
);

/** Returns the emoji whose keywords begin with the filter, followed by those whose names do. */
export function searchEmojis({ byKeyword, byName }: EmojiIndex, filter: string): Emoji[] {
  // A single character is searched if it's a lowercase letter: "a" is, but "A" and "1" find
  // nothing.
  if (filter.length < EMOJI_KEYWORD_MIN_LENGTH && !/^\p{Ll}$/u.test(filter)) return [];

  const lowered = filter.toLowerCase();
  const found = [byKeyword, byName].flatMap((entries) =>
    entries.flatMap(([key, emojis]) => (key.startsWith(lowered) ? emojis : [])),
  );
  // Duplicates are removed before the cut, so that they don't use up places.
  return dedupe(found).slice(0, EMOJI_SUGGESTION_LIMIT);
}

export function getRecentEmojis({ emojis }: EmojiData, ids: readonly string[]) {
  return ids.flatMap((id) => (emojis[id] as Emoji | undefined) ?? []).slice(0, EMOJI_SUGGESTION_LIMIT);
}

function sortByKey(entries: [string, Emoji[]][]) {
  // A key sorts before the longer ones that begin with it. Keys are unique here, so equal ones
  // need no case.
  return entries.sort(([a], [b]) => (a < b ? -1 : 1));
}

function withoutVariation(emoji: string) {
  return emoji.replaceAll('\uFE0F', '');
}
