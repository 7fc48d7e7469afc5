import { expect, test } from 'vitest';
import { diffRowOrder, findRowShift, pickRowAnimations, RowAnimation } from './rowOrder';

const { Move, Opacity, None } = RowAnimation;
const toWindow = (ids: string) => ({ ids: Array.from(ids), firstIndex: 0 });

test.each([
  ['one that jumps to the top appears there, the others slide down', 'abcd', 'dabc', [Opacity, Move, Move, Move]],
  ['one that falls to the end appears there, the others slide up', 'abc', 'bca', [Move, Move, Opacity]],
  ['of two that change places one slides', 'ab', 'ba', [Opacity, Move]],
  ['a new one appears, and what lies above it stands still', 'ab', 'axb', [None, Opacity, Move]],
  ['nothing moves without a new order', 'ab', 'ab', [None, None]],
])('%s', (_what, previous, current, animations) => {
  const diffs = diffRowOrder(toWindow(previous), toWindow(current));
  expect(Array.from(pickRowAnimations(diffs).values())).toEqual(animations);
});

test.each([
  ['a chat from further down jumps over them', 'abcdefgh', 'habcdefg', 1],
  ['the first of them is what jumps', 'abcdefgh', 'cabdefgh', 0],
  ['chats above them go', 'abcdefgh', 'cdefgh', -2],
])('rows in view are followed when %s', (_what, previous, current, shift) => {
  expect(findRowShift(Array.from(previous), Array.from(current), 2)).toBe(shift);
});
