/*
 * Measures how long a new user waits on a slow phone and line, from opening the client through
 * signing in and the chat list to a first picture. It starts a local messenger, puts its ports
 * behind one shared SlowLine, then builds a client per checkout with those ports and serves it
 * over the same line. Rounds alternate between the clients, each in a fresh browser that
 * startOnPhone drives. Answers and steps go into one list of events, printed for the first round,
 * while the times of all rounds end in a table per checkout.
 */
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, writeFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from 'playwright-core';
import { startLocalServer } from '../../localServer';
import { CHROMIUM_ARGS, root } from '../../scripts/packages.mjs';
import { type LineSpeed, SlowLine } from './slowLine';
import { slowDownThreads } from './slowThreads';

/** A cheap phone in a village. */
const SPEED: LineSpeed = { downKbits: 400, upKbits: 200, roundTripMs: 150 };
/**
 * slowDownThreads divides its period of 6 ms by this, so a script thread gets 1 ms of processor
 * time in every 6 ms.
 */
const SLOWDOWN = 6;
const PHONE = {
  userAgent:
    'Mozilla/5.0 (Linux; Android 13) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Mobile Safari/537.36',
  viewport: { width: 360, height: 740 },
  hasTouch: true,
  isMobile: true,
  deviceScaleFactor: 2,
};
const USER = { phone: '+12025550101', code: '50101' };
/** Its newest messages include a picture. */
const CHAT = 'Harbour News';
/**
 * An image that failed to load also counts as complete, but its naturalWidth is 0, so both are
 * checked.
 */
const PICTURE_IS_SHOWN = `Array.from(document.querySelectorAll('.Message img.full-media')).some(
  ({ complete, naturalWidth }) => complete && naturalWidth > 0
)`;
const LOOK_EVERY_MS = 50;
const PATIENCE_MS = 180_000;
const TYPES: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.webmanifest': 'application/manifest+json',
  '.woff2': 'font/woff2',
};

/**
 * Both values count from the start of a run; they aren't differences to the step before.
 */
type Row = { seconds: number; kb: number };
/** What happened in a run: a step of the user, or an answer to a request for a file or to the messenger. */
type Event = { at: number; text: string };

/** A new phone signs in and opens a chat, step by step: -- first [RUNS] [OTHER_CHECKOUT] compares with another version */
export async function run([runs = '1', ...checkouts]: string[]) {
  // Each run puts a new array here. noteEvent reads the variable at each call, so the servers that
  // were given noteFile once still write into the current list.
  let events: Event[] = [];
  const noteEvent = (text: string) => void events.push({ at: Date.now(), text });
  const noteFile = (name: string, { length }: Buffer) => noteEvent(`${name}  ${(length / 1000).toFixed(1)} KB`);
  const messenger = await startLocalServer({ ports: 'free', log: () => {}, noteAnswer: noteFile });
  const line = new SlowLine(SPEED);
  const { profile } = messenger;
  // The ports of the data centres are swapped for ports of the line before any build, because the
  // build takes the profile in and the client must connect through the line.
  const dataCentres = await Promise.all(
    profile.dataCentres.map(async (one) => ({ ...one, port: await line.leadTo(one.port!) })),
  );
  const clients = [];
  for (const checkout of [root, ...checkouts.map((path) => resolve(path))]) {
    const port = await serve(buildClient(checkout, { ...profile, dataCentres }), noteFile);
    clients.push({ checkout, url: `http://127.0.0.1:${await line.leadTo(port)}/`, rows: new Map<string, Row[]>() });
  }

  // The clients take turns, since other programs may need the machine for a while.
  for (let round = 0; round < Number(runs); round++) {
    for (const { checkout, url, rows } of clients) {
      events = [];
      for (const [step, row] of await startOnPhone(url, line, (step) => noteEvent(`--- ${step}`))) {
        rows.set(step, [...(rows.get(step) ?? []), row]);
      }
      if (!round) {
        console.log(`\n${checkout}: what was asked for, and when`);
        for (const { at, text } of events)
          console.log(`${((at - events[0].at) / 1000).toFixed(1).padStart(5)}  ${text}`);
      }
    }
  }
  for (const { checkout, rows } of clients) {
    console.log(`\n${checkout}: seconds from the first byte, and KB until then`);
    console.table(Object.fromEntries(Array.from(rows, ([step, all]) => [step, describe(all)])));
  }
  line.close();
  await messenger.stop();
}

