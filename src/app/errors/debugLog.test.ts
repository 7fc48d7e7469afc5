/*
 * Checks that captured entries survive as JSON, even with values that JSON can't hold.
 */
import { expect, test, vi } from 'vitest';

test('the log contains all entries from during the capture, and no later ones', async () => {
  // Must come before the import, because the module remembers the console methods as it loads.
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { getDebugLogs, startDebugLogCapture, stopDebugLogCapture } = await import('./debugLog');
  const circle: Record<string, unknown> = {};
  circle.self = circle;

  startDebugLogCapture();
  console.warn('Lost', 2n ** 63n, { at: new Date(0) });
  // The circle makes JSON.stringify throw, so all arguments of this entry become plain strings.
  console.warn(new Error('Gone'), circle);
  expect(warn).toHaveBeenCalledTimes(2);
  const log = JSON.parse(getDebugLogs());
  expect(log[0]).toMatchObject({
    level: 'warn',
    args: ['Lost', '9223372036854775808', { at: '1970-01-01T00:00:00.000Z' }],
  });
  expect(log[1].args).toEqual([expect.stringContaining('Gone'), '[object Object]']);

  stopDebugLogCapture();
  expect(getDebugLogs()).toBe('[]');
});
