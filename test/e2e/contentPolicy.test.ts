/*
 * Checks that the content policy stops requests and evaluated code in the page, its workers and
 * the service worker, and that other origins can neither frame the client nor keep hold of its
 * window. A second server on a free local port plays the foreign origin: it serves one page and
 * records the address of each other request, so an empty list shows that nothing got through.
 * `attack` runs inside each place under test, and its result is compared with `REFUSED`.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, expect, test } from 'vitest';
import { startSharedClient } from './sharedClient';

/**
 * The tests share this list and never empty it, so a request that slips through in one also fails
 * later checks of it.
 */
const requests: string[] = [];
/** A foreign server, which the client must not contact. */
const stranger = createServer((request, response) => {
  if (request.url === '/page') {
    response.setHeader('Content-Type', 'text/html').end('<h1>My page</h1>');
    return;
  }
  requests.push(request.url!);
  // Allows any origin to read the answer. Without this header, the browser's own cross-origin
  // rules would make `fetch` fail, and the test would pass even without a policy.
  response.setHeader('Access-Control-Allow-Origin', '*').end();
});
// Port 0 lets the system choose a free port, which `address()` can only tell once the server
// listens.
await new Promise<void>((resolve) => stranger.listen(0, '127.0.0.1', resolve));
afterAll(() => stranger.close());

const { port } = stranger.address() as AddressInfo;
const attempts = { url: `http://127.0.0.1:${port}/secret`, program: '1 + 1' };

/**
 * Tries to send a request and to run code from a text, and returns what has worked. The code runs in a timer, since the
 * debugger's own calls are exempt from the policy.
 */
async function attack({ url, program }: typeof attempts) {
  const isSent = await fetch(url).then(
    () => true,
    () => false,
  );
  const isRun = await new Promise((resolve) => {
    setTimeout(() => {
      try {
        // biome-ignore lint/security/noGlobalEval: this is what must fail
        resolve(globalThis.eval(program) === 2);
      } catch {
        resolve(false);
      }
    });
  });
  return { isSent, isRun };
}
const REFUSED = { isSent: false, isRun: false };

test("page and workers can't contact foreign servers or run foreign code", async () => {
  const client = await startSharedClient();
  const browser = await client.openBrowser();
  const page = await client.openWindow(browser);
  const violations: string[] = [];
  page.on('console', (message) => void (/Content Security/.test(message.text()) && violations.push(message.text())));
  // The animation in the middle of the QR code is drawn in a worker.
  await page.locator('.Auth canvas').first().waitFor();
  // Without this wait, the loop over the workers below could run too early and check none of them.
  await expect.poll(() => page.workers().length).toBeGreaterThanOrEqual(2);
  // This has to come before the attempts, which cause violations themselves.
  expect(violations).toEqual([]);

  expect(await page.evaluate(attack, attempts)).toEqual(REFUSED);
  for (const worker of page.workers()) expect(await worker.evaluate(attack, attempts)).toEqual(REFUSED);
  expect(requests).toEqual([]);
  await browser.close();
});

test('the policy also covers the service worker if the host sends the headers of the build', async () => {
  // A service worker gets its policy from the headers of its own script, not from the page, so the
  // server has to send them here.
  const client = await startSharedClient({ withHeaders: true });
  const browser = await client.openBrowser();
  const page = await client.openWindow(browser);
  await page.locator('.Auth canvas').first().waitFor();
  await expect.poll(() => browser.serviceWorkers().length).toBe(1);
  expect(await browser.serviceWorkers()[0].evaluate(attack, attempts)).toEqual(REFUSED);
  expect(requests).toEqual([]);
  await browser.close();
});

test.each([false, true])('no page of another origin shows the client in a frame (headers: %s)', async (withHeaders) => {
  const client = await startSharedClient({ withHeaders });
  const browser = await client.openBrowser();
  const page = await browser.newPage();
  await page.goto(`http://127.0.0.1:${port}/page`);
  await page.evaluate((url) => {
    const frame = document.createElement('iframe');
    frame.src = url;
    document.body.append(frame);
    // The load event also fires for a frame whose content was refused, so it proves nothing yet
    // about what is shown.
    return new Promise((resolve) => frame.addEventListener('load', resolve));
  }, client.url);

  // Once the client has appeared in a window of its own, the frame has had at least as much time,
  // so its absence there isn't mere slowness. `frames()[0]` is the page itself and `[1]` the
  // frame.
  const ownWindow = await client.openWindow(browser);
  await ownWindow.locator('.Auth').waitFor();
  expect(await page.frames()[1].locator('.Auth').count()).toBe(0);
  await browser.close();
});

test("a page that has opened the client can't control it if the host sends the headers", async () => {
  const client = await startSharedClient({ withHeaders: true });
  const browser = await client.openBrowser();
  const page = await browser.newPage();
  await page.goto(`http://127.0.0.1:${port}/page`);
  const opened = page.waitForEvent('popup');
  const handle = await page.evaluateHandle((url) => window.open(url), client.url);
  await (await opened).locator('.Auth').waitFor();
  // The client is visibly open in its window, yet the opener's handle calls it closed, because the
  // headers cut the link between the two.
  expect(await handle.evaluate((other) => other!.closed)).toBe(true);
  await browser.close();
});
