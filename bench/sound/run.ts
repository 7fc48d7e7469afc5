import type { Page } from 'playwright-core';
import { followLoadedParts, openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';

const PHONE = '+12025550101';
const ROUNDS = 5;
/** In seconds. The recordings have 1 MB and 100 MB. */
const DURATIONS = [63, 6250];
/** The browser's player reads ahead for a while, so only requests until the sound plays are counted. */
const MAX_JUMP_REQUESTS = 5;

/** Audio elements are not in the document, so the page has to remember the last one that has played. */
const REMEMBER_SOUND = `
  const { play } = HTMLMediaElement.prototype;
  HTMLMediaElement.prototype.play = function () {
    window.lastSound = this;
    return play.call(this);
  };
`;

/** How soon short and long recordings play, and how much a jump to the middle loads. */
export async function run() {
  const client = await startClient('bench-sound');
  const page = await client.openWindow(await client.openBrowser());
  await page.addInitScript({ content: REMEMBER_SOUND });
  await page.reload();
  await signIn(page, PHONE);
  await page.evaluate('navigator.serviceWorker.ready.then(() => {})');

  const times: number[][] = DURATIONS.map(() => []);
  const jumps: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, seconds] of DURATIONS.entries()) {
      // Each round uses a new recording, of which nothing is cached.
      client.messenger.control.offerRecording({ phone: PHONE, seconds });
      if (!round && !index) await openChat(page, 'Saved Messages');
      const recording = page.locator('.Audio', { hasText: `${seconds} seconds` }).nth(round);
      await recording.scrollIntoViewIfNeeded();
      const startedAt = await page.evaluate(() => performance.now());
      await recording.getByRole('button', { name: 'Play audio' }).click();
      times[index].push((await waitForSound(page, 0)) - startedAt);
      if (!index) continue;

      const parts = await followLoadedParts(page);
      await recording.getByRole('slider').click();
      await waitForSound(page, seconds / 3);
      jumps.push((await parts.jsonValue()).length);
    }
  }
  await client.stop();

  const [short, long] = times.map((values) => values.sort((a, b) => a - b)[ROUNDS >> 1]);
  console.log(`From the press to the first sound: 1 MB ${short.toFixed(0)} ms, 100 MB ${long.toFixed(0)} ms.`);
  console.log(`The long recording takes ${(long / short).toFixed(2)} times as long (goal: 1.25).`);
  console.log(`A jump to its middle asks for ${Math.max(...jumps)} parts at most (goal: ${MAX_JUMP_REQUESTS}).`);
}

/** Returns the time at which the sound has passed a position. */
function waitForSound(page: Page, position: number) {
  return page.evaluate<number>(`new Promise((resolve) => {
    (function look() {
      const { paused = true, seeking, currentTime } = window.lastSound ?? {};
      if (!paused && !seeking && currentTime > ${position}) resolve(performance.now());
      else requestAnimationFrame(look);
    })();
  })`);
}
