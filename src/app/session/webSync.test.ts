/*
 * Counts the calls of a stubbed `fetch` under a fake clock to check when `runWebSync` reports.
 * Each report goes to two hosts, so the expected totals grow in steps of two. The module is
 * imported inside each test, after the stubs are in place.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.mock('../../framework', () => ({ IS_DESKTOP_SHELL: false, IS_ON_WEB_APP_HOST: true }));
vi.mock('../../shared/constants', async (importActual) => ({ ...(await importActual<object>()), IS_DEBUG: false }));
vi.mock('../../global', () => ({ getGlobal: () => ({}) }));

const DAY_MS = 24 * 60 * 60 * 1000;
const storage = new Map<string, string>();
const request = vi.fn<typeof fetch>(async () => new Response());

beforeEach(() => {
  // The module keeps its last report and timer in variables, which would otherwise carry over to
  // the next test.
  vi.resetModules();
  vi.useFakeTimers();
  storage.clear();
  request.mockClear();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.get(key) ?? null,
    setItem: (key: string, value: string) => storage.set(key, value),
  });
  vi.stubGlobal('fetch', request);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('the site of public links is informed after each change, and once a day', async () => {
  const { runWebSync } = await import('./webSync');

  await runWebSync(true);
  await runWebSync(true);
  expect(request).toHaveBeenCalledTimes(2);
  expect(request).toHaveBeenCalledWith(expect.stringMatching(/^https:\/\/vx\.example\/_websync_\?authed=1&version=/), {
    mode: 'no-cors',
    credentials: 'include',
  });

  await runWebSync(false);
  expect(request).toHaveBeenCalledTimes(4);
  // Only one of the two requests fails, so the total still rises to 6, but no report is stored.
  request.mockRejectedValueOnce(new Error('offline'));
  await expect(runWebSync(true)).rejects.toThrow('offline');
  // This fires no timers. The stored report for `false` is now a day old, so the same value is
  // sent again: 6 + 2 = 8.
  vi.setSystemTime(Date.now() + DAY_MS);
  await runWebSync(false);
  expect(request).toHaveBeenCalledTimes(8);
});

test('the site is informed again after a failed request, and if the storage is full', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('localStorage', {
    getItem: () => null,
    setItem() {
      throw new DOMException('No room', 'QuotaExceededError');
    },
  });
  const { runWebSync } = await import('./webSync');
  await runWebSync(false);

  request.mockRejectedValueOnce(new Error('offline'));
  await vi.advanceTimersByTimeAsync(DAY_MS);
  expect(request).toHaveBeenCalledTimes(4);
  // The retry runs after one hour and succeeds. The next run is a day after that, so only two
  // requests are added.
  await vi.advanceTimersByTimeAsync(DAY_MS / 2);
  expect(request).toHaveBeenCalledTimes(6);
});
