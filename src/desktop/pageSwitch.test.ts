/*
 * Checks that the account's storage follows the windows when they switch between the hosted and
 * the local copy of the client, also after a failed load or an early quit. The tests drive
 * simulated windows: `ask` makes a request as a page would, a switch then changes each
 * `destination`, and `arrive` completes the load. In between, a window still shows its old copy,
 * and many checks are placed in that gap.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { openSimulatedDesktop, PAGES } from '../../test/simulation/simulatedDesktop';
import type { PageStorage } from './page/pageStorage';

const ACCOUNT: PageStorage = {
  entries: [['user_auth', '"; alert(1) //']],
  sealed: [['https://cache.example/a', 'AAEC']],
};

// Vitest runs the returned function after each test, so the stubbed `fetch` doesn't outlive it.
beforeEach(() => {
  vi.stubGlobal('fetch', async () => new Response(''));
  return () => vi.unstubAllGlobals();
});

async function openTwoWindows() {
  const desktop = await openSimulatedDesktop({ settings: { autoUpdate: true } });
  const { host, platform, windows } = desktop;
  await host.createWindow(`${PAGES.hosted}#2`);
  // The two windows get different hashes, so that a test can see whether each one keeps its own
  // during a switch.
  windows[0].destination += '#1';
  platform.storages.set('https:', ACCOUNT);
  for (const window of windows) await window.arrive();
  return desktop;
}

test.each([[[0, 1]], [[1, 0]]])('a switch brings the account along when the windows arrive as %j', async (order) => {
  const { platform, windows } = await openTwoWindows();
  // `writeStorage` has to replace what the target copy already holds. If this entry survived, the
  // comparisons with `ACCOUNT` would fail.
  platform.storages.set('file:', { entries: [['of an earlier account', '1']], sealed: [] });
  await windows[0].ask('setIsAutoUpdateEnabled', false);
  expect(windows.map(({ destination }) => destination)).toEqual([`${PAGES.local}#1`, `${PAGES.local}#2`]);

  const [first, second] = order.map((index) => windows[index]);
  await first.arrive();
  expect(first.storage).toEqual(ACCOUNT);
  // The second window still needs the storage of the old copy.
  expect(second.storage).toEqual(ACCOUNT);
  await second.arrive();
  expect(second.storage).toEqual(ACCOUNT);
  // `restoreLocalStorage` doesn't wait for the deletion of the old storage, so this has to poll.
  await vi.waitFor(() => expect([...platform.storages.keys()]).toEqual(['file:']));
});

test('switching back before all windows have moved keeps the account', async () => {
  const { host, platform, windows } = await openTwoWindows();
  await windows[0].ask('setIsAutoUpdateEnabled', false);
  await windows[0].arrive();
  // If the last window still shows the hosted copy, `pack` finds the storage already at its
  // target. It then drops any luggage and marks the local copy as abandoned instead.
  await windows[0].ask('setIsAutoUpdateEnabled', true);
  for (const window of windows) await window.arrive();
  expect(windows[0].storage).toEqual(ACCOUNT);
  host.quit();
  await host.ended;
  expect(platform.storages.get('https:')).toEqual(ACCOUNT);
});

test('the next start does not open a copy that never loaded', async () => {
  const { host, windows } = await openTwoWindows();
  await windows[0].ask('setIsAutoUpdateEnabled', false);
  // No window has arrived, so the luggage is still packed. `finish` therefore puts back the former
  // setting, true, over the false that `show` has stored.
  host.quit();
  await host.ended;
  expect(host.settings.get('autoUpdate')).toBe(true);
});

test('a site that was never reached leaves the window to the copy on disk, and a known one is tried again', async () => {
  const { host, windows } = await openSimulatedDesktop();
  windows[0].failToLoad();
  expect(windows[0].destination).toBe(PAGES.local);
  await windows[0].arrive();

  await windows[0].writeStorage(ACCOUNT);
  await windows[0].ask('setIsAutoUpdateEnabled', true);
  expect(windows[0].destination).toBe(PAGES.hosted);
  // The luggage is on its way here, so its target turns back to the local copy, although the site
  // is not known yet.
  windows[0].failToLoad();
  await windows[0].arrive();
  expect(windows[0].getUrl()).toBe(PAGES.local);
  expect(windows[0].storage).toEqual(ACCOUNT);

  await windows[0].ask('setIsAutoUpdateEnabled', true);
  await windows[0].arrive();
  // The site has been open by now and no luggage is waiting, so `leaveUnreachableSite` returns
  // false and changes nothing.
  windows[0].failToLoad();
  expect(windows[0].destination).toBe(PAGES.hosted);
  expect(host.settings.get('autoUpdate')).toBe(true);
});

// The last column is the copy that opens first, not the final one. With `{}` or a broken file,
// `autoUpdate` is undefined though it isn't the first run, so `runFirstRunMigration` moves the
// window from local to hosted.
test.each([
  ['a fresh installation', undefined, PAGES.hosted],
  ['an installation from before the setting', {}, PAGES.local],
  ['one whose settings are broken', '{"autoUpdate": fa', PAGES.local],
  ['one that wants no updates', { autoUpdate: false }, PAGES.local],
])('%s opens the right copy, and then switches to the one of its setting', async (_name, settings, url) => {
  const { host, windows, platform } = await openSimulatedDesktop({ settings });
  expect(windows[0].destination).toBe(url);
  platform.storages.set(new URL(url).protocol, ACCOUNT);
  await windows[0].arrive();
  // `show` stores the setting and loads the windows in one synchronous run, so once the setting is
  // there, the new destination is too.
  await vi.waitFor(() => expect(host.settings.get('autoUpdate')).toBeDefined());
  await windows[0].arrive();
  expect(windows[0].getUrl()).toBe(host.settings.get('autoUpdate') ? PAGES.hosted : PAGES.local);
  expect(windows[0].storage).toEqual(ACCOUNT);
  await vi.waitFor(() => expect(platform.storages.size).toBe(1));
});
