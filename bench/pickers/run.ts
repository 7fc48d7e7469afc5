/*
 * Opens, scrolls and closes the sticker picker with 5 and with 200 sets in turn and compares the
 * two. After some rounds to warm up it reads the heap, gathers 20 openings per number of sets and
 * reads the heap again. It prints the medians, the ratio of the opening times and the growth of
 * the heap next to their goals; missing a goal doesn't make the run fail.
 */
import type { CDPSession, Page } from 'playwright-core';
import { withBrowser, withReleasePage } from '../support/browser';

const STICKERS_IN_SET = 50;
const FEW_SETS = 5;
const MANY_SETS = 200;
const WARM_ROUNDS = 5;
const ROUNDS = 20;
/** How many times as long the picker may take to open with many sets. */
const OPENING_GOAL = 1.25;
const HEAP_GOAL_PERCENT = 5;

/** How the sticker picker copes with many sets. */
export async function run() {
  await withReleasePage('bench/pickers/page.html', (url) =>
    withBrowser(async (browser) => {
      const page = await browser.newPage();
      await page.goto(url);
      await page.waitForFunction(`'openPicker' in window`);
      const session = await page.context().newCDPSession(page);

      const openings: Record<number, number[]> = { [FEW_SETS]: [], [MANY_SETS]: [] };
      const frames: Record<number, number[]> = { [FEW_SETS]: [], [MANY_SETS]: [] };
      // The browser compiles code that runs often, which needs memory as well. So this happens before the measurement.
      for (let round = 0; round < WARM_ROUNDS; round++) {
        // The empty callback matters: without one, open leaves out the scrolling, whose code would
        // then stay cold. These rounds also build both accounts, which the page keeps, so they are
        // already part of heapBefore.
        for (const sets of [FEW_SETS, MANY_SETS]) await open(page, sets, () => {});
      }
      const heapBefore = await readHeap(session);
      // Both accounts take turns, so that other programs on the machine slow them down equally.
      for (let round = 0; round < ROUNDS; round++) {
        for (const sets of [FEW_SETS, MANY_SETS]) {
          openings[sets].push(await open(page, sets, (frame) => frames[sets].push(...frame)));
        }
      }
      const heapAfter = await readHeap(session);

      console.table(
        Object.fromEntries(
          [FEW_SETS, MANY_SETS].map((sets) => [
            `${sets} sets of ${STICKERS_IN_SET} stickers`,
            {
              'opens after, ms': round1(quantile(openings[sets], 0.5)),
              'frame of scrolling, ms': round1(quantile(frames[sets], 0.5)),
              'slowest of 20 frames, ms': round1(quantile(frames[sets], 0.95)),
            },
          ]),
        ),
      );
      const ratio = quantile(openings[MANY_SETS], 0.5) / quantile(openings[FEW_SETS], 0.5);
      console.log(`With many sets it opens in ${ratio.toFixed(2)} times the time; the goal is ${OPENING_GOAL}.`);
      const growth = (heapAfter / heapBefore - 1) * 100;
      console.log(
        `After ${ROUNDS * 2} openings the heap has grown by ${growth.toFixed(1)} %; the goal is ${HEAP_GOAL_PERCENT} %.`,
      );
    }),
  );
}

async function open(page: Page, sets: number, onScrolled?: (frames: number[]) => void) {
  const time = await page.evaluate<number>(`openPicker(${sets}, ${STICKERS_IN_SET})`);
  if (onScrolled) onScrolled(await page.evaluate<number[]>('scrollPicker()'));
  await page.evaluate('closePicker()');
  return time;
}

/**
 * Collects garbage first, so that the size covers what is still reachable and not what merely
 * awaits collection.
 */
async function readHeap(session: CDPSession) {
  await session.send('HeapProfiler.collectGarbage');
  return (await session.send('Runtime.getHeapUsage')).usedSize;
}

/**
 * Sorts a copy and takes the value at the rounded-down index: of 20 openings the median is at
 * index 10, and of 1200 frames the 95 % mark is at index 1140. An empty list gives undefined.
 */
function quantile(values: readonly number[], part: number) {
  return values.toSorted((a, b) => a - b)[Math.floor(values.length * part)];
}

function round1(value: number) {
  return Math.round(value * 10) / 10;
}
