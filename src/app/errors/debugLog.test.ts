import { expect, test, vi } from 'vitest';

test('whatever was logged while the log was kept can be passed on, and nothing after', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { getDebugLogs, startDebugLogCapture, stopDebugLogCapture } = await import('./debugLog');
  const circle: Record<string, unknown> = {};
  circle.self = circle;

  startDebugLogCapture();
  console.warn('Lost', 2n ** 63n, { at: new Date(0) });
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
