/*
 * Checks how late answers are merged with newer changes, and how requests are tracked by key while
 * they run. The merging cases share one table; the trackers are tested by calling them in a fixed
 * order.
 */
import { expect, test } from 'vitest';
import { keepChanges, makeLatestRequests, makeRunningRequests } from './requests';

// `next` is the answer, `now` the present state and `asked` the state when the request left. In
// the lists of ids, 4 has come and 1 has gone since, and the answer adds 5, which gives [4, 2, 5].
test.each<[what: string, next: object | undefined, now: object | undefined, asked: object | undefined, kept: unknown]>([
  ['brings what has not changed', { a: 2, b: 2 }, { a: 1, b: 1 }, { a: 1, b: 1 }, { a: 2, b: 2 }],
  [
    'undoes no change, however deep',
    { a: { b: 1, c: 2 } },
    { a: { b: 5, c: 1 } },
    { a: { b: 1, c: 1 } },
    { a: { b: 5, c: 2 } },
  ],
  ['brings nothing back that was removed', { a: { id: 1 }, b: 2 }, { b: 1 }, { a: { id: 1 }, b: 1 }, { b: 2 }],
  ['lets ids come and go', { a: [1, 2, 5] }, { a: [4, 2, 3] }, { a: [1, 2, 3] }, { a: [4, 2, 5] }],
  ['leaves other lists whole', { a: [{ b: 1 }] }, { a: [{ b: 2 }] }, { a: [] }, { a: [{ b: 2 }] }],
  ['mixes no two records', { a: { id: 1, b: 1 } }, { a: { id: 2 } }, { a: { id: 1 } }, { a: { id: 2 } }],
  [
    'completes a record that has come since',
    { a: { id: 1, b: 1 } },
    { a: { id: 1, isMin: true } },
    {},
    { a: { id: 1, b: 1 } },
  ],
])('an answer %s', (_what, next, now, asked, kept) => {
  expect(keepChanges(next, now, asked)).toEqual(kept);
});

test('only the latest request with the same key counts, until all have ended', () => {
  const requests = makeLatestRequests<string>();
  const [isFirst, isOther, isSecond] = ['a', 'b', 'a'].map(requests.begin);
  // The second 'a' replaces the first, while 'b' has a key of its own.
  expect([isFirst(), isOther(), isSecond()]).toEqual([false, true, true]);
  requests.end('a');
  // Ending 'a' removes its entry, so even its latest request no longer counts.
  expect([isSecond(), requests.has('a'), requests.has('b')]).toEqual([false, false, true]);
});

test('what could not be loaded can be requested again', async () => {
  const requests = makeRunningRequests<string>();
  const load = requests.run(['a', 'b'], () => Promise.reject(new Error('No answer')));
  // `run` marks its keys before it waits for the first time, so they are visible without an
  // `await`.
  expect([requests.has('a'), requests.has('b')]).toEqual([true, true]);
  await expect(load).rejects.toThrow('No answer');
  expect([requests.has('a'), requests.has('b')]).toEqual([false, false]);
});
