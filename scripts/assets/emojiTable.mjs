// Writes the table of the emoji picker: its categories, and each emoji with its short names.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../packages.mjs';

/**
 * A row without a third entry takes its title as the category to look for, so 'Flags' has to match
 * the data letter for letter. An emoji whose category is in no row is left out.
 */
const CATEGORIES = [
  ['people', 'Smileys & People', ['Smileys & Emotion', 'People & Body']],
  ['nature', 'Animals & Nature'],
  ['foods', 'Food & Drink'],
  ['activity', 'Activities'],
  ['places', 'Travel & Places'],
  ['objects', 'Objects'],
  ['symbols', 'Symbols'],
  ['flags', 'Flags'],
];

const data = JSON.parse(readFileSync(join(root, 'node_modules/emoji-datasource/emoji.json'), 'utf8'));
// The filters below keep this order, so 'people' mixes its two categories by sort_order.
data.sort((a, b) => a.sort_order - b.sort_order);

/**
 * Headers and lists alternate in one flat array: table[0] is ['people', ['Smileys & People']],
 * table[1] holds the emoji of that category.
 */
const table = CATEGORIES.flatMap(([id, title, sources = [title]]) => [
  [id, [title]],
  data
    .filter(({ category }) => sources.includes(category))
    .map(({ unified, short_names: shortNames }) => [unified, shortNames]),
]);

writeFileSync(
  join(root, 'src/shared/emoji/emojiTable.generated.ts'),
  `// Written by scripts/assets/emojiTable.mjs

export type EmojiCategoryHeader = [id: string, titles: string[]];
export type EmojiEntry = [unified: string, shortNames: string[]];

/**
 * Contains each category, followed by the list of its emoji. It is JSON text, since engines read that faster than code.
 */
export const EMOJI_TABLE: (EmojiCategoryHeader | EmojiEntry[])[] = JSON.parse(
  '${JSON.stringify(table)}',
);
`,
);
