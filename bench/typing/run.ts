/*
 * Compares two signed-in browsers that type the same text into the same chat, one with all scripts
 * and one without those of the suggestions. They take turns in each round, and the main thread's
 * time is read before and after the typing. The medians of the counted rounds give the cost of a
 * key and the ratio between the two.
 */
import type { BrowserContext, CDPSession } from 'playwright-core';
import { findInput, openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';

const ROUNDS = 5;
const KEY_INTERVAL_MS = 60;
const TEXT = 'Tomorrow at ten: @clara brings the bread, @ben the cheese :) and I look for a :table in the shade. ';
const REST_MS = 1000;

/** Cost of a key in the message input with suggestions of names, emoji and stickers, and without them. */
export async function run() {
  const client = await startClient('bench-typing');
  const subjects = await Promise.all(
    [true, false].map(async (isOffered) => {
      // Requests that go through a service worker could bypass the route set below, so both
      // browsers block such workers.
      const browser = await client.openBrowser({ serviceWorkers: 'block' });
      // Must come before the window opens, since the route can't take back a script that has
      // loaded.
      if (!isOffered) await keepOffersAway(browser);
      const page = await client.openWindow(browser);
      await signIn(page);
      await openChat(page, 'Garden Project');
      return { page, session: await browser.newCDPSession(page), times: [] as number[] };
    }),
  );

  // The first round only loads everything that is needed, and isn't counted.
  for (let round = 0; round <= ROUNDS; round++) {
    for (const { page, session, times } of subjects) {
      await page.bringToFront();
      await findInput(page).click();
      await page.waitForTimeout(REST_MS);
      const before = await readThreadTime(session);
      await page.keyboard.type(TEXT, { delay: KEY_INTERVAL_MS });
      // Work that the last keys put off still counts, because the second reading comes after this
      // rest.
      await page.waitForTimeout(REST_MS);
      if (round) times.push(((await readThreadTime(session)) - before) / TEXT.length);
      await page.keyboard.press('ControlOrMeta+A');
      await page.keyboard.press('Delete');
    }
  }
  await client.stop();

  // With five counted rounds, index 2 is the middle one.
  const [offered, plain] = subjects.map(({ times }) => times.sort((a, b) => a - b)[Math.floor(ROUNDS / 2)]);
  console.log(`Main thread for one key: ${offered.toFixed(2)} ms with offers, ${plain.toFixed(2)} ms without`);
  console.log(`That is ${(offered / plain).toFixed(2)} times as much (goal: 1.25).`);
}

/** Blocks the files with the lists of suggestions. */
async function keepOffersAway(browser: BrowserContext) {
  await browser.route('**/*.js', async (route) => {
    const response = await route.fetch();
    // A script is judged by its contents, not its address: one mention of either name is enough to
    // abort it.
    const isWanted = !/MentionTooltip|BotCommandTooltip/.test(await response.text());
    await (isWanted ? route.fulfill({ response }) : route.abort());
  });
}

async function readThreadTime(session: CDPSession) {
  await session.send('Performance.enable');
  const { metrics } = await session.send('Performance.getMetrics');
  // The metric is in seconds.
  return metrics.find(({ name }) => name === 'ThreadTime')!.value * 1000;
}
