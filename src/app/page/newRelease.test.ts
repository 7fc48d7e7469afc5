/*
 * Checks when the page reloads for another release, with imitated timers, storage and location.
 * The module keeps its guards, timer and throttling between calls, so each test imports it anew
 * after the reset.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const reload = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules();
  const entries = new Map<string, string>();
  const storage = {
    // A missing key gives undefined, which becomes NaN as a number. No comparison with NaN holds,
    // so the first reload isn't held back.
    getItem: (key: string) => entries.get(key),
    setItem: (key: string, text: string) => entries.set(key, text),
  };
  vi.stubGlobal('sessionStorage', storage);
  vi.stubGlobal('window', { location: { pathname: '/', reload: reload.mockClear() } });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('the page reloads for another version once nothing would be cut off, and not again right after', async () => {
  const { addReloadGuard, reloadForVersion } = await import('./newRelease');
  const endCall = addReloadGuard(() => true);
  expect(reloadForVersion()).toBe(false);
  // Ten minutes of repeated checks, one each second, must not get past the guard.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(reload).not.toHaveBeenCalled();

  endCall();
  await vi.advanceTimersByTimeAsync(2000);
  expect(reload).toHaveBeenCalledOnce();
  // The reload has just stored its time, and less than five minutes have passed.
  expect(reloadForVersion()).toBe(false);
});

test.each([
  ['the same release', '<script src="./assets/index-0a.js">', false],
  ['another release', '<script src="./assets/index-1b.js">', true],
  ['the sign-in page of a public network', '<h1>Welcome</h1>', false],
])('a page whose servers have new keys meets %s', async (_what, html, isReloaded) => {
  vi.stubGlobal('fetch', async () => new Response(html));
  // Only a selector with this script name finds an element, as if the page had started with it.
  vi.stubGlobal('document', { querySelector: (selector: string) => (selector.includes('index-0a.js') ? {} : null) });
  const { findNewRelease } = await import('./newRelease');
  findNewRelease();
  await vi.advanceTimersByTimeAsync(1000);
  expect(reload).toHaveBeenCalledTimes(Number(isReloaded));
});
