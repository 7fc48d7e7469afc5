import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import type { BrowserContext, Page } from 'playwright-core';
import { signIn, startClient } from '../../test/e2e/client';

type Visit = { paint: number; content: number };

const ROUNDS = 3;
const WARM_VISITS = 6;
const BARE_PAGE = '<!doctype html><html lang="en"><title>Bare page</title><body><h1>Bare page</h1></body></html>';
/** Time for the service worker to take over, and for the previous page to finish its work. */
const REST_MS = 1500;
/** The goal for everything that the chat list loads. Other features have to load when they are needed. */
const CHATS_GOAL_KB = 280;
/** Time for the account to load, with the pictures that the next visits show at once. */
const FIRST_LOAD_MS = 6000;

/** Measures when something is visible, and when the actual content is no longer covered. */
const WATCH = `new Promise((resolve) => {
  let content;
  const checkContent = () => {
    const isCovered = document.querySelector('.UiLoader > .mask.open');
    if (!isCovered && document.querySelector('body > h1, .Auth, #Main .Chat')) content ??= performance.now();
  };
  // Waiting for the next frame would be too late to tell which files were loaded before the content.
  new MutationObserver(checkContent).observe(document, { subtree: true, childList: true, attributeFilter: ['class'] });
  (function check() {
    checkContent();
    const paint = performance.getEntriesByName('first-contentful-paint')[0];
    if (content && paint) resolve({ paint: paint.startTime, content });
    else requestAnimationFrame(check);
  })();
})`;

/** Time from the navigation to the sign-in or the chats, with and without cached files. */
export async function run() {
  const bareServer = createServer(
    (_request, response) => void response.setHeader('Content-Type', 'text/html').end(BARE_PAGE),
  );
  await once(bareServer.listen(0, '127.0.0.1'), 'listening');
  const bareUrl = `http://127.0.0.1:${(bareServer.address() as AddressInfo).port}/`;
  const client = await startClient('bench-start');

  const visits = new Map<string, Visit[]>();
  const signInFiles = new Files();
  const chatFiles = new Files();
  let chatScript = { loaded: 0, used: 0 };
  for (let round = 0; round < ROUNDS; round++) {
    const browser = await client.openBrowser();
    const page = await browser.newPage();
    const visit = async (name: string, url: string) => {
      await page.goto(url, { waitUntil: 'commit' });
      visits.set(name, [...(visits.get(name) ?? []), await page.evaluate<Visit>(WATCH)]);
    };
    const visitAgain = async (name: string, url: string) => {
      for (let i = 0; i < WARM_VISITS; i++) {
        await page.waitForTimeout(REST_MS);
        await visit(name, url);
      }
    };

    await visit('A bare page, cold', bareUrl);
    await visitAgain('A bare page, warm', bareUrl);

    const stopSignInFiles = signInFiles.follow(page);
    await visit('Sign-in, cold', client.url);
    await page.locator('.qr-container > svg').waitFor();
    stopSignInFiles();
    await visitAgain('Sign-in, warm', client.url);

    await signIn(page);
    await page.waitForTimeout(REST_MS);
    await page.reload();
    await page.waitForTimeout(FIRST_LOAD_MS);
    await visitAgain('Chats, warm', client.url);
    await forgetFiles(browser, page, client.url);
    const stopChatFiles = chatFiles.follow(page);
    await visit('Chats, cold', client.url);
    stopChatFiles();
    await page.waitForTimeout(REST_MS);
    chatFiles.forget(await page.evaluate(listFilesSince, visits.get('Chats, cold')!.at(-1)!.content));
    chatScript = await weighScript(page, () => visit('Chats, watched', client.url));
    visits.delete('Chats, watched');
    await browser.close();
  }

  // Other programs on the machine only add to the time, so the best result is the most exact one.
  const best = (name: string, key: keyof Visit) => Math.round(Math.min(...visits.get(name)!.map((one) => one[key])));
  const names = Array.from(visits.keys());
  console.log('\nMilliseconds from the navigation, best of all visits');
  console.table(
    Object.fromEntries(
      names.map((name) => [name, { 'first paint': best(name, 'paint'), 'all there': best(name, 'content') }]),
    ),
  );
  const ratio = best('Chats, warm', 'paint') / best('A bare page, warm', 'paint');
  console.log(`A reload with chats paints first after ${ratio.toFixed(1)} times the bare page; the goal is 3.`);

  console.log('\nKB loaded before, compressed; the goal is 150 of scripts and styles before the sign-in');
  const sizes = { 'Sign-in': await signInFiles.weigh(), Chats: await chatFiles.weigh() };
  console.table(sizes);
  console.log(
    `Scripts and styles before the chats: ${sizes.Chats['scripts and styles']} KB, compressed; the goal is ${CHATS_GOAL_KB}.`,
  );
  const { loaded, used } = chatScript;
  console.log(`Script that a start with chats runs: ${used} of ${loaded} KB, ${Math.round((used / loaded) * 100)} %.`);
  await client.stop();
  bareServer.close();
}

