/*
 * Checks how the client starts: without network after a first visit, from the compressed files of
 * a release, in browsers that lack something it needs, after a reload, and from links that carry a
 * token or an address. All tests share the client that is started while the module loads, and each
 * one that needs a page calls openBrowser itself. Whatever changes a page's surroundings, such as
 * an init script or a route, is set up before the load it should affect, because a document that
 * is already open doesn't notice it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliDecompressSync } from 'node:zlib';
import type { BrowserContext, Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { signIn } from './client';
import { startSharedClient } from './sharedClient';

const client = await startSharedClient();

test('the service worker controls the first visit, and later visits need no network', async () => {
  const browser = await client.openBrowser();
  const page = await client.openWindow(browser);
  await page.locator('.Auth').waitFor();
  // The controller is null until a worker has taken over the page. That happens some time after
  // the load, so the value is polled.
  const isControlled = () => page.evaluate(() => Boolean(navigator.serviceWorker.controller));
  await expect.poll(isControlled).toBe(true);
  expect(await page.getByText('Service Worker').count()).toBe(0);

  // Requests that were sent before the worker took control have bypassed it. The second load gives
  // it the chance to see them all.
  await page.reload();
  await page.locator('.Auth').waitFor();
  // The service worker stores a file shortly after the page has received it.
  const countUnkept = () =>
    page.evaluate(async () => {
      // The page's own document is not among the resource entries, so its address is added
      // separately below.
      const urls = performance.getEntriesByType('resource').map(({ name }) => name);
      const files = [location.href, ...urls.filter((url) => /\/assets\/.+\.(js|css)$/.test(url))];
      // A bare address lacks the headers of the original request, so a Vary header could prevent a
      // match. For a file that isn't stored the result is undefined, which is what gets counted.
      const kept = await Promise.all(files.map((url) => caches.match(url, { ignoreVary: true })));
      return kept.filter((response) => !response).length;
    });
  await expect.poll(countUnkept).toBe(0);
  // This has to wait until nothing is missing, since a single file that isn't stored yet would
  // break the reload without network.
  await browser.setOffline(true);
  await page.reload();
  await page.locator('.Auth').waitFor();
  await browser.close();
});

test('the compressed files of a release hold the same as those beside them', () => {
  const folder = inject('clientFolder');
  const read = (name: string) => readFileSync(join(folder, name));
  // The names are relative to the folder and include subfolders, so read can join them as they
  // are.
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => name.endsWith('.br'));
  // Without this check, a release with no compressed files would pass, because the next line would
  // compare nothing.
  expect(names).toContain('index.html.br');
  // Cutting three characters turns index.html.br into index.html. Comparing a list of names with
  // an empty one makes a failure show which files differ.
  expect(names.filter((name) => !brotliDecompressSync(read(name)).equals(read(name.slice(0, -3))))).toEqual([]);
});

test.each([
  ['the browser lets the page store nothing', denyStorage, 'allow this site to store data'],
  ['the browser is too old', forgetArrayMethods, 'Your browser is not supported'],
  ['the first script is lost', (browser) => browser.route('**/index-*.js', (r) => r.abort()), "The app can't start"],
] as [string, (browser: BrowserContext) => Promise<unknown>, string][])(
  'a message explains what is wrong if %s',
  async (_what, prepare, message) => {
    const browser = await client.openBrowser();
    // Init scripts and routes only apply to later loads, so this must come before the window
    // opens.
    await prepare(browser);
    const page = await client.openWindow(browser);
    const hasMessage = async () => {
      // The message may be shown inside a frame, so the text of every frame is searched.
      const texts = await Promise.all(page.frames().map((frame) => frame.locator('body').innerText()));
      return texts.some((text) => text.includes(message));
    };
    await expect.poll(hasMessage).toBe(true);
    await browser.close();
  },
);

function denyStorage(browser: BrowserContext) {
  return browser.addInitScript(() => {
    const deny = () => {
      throw new DOMException('Access is denied for this document.', 'SecurityError');
    };
    // The getter makes even the mere reading of window.localStorage throw, not just a later call
    // of setItem.
    Object.defineProperty(window, 'localStorage', { get: deny });
  });
}

function forgetArrayMethods(browser: BrowserContext) {
  return browser.addInitScript(() => {
    // An init script runs before the scripts of the page, so the client finds the method missing
    // from the start.
    Reflect.deleteProperty(Array.prototype, 'at');
  });
}

