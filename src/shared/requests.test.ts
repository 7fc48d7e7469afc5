import { expect, test } from 'vitest';
import { makeLatestRequests, makeRunningRequests } from './requests';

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