/** The files that a page and its workers load. */
class Files {
  readonly #urls = new Set<string>();

  follow(page: Page) {
    const addUrl = (request: { url(): string }) => void this.#urls.add(request.url());
    page.on('request', addUrl);
    return () => void page.off('request', addUrl);
  }

  /**
   * Leaves out files that only load after the content is shown. The page may request some of them before `follow` ends.
   */
  forget(urls: string[]) {
    for (const url of urls) this.#urls.delete(url);
  }

  async weigh() {
    const sizes = {
      'scripts and styles': 0,
      workers: 0,
      fonts: 0,
      wasm: 0,
      'pictures and others': 0,
      'other hosts': 0,
    };
    for (const url of this.#urls) {
      const { protocol, hostname, pathname } = new URL(url);
      if (!protocol.startsWith('http')) continue;
      if (hostname !== '127.0.0.1') {
        sizes['other hosts']++;
        continue;
      }
      const body = await (await fetch(url)).arrayBuffer();
      sizes[this.#kindOf(pathname)] += gzipSync(new Uint8Array(body)).length / 1000;
    }
    return Object.fromEntries(Object.entries(sizes).map(([kind, size]) => [kind, Math.round(size)]));
  }

  #kindOf(path: string) {
    if (/worker[^/]*\.js$/i.test(path)) return 'workers';
    if (/\.(js|css)$/.test(path)) return 'scripts and styles';
    if (path.endsWith('.woff2')) return 'fonts';
    return path.endsWith('.wasm') ? 'wasm' : 'pictures and others';
  }
}

/** This function runs in the page. */
function listFilesSince(time: number) {
  const files = performance.getEntriesByType('resource');
  return files.filter(({ startTime }) => startTime > time).map(({ name }) => name);
}

/** How much script a visit loads, and how much of that runs, in kilobytes of uncompressed code. */
async function weighScript(page: Page, visit: () => Promise<void>) {
  await page.coverage.startJSCoverage({ resetOnNavigation: false });
  await visit();
  let loaded = 0;
  let used = 0;
  for (const { source = '', functions } of await page.coverage.stopJSCoverage()) {
    const isUsed = new Uint8Array(source.length);
    // Outer functions come before the inner ones, whose own counts then replace theirs.
    for (const { startOffset, endOffset, count } of functions.flatMap(({ ranges }) => ranges)) {
      isUsed.fill(count ? 1 : 0, startOffset, endOffset);
    }
    loaded += isUsed.length;
    used += isUsed.reduce((sum, one) => sum + one, 0);
  }
  return { loaded: Math.round(loaded / 1000), used: Math.round(used / 1000) };
}

/** Deletes the cached files but not the account, as browsers do when the disk is full. */
async function forgetFiles(browser: BrowserContext, page: Page, url: string) {
  const session = await browser.newCDPSession(page);
  await session.send('Network.clearBrowserCache');
  const { origin } = new URL(url);
  await session.send('Storage.clearDataForOrigin', { origin, storageTypes: 'service_workers,cache_storage' });
}
