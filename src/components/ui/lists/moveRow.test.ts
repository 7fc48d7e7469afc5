/*
 * Checks that a row lands at its old index plus the offset, held between the first allowed place
 * and the last index.
 */
import { expect, test } from 'vitest';
import { moveRow } from './moveRow';

test.each([
  ['moves up by one place', 3, -1, 1, [0, 3, 2, 4]],
  ['moves to the end at most', 2, 9, 1, [0, 3, 4, 2]],
  ['stays below rows with a fixed place', 4, -9, 1, [0, 4, 2, 3]],
  ['can move above all others', 4, -9, 0, [4, 0, 2, 3]],
] as const)('a row %s', (_where, id, offset, firstPlace, ids) => {
  expect(moveRow([0, 2, 3, 4], id, offset, firstPlace)).toEqual(ids);
});
