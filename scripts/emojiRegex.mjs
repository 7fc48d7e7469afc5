// Writes the regular expression that finds emoji in text, from the published list of emoji sequences.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './packages.mjs';

const FOLLOWED_BY_EMOJI_SELECTOR = String.raw`\ufe0f`;
/**
 * Takes the emoji selector if there is one. Otherwise the character still matches, unless the
 * selector for text follows.
 */
const SHOWN_AS_EMOJI = String.raw`(?:\ufe0f|(?!\ufe0e))`;
const KEYCAP = String.raw`[#*0-9]\ufe0f?\u20e3`;
const SKIN_TONES = ['1F3FB', '1F3FC', '1F3FD', '1F3FE', '1F3FF'];
const REGIONAL_INDICATORS = Array.from({ length: 26 }, (_, index) => (0x1f1e6 + index).toString(16));

// Signs and letters that are also common in plain text
const LETTER_BUTTONS = ['1F170', '1F171', '1F17E', '1F17F'];
const TEXT_SIGNS = ['00A9', '00AE', '2122', '265F'];
// An emoji of the private use area that older phones still send
const PRIVATE_EMOJI = 'E50A';

const data = JSON.parse(readFileSync(join(root, 'node_modules/emoji-datasource/emoji.json'), 'utf8'));

const joined = [];
const flags = [];
const withSkinTone = [];
const single = [PRIVATE_EMOJI, ...REGIONAL_INDICATORS];

for (const { unified, skin_variations: toned } of data) {
  const sequences = [unified, ...Object.values(toned ?? {}).map((variation) => variation.unified)];
  // This comes before the `continue`, so that toned variants with a joiner are kept even if their
  // base has none.
  joined.push(...sequences.filter((sequence) => sequence.includes('200D')));
  if (unified.includes('200D') || unified.endsWith('20E3')) continue;

  // `2764-FE0F` is kept as `2764`, since the branches add the selector themselves. `1F1E9-1F1EA`
  // has another second code and stays whole, among the flags.
  const [first, second] = unified.split('-');
  if (second && second !== 'FE0F') flags.push(unified);
  else if (toned) withSkinTone.push(first);
  else if (!LETTER_BUTTONS.includes(first) && !TEXT_SIGNS.includes(first)) single.push(first);
}

// The first alternative that matches wins, so longer sequences have to come first.
const branches = [
  matchAny(LETTER_BUTTONS) + FOLLOWED_BY_EMOJI_SELECTOR,
  matchAny(joined),
  KEYCAP,
  matchAny(TEXT_SIGNS) + FOLLOWED_BY_EMOJI_SELECTOR,
  `${matchAny(withSkinTone) + SHOWN_AS_EMOJI}(?:${matchAny(SKIN_TONES)})?`,
  matchAny(flags),
  matchAny(single) + SHOWN_AS_EMOJI,
  FOLLOWED_BY_EMOJI_SELECTOR,
];

writeFileSync(
  join(root, 'src/shared/emoji/emojiRegex.generated.ts'),
  `// Written by scripts/emojiRegex.mjs

/** Finds the emoji of Unicode 15.0, one at a time. It is shared: set \`lastIndex\` to 0 before \`test\` and \`exec\`. */
export const EMOJI_REGEX =
  /${branches.join('|')}/g;
`,
);

function matchAny(sequences) {
  // The expression has no `u` flag and so compares UTF-16 units. `1F600` becomes the two units
  // `d83d` and `de00`.
  return matchTexts(
    sequences.map((sequence) => String.fromCodePoint(...sequence.split('-').map((code) => Number.parseInt(code, 16)))),
  );
}

/** Writes common beginnings and endings only once, to keep the expression small and fast. */
function matchTexts(texts) {
  const textsByUnit = groupBy(texts.filter(Boolean), (text) => text.charCodeAt(0));
  const unitsByEnding = groupBy(textsByUnit.keys(), (unit) =>
    matchTexts(textsByUnit.get(unit).map((text) => text.slice(1))),
  );
  // No two alternatives start with the same unit, so their order doesn't matter here, unlike that
  // of the branches.
  const alternatives = Array.from(unitsByEnding, ([ending, units]) => matchUnits(units) + ending);
  if (!alternatives.length) return '';

  // An empty text means that one sequence ends where others go on. The `?` is greedy, so the
  // longer one is preferred.
  const isOptional = texts.includes('');
  if (alternatives.length === 1 && !isOptional) return alternatives[0];
  return `(?:${alternatives.join('|')})${isOptional ? '?' : ''}`;
}

function groupBy(items, keyOf) {
  const groups = new Map();
  for (const item of items) {
    const key = keyOf(item);
    groups.set(key, [...(groups.get(key) ?? []), item]);
  }
  return groups;
}

function matchUnits(units) {
  const ranges = [];
  // Ranges only form if neighbours follow each other: 5, 3, 4 and 9 become 3 to 5 and 9.
  for (const unit of units.toSorted((a, b) => a - b)) {
    const last = ranges.at(-1);
    if (last?.end === unit - 1) last.end = unit;
    else ranges.push({ start: unit, end: unit });
  }
  if (units.length === 1) return escapeUnit(units[0]);
  return `[${ranges.map(({ start, end }) => (start === end ? escapeUnit(start) : `${escapeUnit(start)}-${escapeUnit(end)}`)).join('')}]`;
}

function escapeUnit(unit) {
  return `\\u${unit.toString(16).padStart(4, '0')}`;
}
