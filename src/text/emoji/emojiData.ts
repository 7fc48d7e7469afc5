import type { EmojiCategoryHeader, EmojiEntry } from '../../shared/emoji/emojiTable.generated';
import { memoizeLoad } from '../../shared/memoize';

export type Emoji = {
  /** The first of the emoji's names. */
  id: string;
  names: string[];
  native: string;
  /** The file name of the emoji's picture. */
  image: string;
};
type EmojiCategory = { id: string; name: string[]; emojis: string[] };
export type EmojiData = { categories: EmojiCategory[]; emojis: Record<string, Emoji> };

/** Signs that only exist as parts of other emoji, and are invisible on their own. */
const LEFT_OUT: ReadonlySet<string> = new Set(['female_sign', 'male_sign', 'medical_symbol']);

/** The data is a separate file, which loads at the first call and stays in memory. */
export const loadEmojiData = memoizeLoad(async () => {
  const { EMOJI_TABLE } = await import('../../shared/emoji/emojiTable.generated');
  return unpackEmojiData(EMOJI_TABLE);
});

export function unpackEmojiData(table: readonly (EmojiCategoryHeader | EmojiEntry[])[]): EmojiData {
  const data: EmojiData = { categories: [], emojis: {} };
  for (let i = 0; i < table.length; i += 2) {
    const [id, name] = table[i] as EmojiCategoryHeader;
    const emojis = (table[i + 1] as EmojiEntry[]).map(unpackEmoji).filter((emoji) => !LEFT_OUT.has(emoji.id));
    data.categories.push({ id, name, emojis: emojis.map((emoji) => emoji.id) });
    for (const emoji of emojis) data.emojis[emoji.id] = emoji;
  }
  return data;
}

function unpackEmoji([unified, names]: EmojiEntry): Emoji {
  const codePoints = unified.split('-').map((code) => Number.parseInt(code, 16));
  return { id: names[0], names, native: String.fromCodePoint(...codePoints), image: unified.toLowerCase() };
}
