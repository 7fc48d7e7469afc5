import { fileURLToPath } from 'node:url';
import type { BrowserContext, CDPSession, Page } from 'playwright-core';
import { build } from 'vite';
import { median } from './report';

/** A page with chats that is measured: the client with an account, or a bare page to compare it with. */
export type Subject = {
  browser: BrowserContext;
  url: string;
  /** How many times slower than on this machine the page has to run. */
  slowdown?: number;
  /** Lets several people take turns in writing messages. */
  receive(page: Page, count: number, perSecond: number): Promise<unknown>;
  /** Brings a new page into the state in which people leave it all day. */
  arrange?(page: Page): Promise<unknown>;
  /** Resolves when a new page has loaded everything. */
  settle(): Promise<unknown>;
};

type StartTimes = { firstRows: number; openChat: number };
export type Scrolling = { slowFrame: number; largestJump: number };
type Heap = { usedSize: number; backingStorageSize: number };

const MESSAGES = 200;
const MESSAGES_PER_SECOND = 20;
export const SCROLL_MS = 10_000;
const MESSAGES_IN_AN_HOUR = 1800;
const REST_MS = 2000;
const ROUNDS = 5;
/** The part of a chat's row that is clicked. Other things may cover the rest of the row. */
const PICTURE = { x: 30, y: 30 };
const SEARCH_FIELD = '#parlevox-search-input';
const LETTER_PAUSE_MS = 300;

const probe = buildProbe();

export async function measureStart(subject: Subject) {
  const { page, session, close } = await open(subject);
  const times = await page.evaluate<StartTimes>('probe.start');
  const threadTime = await readThreadTime(session);
  await sleep(REST_MS);
  await close();
  return { ...times, threadTime };
}

/** Main-thread time per message. If `perSecond` is high, the page can handle several messages together. */
export async function measureMessage(subject: Subject, count = MESSAGES, perSecond = MESSAGES_PER_SECOND) {
  const { page, session, close } = await openAndSettle(subject);
  const time = await measureArrivals(subject, page, session, count, perSecond);
  await close();
  return time;
}

/** The page also works without messages, and not evenly. So each round with messages is compared with an idle one. */
export async function measureArrivals(
  subject: Subject,
  page: Page,
  session: CDPSession,
  count = MESSAGES,
  perSecond = MESSAGES_PER_SECOND,
) {
  const perRound = count / ROUNDS;
  const measure = async (work: () => Promise<unknown>) => {
    const before = await readThreadTime(session);
    await work();
    await sleep(REST_MS);
    return (await readThreadTime(session)) - before;
  };

  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const idle = await measure(() => sleep((perRound / perSecond) * 1000));
    times.push(((await measure(() => subject.receive(page, perRound, perSecond))) - idle) / perRound);
  }
  return median(times);
}

export async function measureScrolling(subject: Subject, longChat: string) {
  const { page, close } = await openAndSettle(subject);
  const scroll = async (...args: [list: string, row: string, direction: 1 | -1]) => {
    const perSecond = 5;
    const arrivals = subject.receive(page, (SCROLL_MS / 1000) * perSecond, perSecond);
    const result = await page.evaluate<Scrolling>(`probe.scroll(...${JSON.stringify([...args, SCROLL_MS])})`);
    await arrivals;
    return result;
  };
  const list = await scroll('.chat-list', '.row', 1);
  await page.evaluate('probe.findShown(".chat-list").scrollTop = 0');
  await clickChat(page, longChat);
  await sleep(REST_MS);
  const history = await scroll('.MessageList', '.Message', -1);
  await close();
  return { list, history };
}

export async function clickChat(page: Page, name: string) {
  const chat = page.locator('.Chat', { has: page.getByText(name, { exact: true }) });
  await chat.filter({ visible: true }).first().click({ position: PICTURE });
}

/** Milliseconds from a letter in the search field until its results are visible: the median, and the slowest. */
export async function measureTyping(subject: Subject) {
  const { page, close } = await openAndSettle(subject);
  await page.locator(SEARCH_FIELD).click();
  await sleep(REST_MS);
  const times = await page.evaluate<number[]>(`probe.type('${SEARCH_FIELD}', 'person 12', ${LETTER_PAUSE_MS})`);
  await close();
  times.sort((a, b) => a - b);
  return { usual: times[times.length >> 1], slowest: times[times.length - 1] };
}

/** Memory of the page and its workers in megabytes, after as many messages as arrive in an hour. */
export async function measureMemory(subject: Subject) {
  const { page, session, close } = await openAndSettle(subject);
  await subject.receive(page, MESSAGES_IN_AN_HOUR, 100);
  await sleep(REST_MS);
  const bytes = await readMemory(session);
  await close();
  return bytes / 1e6;
}

export async function measureMapCopy(subject: Subject, size: number) {
  const { page, close } = await openAndSettle(subject);
  const duration = await page.evaluate<number>(`probe.measureCopy(${size})`);
  await close();
  return duration;
}

async function open({ browser, url, slowdown }: Subject) {
  const page = await browser.newPage();
  const session = await browser.newCDPSession(page);
  await session.send('Performance.enable');
  if (slowdown) await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.addInitScript({ content: await probe });
  await page.goto(url);
  return {
    page,
    session,
    async close() {
      await page.close({ runBeforeUnload: true });
      // Waits until the page is gone. Otherwise the next page would find it and leave the connection to it.
      await sleep(REST_MS / 2);
    },
  };
}

export async function openAndSettle(subject: Subject) {
  const opened = await open(subject);
  await opened.page.evaluate('probe.start');
  await subject.settle();
  await subject.arrange?.(opened.page);
  return opened;
}

/** The processor time of the page's main thread, in milliseconds. Other programs don't add to it. */
export async function readThreadTime(session: CDPSession) {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'ThreadTime')!.value * 1000;
}

async function readMemory(page: CDPSession) {
  const workerIds: string[] = [];
  const answers = new Map<number, (heap: Heap) => void>();
  page.on('Target.attachedToTarget', ({ sessionId }) => workerIds.push(sessionId));
  page.on('Target.receivedMessageFromTarget', ({ message }) => {
    const { id, result } = JSON.parse(message);
    answers.get(id)?.(result);
  });
  await page.send('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: false });
  await sleep(REST_MS / 2);

  const ask = (sessionId: string, method: string) =>
    new Promise<Heap>((resolve) => {
      const id = answers.size + 1;
      answers.set(id, resolve);
      void page.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method }) });
    });

  await page.send('HeapProfiler.collectGarbage');
  const heaps: Heap[] = [await page.send('Runtime.getHeapUsage')];
  for (const id of workerIds) {
    await ask(id, 'HeapProfiler.collectGarbage');
    heaps.push(await ask(id, 'Runtime.getHeapUsage'));
  }
  return heaps.reduce((sum, { usedSize, backingStorageSize }) => sum + usedSize + backingStorageSize, 0);
}

async function buildProbe() {
  const entry = fileURLToPath(new URL('probe.tsx', import.meta.url));
  const result = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    build: { write: false, lib: { entry, formats: ['iife'], name: 'probe' } },
  });
  const [{ output }] = result as { output: { code: string }[] }[];
  return `${output[0].code}; window.probe = probe;`;
}

export function sleep(ms: number) {
  return new Promise((resolve) => setTimeout(resolve, Math.max(0, ms)));
}
