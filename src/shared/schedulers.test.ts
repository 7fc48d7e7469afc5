/*
 * Checks when the wrapped functions run and with which arguments. The table uses a fake clock,
 * while the last test waits for microtasks instead of time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { debounce, throttle, throttleToTickEnd } from './schedulers';

beforeEach(() => {
  // Starting at 0 makes `Date.now()` equal to the time that has passed in the test.
  vi.useFakeTimers({ now: 0 });
});
afterEach(() => {
  vi.useRealTimers();
});

type Wrapper = (label: string) => void;

// The numbers are the times of the calls. With calls at 0, 50 and 90, each restarts the pause of
// 100, so the run comes at 190.
test.each<[string, (fn: Wrapper) => Wrapper, number[], string[]]>([
  ['debounce runs a single call twice', (fn) => debounce(fn, 100), [0], ['call0 at 0', 'call0 at 100']],
  ['debounce without the first run', (fn) => debounce(fn, 100, false), [0, 50, 90], ['call2 at 190']],
  [
    'debounce without the last run',
    (fn) => debounce(fn, 100, true, false),
    [0, 50, 160],
    ['call0 at 0', 'call2 at 160'],
  ],
  ['throttle keeps the last call of a burst', (fn) => throttle(fn, 100), [0, 10, 20], ['call0 at 0', 'call2 at 100']],
  ['throttle starts a new cycle after a pause', (fn) => throttle(fn, 100), [0, 250], ['call0 at 0', 'call1 at 250']],
  ['throttle without the first run', (fn) => throttle(fn, 100, false), [0, 10], ['call1 at 100']],
])('%s', (_, wrap, callTimes, expected) => {
  const runs: string[] = [];
  const wrapped = wrap((label) => runs.push(`${label} at ${Date.now()}`));
  callTimes.forEach((time, index) => {
    setTimeout(() => wrapped(`call${index}`), time);
  });

  vi.advanceTimersByTime(1000);

  expect(runs).toEqual(expected);
  // `throttle` has to clear its interval after a period without calls, or it would be counted
  // here.
  expect(vi.getTimerCount()).toBe(0);
});

test('several calls in the same task cause one run with the latest arguments', async () => {
  const run = vi.fn();
  const wrapped = throttleToTickEnd(run);
  wrapped(1);
  wrapped(2);
  expect(run).not.toHaveBeenCalled();

  // The run was queued before this continuation, so it comes first.
  await Promise.resolve();
  wrapped(3);
  await Promise.resolve();
  expect(run.mock.calls).toEqual([[2], [3]]);
});
