import { afterEach, expect, test, vi } from 'vitest';

vi.mock('../../framework', () => ({ IS_DESKTOP_SHELL: false, IS_ON_WEB_APP_HOST: true }));
vi.mock('../../global', () => ({ getGlobal: () => ({}) }));

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('the site of public links hears of each change, and once a day that nothing has changed', async () => {
  vi.useFakeTimers();
  const storage = new Map<string, string>();
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => storage.get(key) ?? null,
    setItem: (key: string, value: string) => storage.set(key, value),
  });
  const request = vi.fn<typeof fetch>(async () => new Response());
  vi.stubGlobal('fetch', request);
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
  request.mockRejectedValueOnce(new Error('offline'));
  await expect(runWebSync(true)).rejects.toThrow('offline');
  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000);
  await runWebSync(false);
  expect(request).toHaveBeenCalledTimes(8);
});
