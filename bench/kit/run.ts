/*
 * Loads the grid page in three variants, one after the other so that they don't compete for the
 * machine, and prints the frame rate and the load of the main thread for each. measure warms a
 * page up, then counts frames while a scroll gesture runs, between two readings of the task time.
 */
import type { Browser } from 'playwright-core';
import { withBrowser, withReleasePage } from '../support/browser';

const PAGES = {
  'empty page': '',
  'stickers, each on its canvas': '?grid=own',
  'stickers on one canvas': '?grid=shared',
};
const WARM_UP_MS = 4000;
const DURATION_MS = 6000;
const SCROLL_SPEED = 500; // px per second

/** How smoothly a grid of 200 stickers scrolls while the 40 in view play, compared with an empty page. */
export async function run() {
  await withReleasePage('bench/kit/page.html', (url) =>
    withBrowser(async (browser) => {
      const rows: Record<string, { 'frames per second': number; 'main thread busy, %': number }> = {};
      for (const [name, query] of Object.entries(PAGES)) rows[name] = await measure(browser, url + query);
      console.table(rows);
    }),
  );
}

async function measure(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
  await page.goto(url);
  await page.waitForTimeout(WARM_UP_MS);

  const session = await page.context().newCDPSession(page);
  // With thread ticks, other programs on the machine don't add to the time.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const readTaskTime = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    // TaskDuration comes in seconds. If it grows by 1.5 s within the 6000 ms, the table shows 25
    // %.
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  };

  const before = await readTaskTime();
  // Not awaited yet, because the frames must be counted while it runs. It moves by 500 * 6000 /
  // 1000 / 2 = 1500 px, which fits into the 1516 px that the grid can scroll.
  const scroll = session.send('Input.synthesizeScrollGesture', {
    x: 300,
    y: 200,
    yDistance: (-SCROLL_SPEED * DURATION_MS) / 1000 / 2,
    speed: SCROLL_SPEED,
    gestureSourceType: 'mouse',
  });
  const framesPerSecond = await page.evaluate<number>(`countFramesPerSecond(${DURATION_MS})`);
  const busyTime = (await readTaskTime()) - before;
  await scroll;
  await page.close();
  return {
    'frames per second': Number(framesPerSecond.toFixed(1)),
    'main thread busy, %': Math.round((busyTime / DURATION_MS) * 100),
  };
}
