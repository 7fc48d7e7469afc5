import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';
import type { BrowserContext, Page } from 'playwright-core';
import { signIn, startClient } from '../../test/e2e/client';

type Visit = { paint: number; content: number };
type Place = 'a bare page' | 'the sign-in' | 'the chats';

const ROUNDS = 5;
const BARE_PAGE = '<!doctype html><html lang="en"><title>Bare page</title><body><h1>Bare page</h1></body></html>';
/** Time for the service worker to take over, for the files to get into the caches, and for the machine to calm down. */
const REST_MS = 1500;
const QR_CODE = '.qr-container > svg';

/** When there is something to see, and when people see what they came for: nothing covers it any more. */
const WATCH = `new Promise((resolve) => {
  let content;
  (function check() {
    const isCovered = document.querySelector('.UiLoader > .mask.open');
    if (!isCovered && document.querySelector('body > h1, .Auth, #Main .Chat')) content ??= performance.now();
    const paint = performance.getEntriesByName('first-contentful-paint')[0];
    if (content && paint) resolve({ paint: paint.startTime, content });
    else requestAnimationFrame(check);
  })();
})`;

/** From the navigation to the sign-in and to the chats, with and without the files of an earlier visit. */
export async function run() {
  const bareServer = createServer(
    (_request, response) => void response.setHeader('Content-Type', 'text/html').end(BARE_PAGE),
  );
  await once(bareServer.listen(0, '127.0.0.1'), 'listening');
  const bareUrl = `http://127.0.0.1:${(bareServer.address() as AddressInfo).port}/`;
  const client = await startClient('bench-start');

  const visits: Record<`${Place}, ${'cold' | 'warm'}`, Visit[]> = {
    'a bare page, cold': [],
    'a bare page, warm': [],
    'the sign-in, cold': [],
    'the sign-in, warm': [],
    'the chats, cold': [],
    'the chats, warm': [],
  };
  const files = { 'the sign-in': new Files(), 'the chats': new Files() };

  for (let round = 0; round < ROUNDS; round++) {
    const browser = await client.openBrowser();
    const page = await browser.newPage();
    const note = async (name: keyof typeof visits, url: string) => {
      await page.goto(url, { waitUntil: 'commit' });
      visits[name].push(await page.evaluate<Visit>(WATCH));
    };

    await note('a bare page, cold', bareUrl);
    await note('a bare page, warm', bareUrl);

    const stopSignIn = files['the sign-in'].follow(page);
    await note('the sign-in, cold', client.url);
    await page.locator(QR_CODE).waitFor();
    stopSignIn();
    await page.waitForTimeout(REST_MS);
    await note('the sign-in, warm', client.url);

    await signIn(page);
    await page.waitForTimeout(REST_MS);
    await page.reload();
    await page.waitForTimeout(REST_MS);
    await note('the chats, warm', client.url);

    await page.waitForTimeout(REST_MS);
    await forgetFiles(browser, page, client.url);
    const stopChats = files['the chats'].follow(page);
    await note('the chats, cold', client.url);
    stopChats();
    await browser.close();
  }

  console.log(`\nMilliseconds from the navigation, median of ${ROUNDS}`);
  console.table(
    Object.fromEntries(
      Object.entries(visits).map(([name, list]) => [
        name,
        {
          'first paint': median(list.map(({ paint }) => paint)),
          'all there': median(list.map(({ content }) => content)),
        },
      ]),
    ),
  );
  const [chats, bare] = (['the chats, warm', 'a bare page, warm'] as const).map((name) =>
    median(visits[name].map(({ paint }) => paint)),
  );
  console.log(`The chats paint first after ${(chats / bare).toFixed(1)} times the bare page; the goal is 3.`);

  console.log('\nKB loaded before, compressed; the goal is 150 of scripts and styles before the sign-in');
  console.table(
    Object.fromEntries(await Promise.all(Object.entries(files).map(async ([name, set]) => [name, await set.weigh()]))),
  );
  await client.stop();
  bareServer.close();
}

/** What a page and its workers load. */
class Files {
  readonly #urls = new Set<string>();

  readonly #workerUrls = new Set<string>();

  follow(page: Page) {
    const addUrl = (request: { url(): string }) => void this.#urls.add(request.url());
    const addWorker = (worker: { url(): string }) => void this.#workerUrls.add(worker.url());
    page.on('request', addUrl).on('worker', addWorker);
    return () => void page.off('request', addUrl).off('worker', addWorker);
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
      sizes[this.#kindOf(url, pathname)] += gzipSync(new Uint8Array(body)).length / 1000;
    }
    return Object.fromEntries(Object.entries(sizes).map(([kind, size]) => [kind, Math.round(size)]));
  }

  #kindOf(url: string, path: string) {
    if (this.#workerUrls.has(url)) return 'workers';
    if (/\.(js|css)$/.test(path)) return 'scripts and styles';
    if (path.endsWith('.woff2')) return 'fonts';
    return path.endsWith('.wasm') ? 'wasm' : 'pictures and others';
  }
}

/** As if the browser had made room on the disk: the account is still there. */
async function forgetFiles(browser: BrowserContext, page: Page, url: string) {
  const session = await browser.newCDPSession(page);
  await session.send('Network.clearBrowserCache');
  const { origin } = new URL(url);
  await session.send('Storage.clearDataForOrigin', { origin, storageTypes: 'service_workers,cache_storage' });
}

function median(values: number[]) {
  return Math.round(values.sort((a, b) => a - b)[Math.floor(values.length / 2)]);
}
