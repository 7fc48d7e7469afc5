/*
 * Checks how overlapping, nested and invalid entities become a tree. Small builders make the
 * entities, `organizeEntities` arranges them, and `describe` writes the tree as a short string
 * such as "Bold(a Italic(b))" to compare with the expected one. Two other helpers walk the same
 * tree to collect its text and measure its depth, which suits lists too long to spell out.
 */
import { expect, test } from 'vitest';
import type { AppMessageEntity } from '../shared/types';
import { type OrganizedText, organizeEntities } from './organizeEntities';

const bold = (offset: number, length: number): AppMessageEntity => ({ type: 'MessageEntityBold', offset, length });
const italic = (offset: number, length: number): AppMessageEntity => ({ type: 'MessageEntityItalic', offset, length });
const link = (offset: number, length: number, url: string): AppMessageEntity => ({
  type: 'MessageEntityTextUrl',
  offset,
  length,
  url,
});
const address = (offset: number, length: number): AppMessageEntity => ({ type: 'MessageEntityUrl', offset, length });
/**
 * Without a language the field is undefined, and only such a block can count as inline.
 */
const pre = (offset: number, length: number, language?: string): AppMessageEntity => ({
  type: 'MessageEntityPre',
  offset,
  length,
  language,
});
const emoji = (offset: number, length: number): AppMessageEntity => ({
  type: 'MessageEntityCustomEmoji',
  offset,
  length,
  documentId: '1',
});

// Each row holds a title, the text, its entities and the expected tree. In "three overlapping
// entities" the ranges are 0–3, 1–4 and 2–6. The link can't be split, so bold and italic both end
// at 2 and go on inside the link as 2–3 and 2–4. There, italic crosses the end of bold at 3 and is
// split once more, which leaves "d" in italic alone.
test.each<[string, string, AppMessageEntity[], string]>([
  [
    'two entities inside another one',
    'abcde',
    [bold(0, 5), italic(1, 1), link(3, 1, 'x')],
    'Bold(a Italic(b) c TextUrl(d) e)',
  ],
  ['overlapping entities', 'abcde', [bold(0, 3), italic(2, 3)], 'Bold(ab Italic(c)) Italic(de)'],
  ['the shorter entity comes first', 'abcde', [italic(0, 2), bold(0, 5)], 'Italic(Bold(ab)) Bold(cde)'],
  [
    'three overlapping entities',
    'abcdef',
    [bold(0, 3), italic(1, 3), link(2, 4, 'x')],
    'Bold(a Italic(b)) TextUrl(Bold(Italic(c)) Italic(d) ef)',
  ],
  [
    'a link of which only the start is bold',
    'see a.org/b',
    [bold(0, 9), address(4, 7)],
    'Bold(see ) Url(Bold(a.org) /b)',
  ],
  ['a link that starts with a bold text', 'a.org/b', [bold(0, 5), address(0, 7)], 'Url(Bold(a.org) /b)'],
  ['entities in the wrong order', 'abcd', [bold(2, 1), italic(0, 1)], 'Italic(a) b Bold(c) d'],
  [
    'entities that are empty or outside of the text',
    'ab',
    [bold(1, 0), italic(1, 9), bold(5, 1), link(-3, 1, 'x')],
    'a Italic(b)',
  ],
  ['a repeated entity', 'ab', [bold(0, 2), italic(0, 2), bold(0, 2)], 'Bold(Italic(ab))'],
  ['two addresses for one text', 'ab', [link(0, 2, 'x'), link(0, 2, 'y')], 'TextUrl(TextUrl(ab))'],
  ['a custom emoji that overlaps with another one', '😀a', [bold(0, 1), emoji(0, 2)], 'Bold(\ud83d) \ude00a'],
  [
    'an entity around an emoji that comes after it in the list',
    '😀a',
    [emoji(0, 2), bold(0, 3)],
    'Bold(CustomEmoji(😀) a)',
  ],
  ['one line break after a code block', 'x\nmore\n\nend', [pre(0, 1)], 'Pre(x) more\n\nend'],
  [
    "a line break that isn't directly after the block",
    'x now\nmore',
    [pre(0, 1), bold(2, 3)],
    'Pre(x)   Bold(now) \nmore',
  ],
  [
    'a line break in an entity after the block',
    'x\nab',
    [pre(0, 1), bold(1, 3), italic(1, 2)],
    'Pre(x) Bold(Italic(a) b)',
  ],
])('%s', (_, text, entities, expected) => {
  // `describe` puts a space between neighbours, so a space in an expected string may be a
  // separator and not a character of the text.
  expect(describe(organizeEntities({ text, entities }))).toBe(expected);
});

// Only the first block stays inline and keeps the line break after it. A language, a line break
// within the block, or no other text on its line each make it a normal block, which takes one
// break away.
test.each([
  ['between words', 'see code\nnow', pre(4, 4), 'see  Pre!(code) \nnow'],
  ['with a language', 'see code\nnow', pre(4, 4, 'js'), 'see  Pre(code) now'],
  ['of several lines', 'see a\nb\nnow', pre(4, 3), 'see  Pre(a\nb) now'],
  ['on a line of its own', 'see\ncode\nnow', pre(4, 4), 'see\n Pre(code) now'],
])('a code block %s, with `canKeepBlocksInline`', (_, text, entity, expected) => {
  expect(describe(organizeEntities({ text, entities: [entity] }, true))).toBe(expected);
});

test('thousands of entities keep each character once, with limited depth', () => {
  const text = 'abcdefgh'.repeat(512);
  // The text has 4096 characters. The lists hold links that all cover it but differ in their
  // address, bold ranges that each start one character later, and scattered ranges. The scattered
  // ones repeat from i = 4096 on, as both remainders start again.
  const lists = [
    Array.from({ length: 5000 }, (_, i) => link(0, text.length, String(i))),
    Array.from({ length: 5000 }, (_, i) => bold(i, 2500)),
    Array.from({ length: 5000 }, (_, i) => bold((i * 7919) % text.length, (i * 104_729) % text.length)),
  ];
  for (const entities of lists) {
    const organized = organizeEntities({ text, entities });
    // This can be compared with the whole text because there are no code blocks, which would drop
    // line breaks.
    expect(readText(organized)).toBe(text);
    // The exact number shows that the limit is reached as well as kept.
    expect(measureDepth(organized)).toBe(32);
  }
});

function describe(parts: OrganizedText[]): string {
  return parts
    .map((part) => {
      if (typeof part === 'string') return part;
      // The exclamation mark stands for a block that is kept inline.
      return `${part.entity.type.slice('MessageEntity'.length)}${part.isInline ? '!' : ''}(${describe(part.content)})`;
    })
    .join(' ');
}

/**
 * Reads the innermost strings instead of the `text` of each entity, so that a lost or doubled
 * character in `content` shows up.
 */
function readText(parts: OrganizedText[]): string {
  return parts.map((part) => (typeof part === 'string' ? part : readText(part.content))).join('');
}

function measureDepth(parts: OrganizedText[]): number {
  // The 0 covers an empty list, for which `Math.max` would return -Infinity. Strings add no level,
  // so "Bold(Italic(ab))" has a depth of 2.
  return Math.max(0, ...parts.map((part) => (typeof part === 'string' ? 0 : 1 + measureDepth(part.content))));
}
