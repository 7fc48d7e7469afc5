/*
 * Checks how rows are animated after a change of order, and how far the visible rows have shifted.
 * Each letter of a string is the id of a row, and the expected animations are in the new order of
 * the rows.
 */
import { expect, test } from 'vitest';
import { diffRowOrder, findRowShift, pickRowAnimations, RowAnimation } from './rowOrder';

const { Move, Opacity, None } = RowAnimation;
const toWindow = (ids: string) => ({ ids: Array.from(ids), firstIndex: 0 });

test.each([
  ['a row that moves to the top fades in, and the others slide down', 'abcd', 'dabc', [Opacity, Move, Move, Move]],
  ['a row that moves to the end fades in, and the others slide up', 'abc', 'bca', [Move, Move, Opacity]],
  ['if two rows change places, one slides and one fades in', 'ab', 'ba', [Opacity, Move]],
  ['a new row fades in, and those above stay in place', 'ab', 'axb', [None, Opacity, Move]],
  ['no row moves if the order is the same', 'ab', 'ab', [None, None]],
])('%s', (_what, previous, current, animations) => {
  const diffs = diffRowOrder(toWindow(previous), toWindow(current));
  expect(Array.from(pickRowAnimations(diffs).values())).toEqual(animations);
});

// The index of the first visible row is 2, so c to g are compared. In the second case their shifts
// are -2, 0, 0, 0 and 0, and the median is 0.
test.each([
  ['a chat from further down moves above them', 'abcdefgh', 'habcdefg', 1],
  ['the first of them moves to the top', 'abcdefgh', 'cabdefgh', 0],
  ['chats above them are removed', 'abcdefgh', 'cdefgh', -2],
])('visible rows are followed when %s', (_what, previous, current, shift) => {
  expect(findRowShift(Array.from(previous), Array.from(current), 2)).toBe(shift);
});
