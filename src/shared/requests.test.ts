import { expect, test } from 'vitest';
import { keepChanges, makeLatestRequests, makeRunningRequests } from './requests';

test.each<[what: string, answer: object, now: object | undefined, known: (object | undefined)[], expected: object]>([
  ['takes the answer if nothing has changed', { a: 2 }, { a: 1, b: 1 }, [{ a: 1, b: 1 }], { a: 2 }],
  [
    'keeps what has changed or was removed',
    { a: 1, b: 1, c: 2 },
    { a: 5, c: 1 },
    [{ a: 1, b: 1, c: 1 }],
    { a: 5, c: 2 },
  ],
  ['keeps a change that the answer lacks', { a: 2 }, { a: 1, b: [5] }, [{ a: 1 }], { a: 2, b: [5] }],
  ['replaces what an older answer has brought', { a: 3 }, { a: 2 }, [{ a: 1 }, { a: 2 }], { a: 3 }],
  ['takes a record that is new here', { a: 1 }, undefined, [undefined], { a: 1 }],
])('an answer %s', (_what, answer, now, known, expected) => {
  expect(keepChanges(answer, now, ...known)).toEqual(expected);
});

test('only the latest request with the same key counts, until all have ended', () => {
  const requests = makeLatestRequests<string>();
  const [isFirst, isOther, isSecond] = ['a', 'b', 'a'].map(requests.begin);
  expect([isFirst(), isOther(), isSecond()]).toEqual([false, true, true]);
  requests.end('a');
  expect([isSecond(), requests.has('a'), requests.has('b')]).toEqual([false, false, true]);
});

test('what could not be loaded can be requested again', async () => {
  const requests = makeRunningRequests<string>();
  const load = requests.run(['a', 'b'], () => Promise.reject(new Error('No answer')));
  expect([requests.has('a'), requests.has('b')]).toEqual([true, true]);
  await expect(load).rejects.toThrow('No answer');
  expect([requests.has('a'), requests.has('b')]).toEqual([false, false]);
});
