/*
 * Checks that changes to an account survive a browser that is killed before it can tidy up. Each
 * test makes one profile folder and opens several browsers on it in turn, each after the last has
 * ended. Closing normally prepares a stored state, killing follows right after the change in
 * question, and the next browser shows what has reached the disk.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { afterEach, expect, test } from 'vitest';
import { CHROMIUM_ARGS, findChromium } from '../../scripts/packages.mjs';
import { findChat } from './chats';
import { signIn } from './client';
import { findScreen, openSettings, setPasscode } from './settings';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();
const ends: (() => Promise<unknown>)[] = [];
// Taking the functions out of the array while running them keeps the next test from ending the
// same browsers again.
afterEach(() => Promise.all(ends.splice(0).map((end) => end())));

/** A computer with one browser profile, so that a new browser finds what the last one has stored. */
function makeComputer() {
  const folder = mkdtempSync(join(tmpdir(), 'parlevox-'));
  let markCount = 0;

  async function openBrowser({ isOffline = false } = {}) {
    const portFile = join(folder, 'DevToolsActivePort');
    rmSync(portFile, { force: true });
    const args = [...CHROMIUM_ARGS, '--headless', '--no-sandbox', '--remote-debugging-port=0', 'about:blank'];
    // A detached process leads a group of its own, which lets kill reach the browser's child
    // processes too.
    const browserProcess = spawn(findChromium()!, [`--user-data-dir=${folder}`, ...args], {
      stdio: 'ignore',
      detached: true,
    });
    // Listens from the start, since the event comes once. Both ways of ending can wait for this
    // promise, even after the exit.
    const ended = once(browserProcess, 'exit');
    async function kill() {
      // The negative number addresses the whole group. A browser that has exited or been killed is
      // skipped, because this also runs after each test, when the group may no longer exist.
      if (browserProcess.exitCode === null && !browserProcess.signalCode) process.kill(-browserProcess.pid!, 'SIGKILL');
      await ended;
    }
    ends.push(async () => {
      await kill();
      // Each browser of the profile registers this, so the folder may already be gone. The retries
      // help while files are still being released.
      rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
    });

    // The port stands on the first line, so the line break shows that it has been written
    // completely.
    await expect.poll(() => existsSync(portFile) && readFileSync(portFile, 'utf8')).toContain('\n');
    const [port] = readFileSync(portFile, 'utf8').split('\n');
    const browser = await chromium.connectOverCDP(`http://127.0.0.1:${port}`);
    const [context] = browser.contexts();
    // Comes before the page is loaded, so that an offline client must start from what the profile
    // holds.
    await context.setOffline(isOffline);
    /** Closes the browser normally, so that it stores everything. */
    async function close() {
      const devTools = await browser.newBrowserCDPSession();
      await devTools.send('Browser.close');
      // The next browser uses the same profile, so this one must have let go of it.
      await ended;
    }
    // Uses the first window, since headless browsers show frames of further windows less often.
    const [page] = context.pages();
    await page.goto(client.url);
    return { page, kill, close };
  }

  /** Waits until the browser has written its local storage to the disk, which takes some seconds. */
  async function storageWritten(page: Page) {
    // A new number for each call, so that a mark from an earlier call isn't mistaken for this one.
    const mark = `mark-${++markCount}`;
    await page.evaluate((text) => localStorage.setItem('test', text), mark);
    const storage = join(folder, 'Default/Local Storage/leveldb');
    // The files are binary. Latin-1 turns each byte into one character, so the plain text of the
    // mark can be found in them.
    const isWritten = (name: string) => readFileSync(join(storage, name), 'latin1').includes(mark);
    await expect.poll(() => readdirSync(storage).some(isWritten)).toBe(true);
  }

  return { openBrowser, storageWritten };
}

test('a sign-out lasts even if the browser is killed right after it', async () => {
  const { openBrowser } = makeComputer();
  const first = await openBrowser();
  await signIn(first.page);
  await findChat(first.page, 'Echo Bell').waitFor();
  await first.close();

  const second = await openBrowser();
  await openSettings(second.page);
  await second.page.getByRole('button', { name: 'More actions' }).click();
  await second.page.getByRole('menuitem', { name: 'Log out' }).click();
  await second.page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
  await second.page.locator('.Auth').waitFor();
  await second.kill();

  // Without a network, the messenger can't tell the client that the session has ended, so the
  // stored data alone decides what is shown.
  const { page } = await openBrowser({ isOffline: true });
  // Waits for either outcome first, since a page that hasn't loaded has no chats either.
  await page.locator('.Auth, .Chat').first().waitFor();
  expect(await page.locator('.Chat').count()).toBe(0);
});

test('setting and removing a passcode lasts even if the browser is killed right after it', async () => {
  const { openBrowser, storageWritten } = makeComputer();
  const first = await openBrowser();
  await signIn(first.page);
  await findChat(first.page, 'Echo Bell').waitFor();
  await first.close();

  const second = await openBrowser();
  await setPasscode(second.page, '1234');
  await second.kill();

  const third = await openBrowser();
  // The lock screen appears only if the passcode outlasted the kill, and the chats after it show
  // that the stored account can still be opened.
  await third.page.locator('#LockScreen').getByRole('textbox').fill('1234');
  await third.page.keyboard.press('Enter');
  await findChat(third.page, 'Echo Bell').waitFor();
  // Makes sure that the state before the removal is on the disk, so that the kill below puts the
  // removal itself to the test.
  await storageWritten(third.page);
  await openSettings(third.page, 'Privacy and Security', 'Passcode Lock', 'Turn Passcode Off');
  await findScreen(third.page).getByRole('textbox').fill('1234');
  await third.page.keyboard.press('Enter');
  // This button belongs to the screen behind the passcode settings, so its return shows that the
  // passcode was accepted and turned off.
  await findScreen(third.page).getByRole('button', { name: 'Two-Step Verification' }).waitFor();
  await third.kill();

  const { page } = await openBrowser();
  // As after the sign-out, one of the two has to be there before a count of zero proves anything.
  await page.locator('#LockScreen, .Chat').first().waitFor();
  expect(await page.locator('#LockScreen').count()).toBe(0);
});