/** Signs in like a person who always presses as soon as it is possible. */
async function startOnPhone(url: string, line: SlowLine, onStep: (step: string) => void) {
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args: CHROMIUM_ARGS });
  const stopSlowing = slowDownThreads(SLOWDOWN);
  const page = await (await browser.newContext(PHONE)).newPage();
  page.setDefaultTimeout(PATIENCE_MS);

  const steps = new Map<string, Row>();
  // The counter of the line runs on over all rounds and clients, so each run subtracts the value
  // at which it started.
  const bytesBefore = line.receivedBytes;
  let firstByteAt = 0;
  const note = (step: string) => {
    onStep(step);
    steps.set(step, { seconds: (Date.now() - firstByteAt) / 1000, kb: (line.receivedBytes - bytesBefore) / 1000 });
  };

  // Playwright itself looks only twice a second.
  const see = async (step: string, condition: string) => {
    while (!(await page.evaluate(condition))) await page.waitForTimeout(LOOK_EVERY_MS);
    note(step);
  };
  // The selector lands between single quotes, so it may itself contain double quotes only.
  const seeElement = (step: string, selector: string) => see(step, `Boolean(document.querySelector('${selector}'))`);

  // With 'commit' this returns as soon as the answer arrives and the document starts to load.
  // Waiting for the load event would shift the zero of all times.
  await page.goto(url, { waitUntil: 'commit' });
  firstByteAt = Date.now();
  await seeElement('the form for the number', '#sign-in-phone-number');
  await page.locator('#sign-in-phone-number').fill(USER.phone);
  await seeElement('"Next" works', '#auth-phone-number-form [type="submit"]');
  await page.locator('#auth-phone-number-form [type="submit"]').tap();
  await seeElement('the field for the code', '#sign-in-code');
  await page.locator('#sign-in-code').pressSequentially(USER.code);
  await seeElement('the first rows of chats', '.Chat');
  await page.locator('.Chat', { hasText: CHAT }).tap();
  await seeElement("the first chat's messages", '.Message');
  await see('its first picture', PICTURE_IS_SHOWN);

  stopSlowing();
  await browser.close();
  return steps;
}

/**
 * /home/me/app becomes the folder -home-me-app, so builds of several checkouts lie side by side.
 * The profile file is shared and written anew before each build; execFileSync waits for the build
 * and throws if it fails.
 */
function buildClient(checkout: string, profile: object) {
  const folder = join(root, '.cache/bench/first', checkout.replaceAll('/', '-'));
  const profileFile = join(folder, '../profile.json');
  mkdirSync(join(folder, '..'), { recursive: true });
  writeFileSync(profileFile, JSON.stringify(profile));
  console.log(`Building ${checkout} ...`);
  execFileSync('npm', ['run', 'build', '--', `--profile=${profileFile}`, `--out=${folder}`], { cwd: checkout });
  return folder;
}

/**
 * Serves a build like a good host: with the compressed files that lie there, or else compressed on the way. Browsers
 * needn't load a file again that hasn't changed.
 */
async function serve(folder: string, onRequest: (path: string, body: Buffer) => void) {
  const server = createServer(async ({ url = '', headers }, response) => {
    const { pathname } = new URL(url, 'http://localhost');
    const path = join(folder, pathname === '/' ? 'index.html' : pathname);
    const content = await readFile(path).catch(() => undefined);
    if (!content) return void response.writeHead(404).end();

    const type = TYPES[extname(path)] ?? 'application/octet-stream';
    const tag = `"${content.length}"`;
    const isKnown = headers['if-none-match'] === tag;
    const compressed = await readFile(`${path}.br`).catch(() => undefined);
    // A .br file next to the original wins. Without one, woff2 fonts, which are compressed
    // already, and files of unknown type go out as they are, and the rest is gzipped.
    const encoding = compressed ? 'br' : /woff2|octet/.test(type) ? undefined : 'gzip';
    const body = isKnown ? Buffer.alloc(0) : (compressed ?? (encoding ? gzipSync(content) : content));
    onRequest(pathname, body);
    response.writeHead(isKnown ? 304 : 200, {
      'Content-Type': type,
      'Cache-Control': 'no-cache',
      ETag: tag,
      ...(encoding && { 'Content-Encoding': encoding }),
    });
    response.end(body);
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return (server.address() as AddressInfo).port;
}

/**
 * For an even number of runs the median is the upper of the two middle values: of 4 sorted times,
 * the one at index 2. KB come from the first run alone.
 */
function describe(rows: Row[]) {
  const seconds = rows.map((row) => row.seconds).sort((a, b) => a - b);
  return {
    median: seconds[seconds.length >> 1].toFixed(1),
    all: seconds.map((each) => each.toFixed(1)).join(' '),
    KB: Math.round(rows[0].kb),
  };
}
