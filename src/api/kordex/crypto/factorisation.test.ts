import { expect, test } from 'vitest';

import { PqFactorizer } from './factorisation';

test.each([
  [15n, 3n, 5n],
  [9n, 3n, 3n],
  [14n, 2n, 7n],
  [1073741827n * 2147483647n, 1073741827n, 2147483647n],
])('%i is split, whatever the starting points are', (pq, p, q) => {
  const tries = pq < 100n ? 1000 : 5;
  for (let i = 0; i < tries; i++) expect(PqFactorizer.factorize(pq)).toEqual({ p, q });
});

test.each([0n, 1n, 3n, 1000003n, 2147483647n, 18446744073709551557n, 2n ** 64n])('%i fails at once', (pq) => {
  expect(() => PqFactorizer.factorize(pq)).toThrow('The number has no two factors');
});
