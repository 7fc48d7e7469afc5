/*
 * Waits in real time until a 5 ms timer has called back at least three times.
 */
import { expect, test, vi } from 'vitest';
import { startSteadyTimer } from './startSteadyTimer';

test('calls back again and again', async () => {
  const callback = vi.fn();
  const stop = startSteadyTimer(callback, 5);
  await expect.poll(() => callback.mock.calls.length).toBeGreaterThan(2);
  stop();
});