test('a reload shows the chats without showing the sign-in first', async () => {
  const browser = await client.openBrowser();
  const page = await client.openWindow(browser);
  await signIn(page);
  // Before the sign-in is stored there is no user_auth. The empty object then gives an undefined
  // id, and the poll goes on.
  const readUser = () =>
    page.evaluate(() => JSON.parse(localStorage.user_auth ?? '{}') as { dcID?: number; id?: string });
  await expect.poll(async () => (await readUser()).id).toBeTruthy();
  expect((await readUser()).dcID).toBe(2);

  // Registered only after signing in, so that the first sign-in leaves no trace. The observer
  // notices the screen even if it is shown too briefly for a check from outside, and the title
  // keeps the record.
  await page.addInitScript(() => {
    new MutationObserver(() => {
      if (document.querySelector('.Auth')) document.title = 'Passed the sign-in';
    }).observe(document, { childList: true, subtree: true });
  });
  await page.reload();
  await page.locator('.Chat').first().waitFor();
  expect(await page.title()).not.toContain('sign-in');
  await browser.close();
});

test('a link with a sign-in token asks first, then shows the chats, or the sign-in if the token is invalid', async () => {
  const logIn = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'Log In' }).click();
  const browser = await client.openBrowser();
  const page = await client.openWindow(browser, '#-1001234567890_15_scheduled?vxWebAuthToken=abc&vxWebAuthDcId=2');
  // The token and its data centre have to vanish from the address, while the part before the
  // question mark stays.
  await expect.poll(() => new URL(page.url()).hash).toBe('#-1001234567890_15_scheduled');
  await logIn(page);
  await page.getByRole('button', { name: 'Log in by phone number' }).click();

  const token = client.messenger.control.createWebToken({ phone: '+12025550101' });
  const link = `#?vxWebAuthToken=${token}&vxWebAuthDcId=2`;
  // Refusing must not use up the token, since the same link signs in another browser below.
  const refused = await client.openWindow(await client.openBrowser(), link);
  await refused.getByText('The link has chosen the account, not you.').waitFor();
  await refused.getByRole('button', { name: 'Cancel' }).click();
  await refused.getByRole('button', { name: 'Log in by phone number' }).click();

  const signedIn = await client.openWindow(await client.openBrowser(), link);
  await logIn(signedIn);
  await signedIn.getByRole('tab', { name: 'News' }).waitFor();
  await browser.close();
});

test('a link from another program opens its chat', async () => {
  const browser = await client.openBrowser();
  await signIn(await client.openWindow(browser));
  // The inner address has a question mark and an equals sign of its own. Encoding keeps them apart
  // from the parameters of the outer address.
  const link = encodeURIComponent('vx://resolve?domain=harbour_news');
  const page = await client.openWindow(browser, `#?vxaddr=${link}`);
  await page.locator('#MiddleColumn .title', { hasText: 'Harbour News' }).first().waitFor();
  expect(page.url()).not.toContain('vxaddr');

  // An address that is entered while the page is open also opens its chat. If there is no such chat, the open one
  // remains.
  const { hash } = new URL(page.url());
  // Only the part after # changes, so the page isn't loaded again and has to react to the change
  // itself.
  await page.evaluate(() => location.assign('#-1009999'));
  await page.getByText('Chat does not exist').waitFor();
  await expect.poll(() => new URL(page.url()).hash).toBe(hash);
  // Encoding leaves letters and underscores alone, so the name can be replaced in the encoded
  // link. This time the parameter follows # without a question mark.
  await page.evaluate((weather) => location.assign(`#vxaddr=${weather}`), link.replace('harbour_news', 'weatherbot'));
  await page.locator('#MiddleColumn .title', { hasText: 'Weather' }).first().waitFor();
  const lostPage = await client.openWindow(browser, '#-1009999');
  await lostPage.getByText('Chat does not exist').waitFor();

  // Any web page can open such an address, so it must not start a bot. Otherwise the bot's owner would learn who has
  // visited that page.
  const countStarts = () => client.messenger.control.countRuns({ request: 'messages.StartBot' });
  const greeting = encodeURIComponent('vx://resolve?domain=weatherbot&start=web');
  const greeted = await client.openWindow(browser, `#?vxaddr=${greeting}`);
  const follow = greeted.getByRole('dialog', { name: 'Open Link' }).getByRole('button', { name: 'Open Link' });
  await follow.waitFor();
  // Read only once the dialog is there, when the page has already dealt with the address.
  expect(countStarts()).toBe(0);
  await follow.click();
  await expect.poll(countStarts).toBe(1);
  await browser.close();
});
