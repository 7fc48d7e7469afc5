/*
 * Runs a server in a thread of its own and lets the worker of a page, reached through ask, talk to
 * it. First come the start with a new and with a stored key and a count of small requests. Then 64
 * MiB are transferred in both directions, next to the ciphers alone and a plain socket. Last comes
 * a download of 1 GiB while the memory of the renderers is sampled. offerFile has to set the size
 * before the downloads that use it.
 */
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { setTimeout } from 'node:timers/promises';
import { Worker as Thread } from 'node:worker_threads';
import type { Browser } from 'playwright-core';
import type { ServerProfile } from '../../src/api/kordex';
import type { SessionData } from '../../src/shared/types';
import { withBrowser, withReleasePage } from '../support/browser';
import { openUnwatchedPage } from '../support/unwatchedPage';

type Server = { profile: ServerProfile; controlPort: number; plainPort: number };

const PHONE = '12025550101';
const MIB = 2 ** 20;
const TRANSFER_BYTES = 64 * MIB;
const LARGE_BYTES = 1024 * MIB;
const MEMORY_LIMIT = 16 * MIB;
const ROUNDS = 3;

/** Speed of the protocol library in a worker, compared with its ciphers alone and with a bare socket. */
export async function run() {
  const thread = new Thread(new URL('./server.mjs', import.meta.url));
  const [server] = (await once(thread, 'message')) as [Server];
  const define = { __SERVER_PROFILE__: JSON.stringify(server.profile) };
  const use = (url: string) => withBrowser((browser) => measure(browser, url, server, thread));
  await withReleasePage('bench/protocol/page.html', use, define);
  await thread.terminate();
}

async function measure(browser: Browser, url: string, { controlPort, plainPort }: Server, thread: Thread) {
  const offerFile = (size: number) => {
    const body = JSON.stringify({ phone: PHONE, size });
    return fetch(`http://127.0.0.1:${controlPort}/offerFile`, { method: 'POST', body });
  };

  // ask reads this variable at each call, so it reaches the new page after the reassignment. The
  // second page is handed the session from the first, so that its start can be timed with a stored
  // key.
  let page = await openUnwatchedPage(browser, url, 'ask');
  /** Calls a function of the worker. */
  const ask = <Result = number>(name: string, ...args: unknown[]) => page.call<Result>('ask', name, ...args);
  const withNewKey = await ask('connect');
  const session = await ask<SessionData>('signIn', PHONE);
  await page.close();
  page = await openUnwatchedPage(browser, url, 'ask');
  const withStoredKey = await ask('connect', session);
  console.log(`Start to first answer      ${withNewKey.toFixed()} ms, with a stored key ${withStoredKey.toFixed()} ms`);
  console.log(`Small requests             ${await ask('countRequests')} a second\n`);

  await offerFile(TRANSFER_BYTES);
  console.log('64 MB, in MB/s             Transfer   Our ciphers   Library ciphers   Plain socket');
  for (const direction of ['down', 'up']) {
    const rounds: number[][] = [];
    const serverShares: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      // Given an earlier reading, eventLoopUtilization covers just the time since then, here one
      // transfer, as a share from 0 to 1.
      const before = thread.performance.eventLoopUtilization();
      const transfer = await (direction === 'down' ? ask('download') : ask('upload', TRANSFER_BYTES));
      serverShares.push(thread.performance.eventLoopUtilization(before).utilization);
      rounds.push([
        transfer,
        await ask('runCiphers', direction, TRANSFER_BYTES, 'ours'),
        await ask('runCiphers', direction, TRANSFER_BYTES, 'library'),
        await ask('transferPlainly', direction, TRANSFER_BYTES, plainPort),
      ]);
    }
    // Takes the shortest time of each column over the rounds, as other load on the machine tends
    // to add time: 900, 850 and 870 ms give 850.
    const best = rounds[0].map((_, i) => Math.min(...rounds.map((times) => times[i])));
    console.log(direction.padEnd(22) + best.map((ms) => toSpeed(TRANSFER_BYTES, ms).padStart(9)).join('      '));

    const [transfer, ciphers, library, socket] = best;
    // Turns times into a share of speed: if the ciphers alone need 400 ms and the transfer 800 ms,
    // the transfer reaches 50 % of their speed.
    const share = (limit: number) => `${((100 * limit) / transfer).toFixed()} %`;
    console.log(
      `  ${share(library)} of the library's ciphers, ${share(ciphers)} of ours, ${share(ciphers + socket)} of ours`,
    );
    console.log('  and the socket one after the other: both need the thread of the worker');
    console.log(
      `  The server's own thread was busy for up to ${(100 * Math.max(...serverShares)).toFixed()} % of the time`,
    );
  }

  await offerFile(LARGE_BYTES);
  const readMemory = await watchMemory(browser);
  const before = readMemory();
  let most = before;
  let isOver = false;
  // finally sets the flag after a failure as well, so the loop below doesn't depend on success to
  // end.
  const download = ask('download', MEMORY_LIMIT).finally(() => {
    isOver = true;
  });
  while (!isOver) {
    await setTimeout(200);
    most = Math.max(most, readMemory());
  }
  const speed = toSpeed(LARGE_BYTES, await download);
  const growth = ((most - before) / MIB).toFixed();
  console.log(`\n1 GB into a file           ${speed} MB/s, with at most ${growth} MB more memory on the way`);
}

/**
 * Bytes per millisecond divided by 1000 are MB/s: 67,108,864 bytes in 500 ms give 134.
 */
const toSpeed = (bytes: number, ms: number) => (bytes / 1e3 / ms).toFixed();

/** Returns a function that reads the memory of the browser's pages and their workers, in bytes. */
async function watchMemory(browser: Browser): Promise<() => number> {
  const session = await browser.newBrowserCDPSession();
  const { processInfo } = await session.send('SystemInfo.getProcessInfo');
  // The ids are read once, so renderers that start later aren't counted, and the page must be open
  // before this.
  const ids = processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id);
  return () => {
    // ps reports rss in units of 1024 bytes, with one line per process and, because of the = sign,
    // no header.
    const sizes = execFileSync('ps', ['-o', 'rss=', '-p', ids.join(',')], { encoding: 'utf8' });
    return sizes
      .trim()
      .split('\n')
      .reduce((sum, size) => sum + Number(size) * 1024, 0);
  };
}
