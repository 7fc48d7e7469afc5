/*
 * Checks that a moved folder lands in the right place. Offsets of 9 and -9 overshoot the four ids
 * to test both ends.
 */
import { expect, test } from 'vitest';
import { moveFolder } from './moveFolder';

test.each([
  ['goes up by one', 3, -1, false, [0, 3, 2, 4]],
  ['goes to the end at most', 2, 9, false, [0, 3, 4, 2]],
  ['stays below the list of all chats', 4, -9, false, [0, 4, 2, 3]],
  ['can go above it with premium', 4, -9, true, [4, 0, 2, 3]],
] as const)('a folder %s', (_where, id, offset, isPremium, ids) => {
  expect(moveFolder([0, 2, 3, 4], id, offset, isPremium)).toEqual(ids);
});
