/*
 * Resizes a real browser window to check the layout flags, the tracked viewport size and the
 * detection of an open keyboard, and then that cleaning up downloads respects the lock of a living
 * page. Media queries and resize events take effect some time after a resize, so most expectations
 * are retried until they hold.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { getLayoutFlags } from './layoutFlags';
import { removeLeftoverDownloads } from './leftoverDownloads';
import { viewportTracker } from './viewport';

// The second phone fits the limits of 950 by 450 pixels for phones on their side. The small window
// is narrower than 950 too, but its height of 500 rules it out.
test.each([
  ['a phone', 390, 844, { isMobile: true, isTablet: false, isDesktop: false }],
  ['a phone on its side', 844, 390, { isMobile: true, isTablet: false, isDesktop: false }],
  ['a small window', 900, 500, { isMobile: false, isTablet: true, isDesktop: false }],
  ['a large window', 1280, 800, { isMobile: false, isTablet: false, isDesktop: true }],
])('%s has its layout', async (_, width, height, flags) => {
  await page.viewport(width, height);
  await vi.waitFor(() => expect(getLayoutFlags()).toMatchObject(flags));
  await vi.waitFor(() => expect(viewportTracker.get()).toEqual({ width, height }));
  await vi.waitFor(() =>
    expect(Number.parseFloat(document.documentElement.style.getPropertyValue('--vh'))).toBeCloseTo(height / 100),
  );
});

test('a keyboard counts as open until its last step of closing, and the bar of a browser never does', async () => {
  await page.viewport(390, 900);
  await vi.waitFor(() => expect(viewportTracker.get().height).toBe(900));

  // 500 and 540 leave the keyboard open, although the window has begun to grow again. The drop
  // from 900 to 800 is only as large as a browser's bar.
  for (const height of [500, 540, 900, 800]) {
    await page.viewport(390, height);
    await vi.waitFor(() => expect(window.innerHeight).toBe(height));
    expect(viewportTracker.getIsKeyboardVisible()).toBe(height < 800);
  }
});

test('a page that starts leaves the downloads of a living one alone', async () => {
  const root = await navigator.storage.getDirectory();
  // Until this page holds the lock, it may still be cleaning up itself.
  await vi.waitFor(async () =>
    expect((await navigator.locks.query()).held).toContainEqual(expect.objectContaining({ mode: 'shared' })),
  );
  await root.getDirectoryHandle('downloads', { create: true });

  // The shared lock that is already held keeps this call from getting the lock alone, so it must
  // skip the deletion.
  await removeLeftoverDownloads();

  await expect(root.getDirectoryHandle('downloads')).resolves.toBeDefined();
  await root.removeEntry('downloads');
});
