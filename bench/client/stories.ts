import type { Page } from 'playwright-core';
import { signIn } from '../../test/e2e/client';
import type { Accounts } from './openSubjects';
import { print, printRow, takeTurns } from './report';
import { measureStart, sleep } from './subject';

const RIBBONS = [
  { phone: '+12025550112', people: 5 },
  { phone: '+12025550113', people: 100 },
];
const CLICKS = 5;
const PAUSE_MS = 2000;

/**
 * Measures how soon a video plays with stories of few and of many people, and how often a start asks who has stories.
 */
export async function measureStories({ client, open }: Accounts) {
  const { control } = client.messenger;
  const pages: Page[] = [];
  for (const ribbon of RIBBONS) {
    control.fillRibbon(ribbon);
    const page = await client.openWindow(await client.openBrowser({ viewport: { width: 1280, height: 800 } }));
    await signIn(page, ribbon.phone);
    pages.push(page);
  }
  const delays = await takeTurns(CLICKS, pages, openNextVideo);
  for (const page of pages) await page.close();

  printRow('', ['5 people', '100 people']);
  const [few, many] = print('A video of the ribbon plays after', delays, (delay) => delay);
  console.log(`\nWith 100 people in the ribbon it takes ${(many / few).toFixed(2)} times as long (goal: 1.25).`);

  const large = await open('large');
  const countQuestions = () => control.countRuns({ request: 'stories.GetPeerMaxIDs' });
  const before = countQuestions();
  await measureStart(large);
  await large.settle();
  const count = countQuestions() - before;
  console.log(`A start with 10,000 chats asks ${count} times who has stories (goal: 1, for the rows in view).\n`);
}

/** Opens the first story. Returns the milliseconds from the click to the video's first frame. */
async function openNextVideo(page: Page) {
  await page.bringToFront();
  await page.reload();
  await page.getByRole('button', { name: 'Open Stories' }).first().click();
  await page.locator('.RibbonPeer').first().waitFor();
  await sleep(PAUSE_MS);
  const delay = await page.evaluate<number>(PLAY_FIRST);
  // After this pause the story counts as seen, and its author moves to the end of the list.
  await sleep(PAUSE_MS);
  return delay;
}

const PLAY_FIRST = `new Promise((resolve) => {
  const startedAt = performance.now();
  document.querySelector('.RibbonPeer').click();
  requestAnimationFrame(function look() {
    const video = document.querySelector('#StoryViewer .Story video');
    if (video) video.requestVideoFrameCallback((time) => resolve(time - startedAt));
    else requestAnimationFrame(look);
  });
})`;
