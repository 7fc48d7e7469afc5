/*
 * Runs the host on a simulated desktop and checks what windows, pages and the platform see: window
 * places, closing and quitting, the tray, links, page requests and updates. Tests play the user or
 * the system by emitting events and calling window methods, and move a fake clock where the host
 * waits. To test a restart, they pass the text of the written `config.json` to a second simulated
 * desktop. Tables of addresses and versions check the plain functions directly.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DISPLAY, openSimulatedDesktop, PAGES } from '../../test/simulation/simulatedDesktop';
import { DesktopHostEvent } from '../shared/desktopBridge';
import { canOpenOutside, isTrustedUrl } from './pages';
import { isNewerVersion } from './updates';

const LINK = 'vx://resolve?domain=harbour_news';

// Timers only run when a test advances the clock, so waits of minutes take no real time. The
// version served by default causes no update notice; a test that wants one replaces `fetch`.
beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', async () => new Response('10.4.2\n'));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const placeOf = (x: number, y: number, width: number, height: number) => ({ x, y, width, height });
const stored = { ...placeOf(100, 50, 900, 600), displayBounds: DISPLAY, isMaximized: false, isFullScreen: false };

// A stored place is used whole or not at all. With x at 1100 and a width of 900, the right edge
// would be at 2000, and the window gets the same default place as when nothing is stored, rather
// than being moved or shrunk.
test.each([
  ['nothing is known', undefined, placeOf(0, 0, 1088, 700)],
  ['it was there', stored, placeOf(100, 50, 900, 600)],
  ['a part of it would be out of sight', { ...stored, x: 1100 }, placeOf(0, 0, 1088, 700)],
  ['its size makes no sense', { ...stored, width: 0 }, placeOf(0, 0, 1088, 700)],
])('the first window opens in its place when %s', async (_name, state, bounds) => {
  const { windows } = await openSimulatedDesktop({ settings: { 'window-state': state } });
  expect(windows[0].getShape().bounds).toEqual(bounds);
});

test('the next run finds the window as it was, and its place from before it filled the screen', async () => {
  const { host, windows, dataFolder } = await openSimulatedDesktop();
  await windows[0].arrive();
  windows[0].setBounds(placeOf(10, 20, 500, 400));
  await vi.advanceTimersByTimeAsync(100);
  // The maximized window reports the bounds of the display. If these were stored as its place, the
  // next run couldn't return to 10, 20 with 500 by 400.
  windows[0].change({ isMaximized: true, bounds: DISPLAY });
  host.quit();
  await host.ended;

  const settings = readFileSync(join(dataFolder, 'config.json'), 'utf8');
  const next = await openSimulatedDesktop({ settings });
  expect(next.windows[0].getShape()).toMatchObject({ bounds: placeOf(10, 20, 500, 400), isMaximized: true });
});

test('a second window opens beside the one that has the focus', async () => {
  const { windows } = await openSimulatedDesktop();
  await windows[0].arrive();
  windows[0].setBounds(placeOf(30, 40, 700, 500));
  await windows[0].ask('openNewWindow', `${PAGES.hosted}#42`);
  // The new window is moved by 24 in both directions, from 30, 40 to 54, 64, and keeps the size.
  expect(windows[1].getShape().bounds).toEqual(placeOf(54, 64, 700, 500));
  expect(windows[1].destination).toBe(`${PAGES.hosted}#42`);
});

// Only a last window can be hidden instead of closed: on Windows if the tray icon is on, on macOS
// even without one. With two windows, the closed one is really gone, whatever the setting.
test.each([
  ['Linux', true, 1, 'closed'],
  ['Windows', true, 1, 'hidden'],
  ['Windows', true, 2, 'closed'],
  ['Windows', false, 1, 'closed'],
  ['macOS', false, 1, 'hidden'],
  ['macOS', true, 2, 'closed'],
] as const)('on %s with a tray icon: %s, the newest of %i windows is %s', async (system, trayIcon, count, result) => {
  const { host, platform, windows } = await openSimulatedDesktop({ system, settings: { trayIcon, autoUpdate: true } });
  if (count === 2) await host.createWindow();
  for (const window of windows) await window.arrive();

  windows.at(-1)!.close();
  expect(windows.at(-1)!.isClosed ? 'closed' : 'hidden').toBe(result);
  await vi.advanceTimersByTimeAsync(0);
  // The platform ends only when the single window was really closed. A hidden one keeps it
  // running.
  expect(platform.hasEnded).toBe(count === 1 && result === 'closed');

  // A second launch without a link has to bring the hidden window back. Quitting must then close
  // hidden windows too, and `ended` must also resolve where the host had ended before.
  platform.emit('secondLaunch', []);
  if (result === 'hidden') expect(windows[0].isVisible()).toBe(true);
  host.quit();
  await host.ended;
  expect(windows.every(({ isClosed }) => isClosed)).toBe(true);
});

test('the application can quit although a page hangs', async () => {
  const { host, windows } = await openSimulatedDesktop();
  // The window ignores the request to close, so the host has to give up waiting for it within two
  // seconds.
  windows[0].close = () => {};
  host.quit();
  await vi.advanceTimersByTimeAsync(2000);
  await host.ended;
});

test("an application that can't open its first window ends after a minute", async () => {
  // Not awaited yet, because the start only finishes once the fake clock has moved.
  const starting = openSimulatedDesktop({ isStuck: true });
  await vi.advanceTimersByTimeAsync(60_000);
  const { platform } = await starting;
  expect(platform.hasEnded).toBe(true);
});

test('a click on the tray icon hides the window that had the focus, and another click shows it again', async () => {
  const { platform, windows } = await openSimulatedDesktop({ system: 'Windows', settings: { trayIcon: false } });
  await windows[0].arrive();
  expect(platform.tray).toBeUndefined();
  await windows[0].ask('setIsTrayIconEnabled', true);

  // The window loses the focus before the tray hears of the click, so the focus at that moment
  // can't tell the host whether to hide or show it.
  const click = () => {
    windows[0].blur();
    platform.tray!.onClick();
  };
  click();
  expect(windows[0].isVisible()).toBe(false);
  click();
  expect(windows[0].isVisible()).toBe(true);
  windows[0].blur();
  await vi.advanceTimersByTimeAsync(800);
  windows[0].hide();
  platform.tray!.onClick();
  expect(windows[0].isVisible()).toBe(true);
});

test('a link waits for a page that can follow it, and is followed once', async () => {
  const { platform, windows } = await openSimulatedDesktop({ args: ['--flag', LINK] });
  const [window] = windows;
  const { DEEPLINK } = DesktopHostEvent;
  await window.arrive();
  // A loaded page isn't enough: the link is held until the page listens.
  expect(window.heard).toEqual([]);
  window.emit('listen', DEEPLINK, true);
  expect(window.heard).toEqual([[DEEPLINK, LINK]]);

  // As when the user locks the screen.
  window.emit('listen', DEEPLINK, false);
  platform.emit('secondLaunch', ['vx://share?url=1&text=a%20b']);
  expect(window.heard).toHaveLength(1);
  window.emit('listen', DEEPLINK, true);
  // Sending the first link again would put it at this index, so this also shows that a followed
  // link is forgotten.
  expect(window.heard[1]).toEqual([DEEPLINK, 'vx://share?url=1&text=a%20b']);
});

test('a window whose page cannot be loaded is shown once, and tries again', async () => {
  const { windows } = await openSimulatedDesktop({ settings: { autoUpdate: false } });
  const load = vi.spyOn(windows[0], 'load');
  windows[0].emit('loadFailed');
  expect(windows[0].isVisible()).toBe(true);
  await vi.advanceTimersByTimeAsync(5000);
  expect(load).toHaveBeenCalledOnce();

  // By now, the user uses another application.
  windows[0].blur();
  windows[0].emit('loadFailed');
  windows[0].emit('ready');
  // The window was shown at the first failure. A page that becomes ready later must not take the
  // focus from another application.
  expect(windows[0].isFocused()).toBe(false);
});

test('only pages of the client can send requests, which apply to their own window', async () => {
  const { host, windows } = await openSimulatedDesktop();
  await host.createWindow();
  const [first, second] = windows;
  await first.arrive();
  await second.arrive();
  await first.ask('setWindowTitle', 'Harbour News');
  await second.ask('setWindowTitle', '');
  expect([first.title, second.title]).toEqual(['Harbour News · Parlevox', 'Parlevox']);

  first.destination = 'https://evil.example/opt/client/index.html';
  await expect(first.arrive()).rejects.toThrow('Only pages of the client');
});

// The web page may have another path but not another scheme or host. The local page may have a
// hash, but a file address that names a server is refused.
test.each([
  [PAGES.hosted, true],
  ['https://web.example/other', true],
  [`${PAGES.local}#123`, true],
  ['file://server/opt/client/index.html', false],
  ['file:///etc/passwd', false],
  ['https://evil.example/opt/client/index.html', false],
  ['http://web.example/a/', false],
  ['nonsense', false],
])('the host trusts %s: %s', (url, isTrusted) => {
  expect(isTrustedUrl(PAGES, url)).toBe(isTrusted);
});

test.each([
  ['https://example.org/', true],
  ['mailto:ann@example.org', true],
  ['tel:+12025550101', true],
  ['file:///usr/bin/true', false],
  ['vx://resolve', false],
  ['', false],
])('a page can open %j outside: %s', (url, canOpen) => {
  expect(canOpenOutside(url)).toBe(canOpen);
});

test.each([
  ['2.0\n', '1.9.5', true],
  ['1.10', '1.9', true],
  ['10.4.2', '10.4', true],
  ['1.9', '1.9', false],
  ['1.8.7', '1.9', false],
  ['2.0-beta', '1.9', false],
  ['<!doctype html>', '1.9', false],
  ['', '1.9', false],
])('version %j is newer than %s: %s', (text, version, isNewer) => {
  expect(isNewerVersion(text, version)).toBe(isNewer);
});

test('an update is installed once the windows are closed, and the next version opens the chat of the first one', async () => {
  const { host, platform, windows, dataFolder } = await openSimulatedDesktop({
    system: 'macOS',
    settings: { autoUpdate: true },
  });
  await host.createWindow(`${PAGES.hosted}#2`);
  windows[0].destination += '#1';
  for (const window of windows) await window.arrive();
  platform.updater.emit('downloaded', '10.5');
  expect(windows.map(({ heard }) => heard)).toEqual(Array(2).fill([[DesktopHostEvent.UPDATE_AVAILABLE, '10.5']]));
  await windows[1].ask('installUpdate');
  await host.ended;
  expect(platform.updater.installOnExit).toHaveBeenCalledOnce();

  const next = await openSimulatedDesktop({ settings: readFileSync(join(dataFolder, 'config.json'), 'utf8') });
  await next.host.createWindow();
  // The second window asked for the update, yet the chat of the first one is reopened. It is used
  // once: a further window starts at the plain page.
  expect(next.windows.map(({ destination }) => destination)).toEqual([`${PAGES.hosted}#1`, PAGES.hosted]);
});

test('pages from the disk are told of a new version, for which the host looks every five minutes', async () => {
  const { windows } = await openSimulatedDesktop({ settings: { autoUpdate: false } });
  await windows[0].arrive();
  // Lets the first look finish, which finds nothing new. The notice after 300,000 ms, five
  // minutes, carries no version.
  await vi.advanceTimersByTimeAsync(0);
  expect(windows[0].heard).toEqual([]);
  vi.stubGlobal('fetch', async () => new Response('10.5'));
  await vi.advanceTimersByTimeAsync(300_000);
  expect(windows[0].heard).toEqual([[DesktopHostEvent.UPDATE_AVAILABLE, undefined]]);
});
