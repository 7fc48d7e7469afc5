/*
 * Exercises the shared helpers for lists, objects, class names, colours, equality, callbacks and
 * word search. Plain values go in and results are mostly compared by content; identity is checked
 * only for cloned data. Tables run one assertion body over many rows. No test changes data that
 * another one reads, so their order doesn't matter.
 */
import { expect, test } from 'vitest';
import { makeCallbackSet } from './callbackSet';
import { makeBemClassBuilder } from './classNames';
import { dedupeByField, deepClone, removeOrderedSubset, sortByField } from './collections';
import { getPropertyHexColor, hexToRgb } from './colors';
import { objectsShallowEqual, valuesDeepEqual } from './equality';
import { matchesWordPrefixes } from './wordPrefixes';

test('sorts by two fields, each in its own order', () => {
  const list = [
    { id: 1, age: 5, rank: 1 },
    { id: 2, age: 5, rank: 2 },
    { id: 3, rank: 9 },
  ];
  // Sorting happens in place, so each call gets a fresh copy of the list.
  const sortedIds = (...args: [('asc' | 'desc') | ['asc' | 'desc', 'asc' | 'desc']]) =>
    sortByField([...list], ['age', 'rank'], ...args).map(({ id }) => id);

  // Item 3 has no age and counts as 0, so it comes last here and first in ascending order.
  expect(sortedIds('desc')).toEqual([2, 1, 3]);
  expect(sortedIds(['asc', 'desc'])).toEqual([3, 2, 1]);
});

test('removes a subset only in its own order', () => {
  expect(removeOrderedSubset([1, 2, 3, 2], [2, 2])).toEqual([1, 3]);
  // The 1 is passed while 2 is still awaited, so it stays.
  expect(removeOrderedSubset([1, 2], [2, 1])).toEqual([1]);
});

test('keeps the last item of each value at the place of the first', () => {
  const list = [
    { id: 'a', n: 1 },
    { id: 'b', n: 2 },
    { id: 'a', n: 3 },
  ];
  // A Map keeps a key where it was first inserted but takes the newest value: "a" stays first,
  // with n = 3.
  expect(dedupeByField(list, 'id').map(({ n }) => n)).toEqual([3, 2]);
});

test('clones plain data and shares the rest', () => {
  const blob = new Blob(['x']);
  const source = { list: [{ a: 1 }], blob };
  const copy = deepClone(source);
  expect(copy).toEqual(source);
  expect(copy.list[0]).not.toBe(source.list[0]);
  // A blob's prototype isn't Object.prototype, so the same instance is returned.
  expect(copy.blob).toBe(blob);
});

test.each<[string, unknown, unknown, boolean]>([
  ['nested data', { a: [1, { b: 2 }] }, { a: [1, { b: 2 }] }, true],
  ['another key that holds nothing', { a: undefined }, { b: 1 }, false],
  ['a list and an object', [], {}, false],
  ['nothing and an object', undefined, {}, false],
  ['two blobs', new Blob(['x']), new Blob(['y']), false],
])('compares by content: %s', (_, a, b, isEqual) => {
  expect(valuesDeepEqual(a, b)).toBe(isEqual);
  // The swapped call catches a comparison that looks only at the keys of its first argument.
  expect(valuesDeepEqual(b, a)).toBe(isEqual);
});

test('a shallow comparison notices a key that only one object has', () => {
  // Reading an absent key also gives undefined, so comparing values alone would call these equal.
  expect(objectsShallowEqual({ a: undefined }, { b: undefined })).toBe(false);
  expect(objectsShallowEqual({ a: 1, b: undefined }, { a: 1, b: undefined })).toBe(true);
});

test('callbacks can be added and removed during a run', () => {
  const calls: string[] = [];
  const set = makeCallbackSet();
  set.addCallback(() => {
    calls.push('first');
    // The constant is assigned further down, which works only because this callback first runs in
    // runCallbacks.
    removeSecond();
    set.addCallback(() => calls.push('late'));
  });
  const removeSecond = set.addCallback(() => calls.push('second'));
  set.runCallbacks();
  // A callback removed before its turn is skipped, and one added meanwhile doesn't join the
  // current run.
  expect(calls).toEqual(['first']);
});

test('builds block, element and modifier classes', () => {
  const build = makeBemClassBuilder('Menu');
  expect(build('&', 'open', false, ['extra', undefined])).toBe('Menu Menu--open extra');
  expect(build('item', 'active')).toBe('Menu__item Menu__item--active');
});

test.each([
  ['wor', true],
  ['orld', false],
  ['he wo', true],
  ['he xo', false],
  ['ПРИ', true],
  ['201', true],
  ['2025', false],
  ['🎉', true],
  ['🎈', false],
  ['+', true],
  ['', false],
])('finds words that start with "%s"', (query, isFound) => {
  // "+" is found although the text has no plus sign, while an empty query finds nothing.
  expect(matchesWordPrefixes('🎉Hello, World! Привет 2019', query)).toBe(isFound);
});

test.each([
  ['luk', 'Łukasz'],
  ['oscar', 'Óscar'],
  ['احمد', 'أحمد'],
  ['sato', 'ＳＡＴＯ'],
  ['wegry', 'Węgry'],
  ['zoë', 'Zoe\u0308'],
  ['Zoe\u0308', 'Zoë'],
  ['한', '한국'],
])('"%s" finds %s', (query, name) => {
  expect(matchesWordPrefixes(name, query)).toBe(true);
});

test('the vowel signs of Hindi are no accents', () => {
  // Both words start with the same consonant, so stripping every combining mark would produce a
  // false match.
  expect(matchesWordPrefixes('किताब', 'का')).toBe(false);
});

test.each([
  [' #3390EC', '#3390EC'],
  ['rgb(51,144,236)', '#3390ec'],
  ['rgba(0, 0, 0, 0.251)', '#00000040'],
  ['', undefined],
])('reads the colour %s', (value, hex) => {
  expect(getPropertyHexColor({ getPropertyValue: () => value }, 'color')).toBe(hex);
  // Nine characters mean an alpha channel: 0.251 * 255 rounds to 64, which is hexadecimal 40.
  if (hex?.length === 9) expect(hexToRgb(hex)).toEqual({ r: 0, g: 0, b: 0, a: 64 });
});
