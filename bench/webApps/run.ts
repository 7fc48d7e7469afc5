import type { CDPSession, Page } from 'playwright-core';
import { openChat } from '../../test/e2e/chats';
import { signIn, startClient } from '../../test/e2e/client';
import { readThreadTime, sleep } from '../client/subject';

const BOT = 'Harbour Tables';
const OPENINGS = 20;
/** After this many openings, the browser has compiled most of their code, which also takes memory. */
const WARM_UP_OPENINGS = 20;
const ROUNDS = 9;
const EVENTS = 400;
const EVENT_PAUSE_MS = 5;
const REST_MS = 1000;
/** The time after which an open page would ask the server for a longer session. */
const PROLONG_MS = 46_000;

const BUTTON = { is_visible: true, is_active: true, text: 'Pay', color: '#b3541e', text_color: '#ffffff' };

/** Cost of web apps: one that repeats the same event 200 times a second, and memory that remains after 20 openings. */
export async function run() {
  const client = await startClient('bench-web-apps');
  const browser = await client.openBrowser({ viewport: { width: 1280, height: 800 } });
  const page = await browser.newPage();
  // With another host name than the bot's page, the browser runs that page in a process of its own.
  await page.goto(client.url.replace('127.0.0.1', 'localhost'));
  await signIn(page);
  const session = await browser.newCDPSession(page);
  await session.send('Performance.enable');
  await openChat(page, BOT);

  await open(page);
  const [repeated, unknown] = await measureEvents(page, session);
  await close(page);
  console.log(
    `The same main button, 200 times a second, costs ${(repeated / unknown).toFixed(2)} times as much as events ` +
      'that nobody knows (goal: 1.5).',
  );

  const countRequests = () => client.messenger.control.countRuns({ request: 'messages.ProlongWebView' });
  const requestsBefore = countRequests();
  await openOften(page, WARM_UP_OPENINGS);
  const before = await readHeap(session);
  await openOften(page, OPENINGS);
  const after = await readHeap(session);
  await sleep(PROLONG_MS);
  console.log(`${OPENINGS} openings leave ${((after / before - 1) * 100).toFixed(1)} % more on the heap (goal: 5 %),`);
  console.log(`and ${countRequests() - requestsBefore} timers that ask for a longer session (goal: none).`);
  await client.stop();
}

async function openOften(page: Page, times: number) {
  for (let i = 0; i < times; i++) {
    await open(page);
    await close(page);
  }
}

async function open(page: Page) {
  await page.getByRole('button', { name: 'Book', exact: true }).click();
  await page.frameLocator('.web-app-frame').getByRole('button', { name: 'Book the table' }).waitFor();
}

async function close(page: Page) {
  await page.getByRole('dialog', { name: BOT }).getByRole('button', { name: 'Close' }).click();
  await page.locator('.web-app-frame').waitFor({ state: 'detached' });
}

/**
 * Main-thread milliseconds for both kinds of events. They take turns, so that other programs slow them down equally.
 */
async function measureEvents(page: Page, session: CDPSession) {
  const kinds = ['web_app_setup_main_button', 'web_app_unheard_of_button'];
  for (const kind of kinds) await sendMany(page, kind);

  const times: number[][] = kinds.map(() => []);
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, kind] of kinds.entries()) {
      const before = await readThreadTime(session);
      await sendMany(page, kind);
      times[index].push((await readThreadTime(session)) - before);
    }
  }
  return times.map((values) => values.sort((a, b) => a - b)[ROUNDS >> 1]);
}

async function sendMany(page: Page, eventType: string) {
  const text = JSON.stringify({ eventType, eventData: BUTTON });
  const frame = page.frames().find((one) => one.parentFrame())!;
  await frame.evaluate(`new Promise((resolve) => {
    let count = 0;
    const timer = setInterval(() => {
      parent.postMessage(${JSON.stringify(text)}, '*');
      if (++count < ${EVENTS}) return;
      clearInterval(timer);
      resolve();
    }, ${EVENT_PAUSE_MS});
  })`);
  await sleep(REST_MS);
}

async function readHeap(session: CDPSession) {
  await sleep(REST_MS);
  await session.send('HeapProfiler.collectGarbage');
  return (await session.send('Runtime.getHeapUsage')).usedSize;
}
