/*
 * Drives a browser through two measurements and prints them as tables. The first drags over a
 * bench page twice, once with `?empty`, so that the difference between the two rows is what the
 * chart adds to a frame. The second signs in to the client, opens and closes the statistics many
 * times, and compares heap and listeners before and after, so that whatever a visit doesn't
 * release shows up as growth. The goals are only printed, for a person to compare; no result makes
 * the run fail.
 */
import type { Browser, CDPSession, Page } from 'playwright-core';
import { openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';
import { withBrowser, withReleasePage } from '../support/browser';

const DRAG_MS = 10_000;
const STEP = 7;
const WARM_UPS = 10;
const VISITS = 20;
const CHARTS = 11;

/** How smoothly a chart of 12 lines with 2,000 points moves, and what memory visits to the statistics leave. */
export async function run() {
  await withReleasePage('bench/charts/page.html', (url) =>
    withBrowser(async (browser) => {
      console.table({
        'drag on an empty canvas': await measureDrag(browser, `${url}?empty`),
        'drag over twelve lines': await measureDrag(browser, url),
      });
      console.log('Goal: the 99th percentile is at most one frame of the display (16.7 ms) longer.');
    }),
  );
  await measureVisits();
}

async function measureDrag(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: { width: 420, height: 600 } });
  await page.goto(url);
  const place = (await page.locator('.zestly-chart--minimap-slider-inner, #empty').boundingBox())!;
  const x = place.x + place.width / 2;
  const y = place.y + place.height / 2;
  await page.mouse.move(x, y);
  await page.mouse.down();

  // A handle leaves the array in the page, where frames are still being added to it. A plain
  // `evaluate` would copy it at once, while it is still empty.
  const times = await page.evaluateHandle<number[]>('countFrames()');
  const end = Date.now() + DRAG_MS;
  // Time ends the loop, not the number of moves. Each move advances the sine by 0.1, so the
  // pointer swings 70 px to either side about every 63 moves.
  for (let step = 0; Date.now() < end; step += STEP) await page.mouse.move(x + 70 * Math.sin(step / 70), y);
  const sorted = (await times.jsonValue()).sort((a, b) => a - b);
  await page.close();
  // With 600 frames, a share of 0.99 picks index 594, the sixth longest time.
  const percentile = (share: number) => Number(sorted[Math.floor(sorted.length * share)].toFixed(1));
  return { frames: sorted.length, 'median, ms': percentile(0.5), '99th percentile, ms': percentile(0.99) };
}

async function measureVisits() {
  const client = await startClient('bench-charts');
  const page = await client.openWindow(await client.openBrowser({ viewport: { width: 1440, height: 900 } }));
  await signIn(page);
  await openChat(page, 'Winter Sketchbook');
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');

  // The first visits load and compile code that all later ones use again.
  for (let i = 0; i < WARM_UPS; i++) await visitStatistics(page);
  const before = await readState(session);
  for (let i = 0; i < VISITS; i++) await visitStatistics(page);
  const after = await readState(session);
  console.table({ 'before the visits': before, [`after ${VISITS}`]: after });
  console.log('Goal: at most 5 % more.');
  await client.stop();
}

async function visitStatistics(page: Page) {
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Statistics' }).click();
  await page
    .locator('.zestly-chart--container')
    .nth(CHARTS - 1)
    .waitFor();
  await page.locator('#RightColumn').getByRole('button', { name: 'Close' }).click();
  // Without this wait, the next visit could take charts that are just closing for its own.
  await page.locator('.zestly-chart--container').first().waitFor({ state: 'detached' });
}

async function readState(session: CDPSession) {
  await session.send('HeapProfiler.collectGarbage');
  const { metrics } = await session.send('Performance.getMetrics');
  return {
    'heap, MB': Number((metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 1e6).toFixed(1)),
    'listeners on the window': await countListeners(session, 'window'),
    'listeners on the document': await countListeners(session, 'document'),
  };
}

async function countListeners(session: CDPSession, expression: string) {
  const { result } = await session.send('Runtime.evaluate', { expression });
  const { listeners } = await session.send('DOMDebugger.getEventListeners', { objectId: result.objectId! });
  return listeners.length;
}
