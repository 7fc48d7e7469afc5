import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const reload = vi.fn();

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules();
  const entries = new Map<string, string>();
  const storage = {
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
  await vi.advanceTimersByTimeAsync(600_000);
  expect(reload).not.toHaveBeenCalled();

  endCall();
  await vi.advanceTimersByTimeAsync(2000);
  expect(reload).toHaveBeenCalledOnce();
  expect(reloadForVersion()).toBe(false);
});
