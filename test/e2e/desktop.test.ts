/*
 * Drives the desktop host with real Chromium windows, connected over the DevTools protocol, and
 * checks where links and windows end up. The client exists in two places: hosted at client.url,
 * and as a build on disk under the address in local. Data folders are chosen by name, so starting
 * the same name again meets either the running host or, after quit, the profile it has stored.
 * Programs that would open links outside are replaced by scripts that write to one log, which the
 * first test reads.
 */
import { chmodSync, existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { type BrowserContext, chromium, type Page } from 'playwright-core';
import { afterAll, expect, inject, onTestFinished, test, vi } from 'vitest';
import { findChromium } from '../../scripts/packages.mjs';
import { ChromiumPlatform, startHost } from '../../src/desktop';
import { signIn } from './client';
import { setPasscode } from './settings';
import { writeSharedBuild } from './sharedBuild';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
/**
 * Holds the client on disk, the replaced programs and the hosts' data folders. Hosts quit when
 * their test finishes, before afterAll removes the folder.
 */
const folder = mkdtempSync(join(tmpdir(), 'desktop-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

const clientFolder = join(folder, 'client');
writeSharedBuild(inject('clientFolder'), client.messenger.profile, clientFolder);
const local = pathToFileURL(join(clientFolder, 'index.html')).href;

// Replaces the system's programs that open links, so that the tests open nothing on the real desktop.
const systemFolder = join(folder, 'system');
const openedOutside = join(systemFolder, 'opened');
mkdirSync(systemFolder);
for (const name of ['xdg-open', 'xdg-mime']) {
  const program = join(systemFolder, name);
  writeFileSync(program, `#!/bin/sh\necho "$@" >> "${openedOutside}"\n`);
  // A new file isn't executable, and the search through PATH would pass over it to the system's
  // own program.
  chmodSync(program, 0o755);
}
// The folder comes first, so its two names win, while sh and the rest are still found. Child
// processes inherit this environment, so it has to be set before the first start.
vi.stubEnv('PATH', `${systemFolder}:${process.env.PATH}`);
vi.stubEnv('XDG_DATA_HOME', systemFolder);

/**
 * Starts a host and connects Playwright to its browser. If startHost returns no host, the result
 * is undefined and there is nothing to connect to or quit.
 */
async function start(name: string, ...args: string[]) {
  const dataFolder = join(folder, name);
  const browserArgs = [
    '--ozone-platform=headless',
    '--ozone-override-screen-size=1440,900',
    // Lets the test connect to the windows as well.
    '--remote-debugging-port=0',
  ];
  const command = ['parlevox'];
  const platform = new ChromiumPlatform({ executable: findChromium()!, dataFolder, command, browserArgs });
  const getPages = () => ({ hosted: client.url, local });
  // The file may remain from an earlier start.
  const portFile = join(dataFolder, 'browser/DevToolsActivePort');
  // Has to happen before startHost, or the poll below could read the port of a browser that has
  // ended. A start beside a running host deletes that host's file too, but its connection is open
  // by then.
  rmSync(portFile, { force: true });
  const host = await startHost({ platform, dataFolder, args, version: '10.4.2', getPages });
  if (!host) return undefined;

  // Resolves once the host has ended. The second test calls it itself and it runs again when the
  // test finishes, so quitting twice has to work.
  const quit = () => {
    host.quit();
    return host.ended;
  };
  onTestFinished(quit);
  // The port and the path stand on two lines. Joining them turns "41234" and "/devtools/browser/…"
  // into "41234/devtools/browser/…", and the pattern below rejects a file that is missing or half
  // written.
  const readAddress = () => (existsSync(portFile) ? readFileSync(portFile, 'utf8').replace('\n', '') : '');
  await expect.poll(readAddress).toMatch(/^\d+\/devtools\/browser\/.{36}$/);
  const browser = await chromium.connectOverCDP(`ws://127.0.0.1:${readAddress()}`);
  const [context] = browser.contexts();
  context.setDefaultTimeout(120_000);
  return { context, quit };
}

/**
 * Waits for exactly this number of pages, so a surplus window fails the test as a missing one
 * does.
 */
async function findWindows(context: BrowserContext, count: number) {
  await expect.poll(() => context.pages().length).toBe(count);
  return context.pages();
}

const findTitle = (page: Page, name: string) => page.locator('#MiddleColumn .title', { hasText: name }).first();

test('the application runs only once, opens links to chats, and leaves web links to the browser', async () => {
  const { context } = (await start('links', 'vx://resolve?domain=harbour_news'))!;
  const [page] = await findWindows(context, 1);
  await signIn(page);
  await findTitle(page, 'Harbour News').waitFor();
  await expect.poll(() => page.title()).toBe('Harbour News · Parlevox');

  // The first host still runs with this data folder, so no second one starts, and its window shows
  // the chat from the new link.
  expect(await start('links', 'vx://resolve?domain=echo_bell')).toBeUndefined();
  await findTitle(page, 'Echo Bell').waitFor();

  await page.evaluate(() => {
    window.open('https://example.org/news');
    // Each click of the user allows only one new window.
    window.open('https://example.org/flood');
    window.open('file:///etc/passwd');
    window.location.href = 'https://example.org/stranger';
  });
  const readOpened = () => (existsSync(openedOutside) ? readFileSync(openedOutside, 'utf8') : '');
  await expect.poll(readOpened).toContain('https://example.org/news');
  // Opening takes time, so the absence of the other addresses means something only after the first
  // one has arrived.
  expect(readOpened()).not.toMatch(/flood|passwd/);
  await findWindows(context, 1);

  // Links in messages tell the new window nothing of the one they come from.
  const session = await context.browser()!.newBrowserCDPSession();
  // Asks the browser itself for its pages, which doesn't depend on Playwright having noticed a new
  // window.
  const listPages = async () =>
    (await session.send('Target.getTargets')).targetInfos.filter(({ type }) => type === 'page');
  await page.evaluate(() => void window.open('https://example.org/message', '_blank', 'noopener'));
  await expect.poll(readOpened).toContain('https://example.org/message');
  await expect.poll(listPages).toHaveLength(1);

  // A new frame has a window object of its own, and desktopBridge must not appear among its keys.
  const namesInFrame = await page.evaluate(() => {
    const frame = document.body.appendChild(document.createElement('iframe'));
    return Object.keys(frame.contentWindow!).filter((name) => /desktop/i.test(name));
  });
  expect(namesInFrame).toEqual([]);
  expect(page.url()).toContain(client.url);
});

test('a locked account moves with all windows to the client on disk, and is still there after a restart', async () => {
  const { context, quit } = (await start('copies'))!;
  const [page] = await findWindows(context, 1);
  await signIn(page);
  await setPasscode(page, '1234');
  await page.evaluate((url) => window.desktopBridge!.openNewWindow(url), `${client.url}#777000`);
  const windows = await findWindows(context, 2);
  await findTitle(windows[1], 'Parlevox').waitFor();

  // With void, the evaluation doesn't wait for a result, which could get lost when the page moves
  // to the other address.
  await page.evaluate(() => void window.desktopBridge!.setIsAutoUpdateEnabled(false));
  // These are the same Page objects as before, so the windows themselves have moved, and the part
  // after # has come along.
  await expect.poll(() => windows.map((window) => window.url())).toEqual([local, `${local}#777000`]);
  // The passcode is entered in one window, and the other one must open with it.
  await unlock(page);
  await findTitle(windows[1], 'Parlevox').waitFor();

  // A page at the same address shows what the hosted client has left in the browser's storage.
  await windows[1].goto(new URL('version.txt', client.url).href);
  const listStored = async () => [...Object.keys(localStorage), ...(await caches.keys())];
  await expect.poll(() => windows[1].evaluate(listStored)).toEqual([]);
  // A host still running would take the next start for a second one, as in the first test, and
  // return undefined.
  await quit();

  const { context: nextContext } = (await start('copies', 'vx://resolve?domain=harbour_news'))!;
  const [next] = await findWindows(nextContext, 1);
  await unlock(next);
  // The link opens after the client has connected.
  await findTitle(next, 'Harbour News').waitFor();
  expect(next.url()).toContain(local);
});

async function unlock(page: Page) {
  await page.locator('#LockScreen').getByRole('textbox').fill('1234');
  await page.keyboard.press('Enter');
  await page.locator('.Chat').first().waitFor();
}
