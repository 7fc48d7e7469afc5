import type { Browser } from 'playwright-core';
import { withBrowser, withReleasePage } from '../support/browser';

const DRAG_MS = 10_000;
const STEP = 7;

/** How smoothly the window moves over 12 lines of 2,000 points, beside the same drag on an empty canvas. */
export async function run() {
  await withReleasePage('bench/charts/page.html', (url) =>
    withBrowser(async (browser) => {
      console.table({
        'empty canvas': await measureDrag(browser, `${url}?empty`),
        'twelve lines': await measureDrag(browser, url),
      });
      console.log('Goal: the 99th percentile is at most one frame of the display (16.7 ms) longer.');
    }),
  );
}

async function measureDrag(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: { width: 420, height: 600 } });
  await page.goto(url);
  await page.locator('canvas').first().waitFor();
  // Over the middle of the minimap, which lies below the plot.
  const inner = await page
    .locator('.zestly-chart--minimap-slider-inner')
    .boundingBox({ timeout: 1000 })
    .catch(() => null);
  const y = inner ? inner.y + inner.height / 2 : 300;
  const center = inner ? inner.x + inner.width / 2 : 200;
  await page.mouse.move(center, y);
  await page.mouse.down();

  const times = await page.evaluateHandle<number[]>('countFrames()');
  const end = Date.now() + DRAG_MS;
  for (let step = 0; Date.now() < end; step += STEP) await page.mouse.move(center + 70 * Math.sin(step / 70), y);
  const sorted = (await times.jsonValue()).sort((a, b) => a - b);
  await page.close();
  const percentile = (share: number) => Number(sorted[Math.floor(sorted.length * share)].toFixed(1));
  return { frames: sorted.length, 'median, ms': percentile(0.5), '99th percentile, ms': percentile(0.99) };
}
