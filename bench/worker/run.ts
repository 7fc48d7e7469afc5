/*
 * Measures how much processor time and memory a web worker takes for three steps: loading chats,
 * loading a history and receiving updates. A server thread first reports its profile, which goes
 * to the page as a define, and then creates accounts and writes messages on request. Each
 * measurement opens a page of its own, signs in to a new account, and traces one step after the
 * other. The figures of all rounds end up in one table, with the whole worker beside its library.
 */
import { once } from 'node:events';
import { Worker as Thread } from 'node:worker_threads';
import type { Browser } from 'playwright-core';
import type { ServerProfile } from '../../src/api/kordex';
import { withBrowser, withReleasePage } from '../support/browser';

type Figures = { busyMs: number; longestMs: number; megabytes: number };
type Subject = 'whole' | 'library';
type TellServer = (name: string, argument?: number) => Promise<unknown>;
type TraceEvent = { ph: string; name: string; pid: number; tid: number; tdur?: number; args?: { name?: string } };

const CHATS = 1000;
const PAGES = 10;
const MESSAGES = 20_000;
const UPDATES = 10_000;
/** Each round signs in to two accounts. */
const ROUNDS = 4;

/** Processor time and memory of the client's worker in a large account, compared with its protocol library alone. */
export async function run() {
  const workerData = { chats: CHATS, messages: MESSAGES };
  const thread = new Thread(new URL('./server.mjs', import.meta.url), { workerData });
  // The thread posts its profile unasked once it has started. This message has to be taken before
  // the first request, or tellServer would mistake it for an answer.
  const [profile] = (await once(thread, 'message')) as [ServerProfile];
  // Answers carry no id: the next message from the thread counts as the answer. So calls must not
  // overlap, and the rounds and steps await each other.
  const tellServer = async (name: string, argument?: number) => {
    thread.postMessage([name, argument]);
    const [answer] = await once(thread, 'message');
    return answer;
  };

  const define = { __SERVER_PROFILE__: JSON.stringify(profile) };
  await withReleasePage(
    'bench/worker/page.html',
    (url) =>
      withBrowser(async (browser) => {
        const rounds: Record<Subject, Map<string, Figures>>[] = [];
        for (let round = 0; round < ROUNDS; round++) {
          rounds.push({
            whole: await measure(browser, `${url}#whole`, tellServer),
            library: await measure(browser, `${url}#library`, tellServer),
          });
        }
        print(rounds);
      }),
    define,
  );
  await thread.terminate();
}

async function measure(browser: Browser, url: string, tellServer: TellServer) {
  const page = await browser.newPage();
  // The wait for the worker begins together with the navigation, because the page may start its
  // worker before goto resolves.
  const [worker] = await Promise.all([page.waitForEvent('worker'), page.goto(url)]);
  const ask = (call: string) => worker.evaluate(call);
  // The token becomes part of a source text that the worker evaluates, so JSON.stringify turns it
  // into a quoted literal.
  await ask(`signIn(${JSON.stringify(await tellServer('openAccount'))})`);

  const figures = new Map<string, Figures>();
  // The order matters: loadHistory needs the long chat that loadChats finds. It is also the order
  // of the table's rows, since a Map keeps the order of insertion.
  const steps: [string, () => Promise<unknown>][] = [
    ['1,000 chats', () => ask(`loadChats(${PAGES})`)],
    ['60 messages', () => ask('loadHistory()')],
    ['10,000 updates', () => Promise.all([tellServer('write', UPDATES), ask(`receive(${UPDATES})`)])],
  ];
  for (const [name, step] of steps) {
    await browser.startTracing(page, { categories: ['toplevel'] });
    await step();
    // The trace stops before readHeap runs, so the garbage collection that readHeap forces doesn't
    // count as work of the step.
    figures.set(name, { ...readTasks(await browser.stopTracing()), megabytes: await readHeap(browser) });
  }
  // readHeap takes the first worker it finds in the browser, so this one has to be gone before the
  // next measurement.
  await page.close();
  return figures;
}

function print(rounds: Record<Subject, Map<string, Figures>>[]) {
  console.log('Processor time in the worker\n');
  console.log('                    Whole   Library   Longest task   Memory (library)');
  for (const name of rounds[0].whole.keys()) {
    const all = (subject: Subject, figure: keyof Figures) => rounds.map((round) => round[subject].get(name)![figure]);
    // Other programs on the machine only add to the time, so the best result is the most exact one.
    const best = (subject: Subject, figure: keyof Figures) => Math.min(...all(subject, figure));
    // Times and memory are the lowest of all rounds, but the longest task is the highest: rounds
    // with 30, 42, 35 and 31 ms print 42 ms.
    const cells = [
      `${best('whole', 'busyMs').toFixed()} ms`.padStart(9),
      `${best('library', 'busyMs').toFixed()} ms`.padStart(9),
      `${Math.max(...all('whole', 'longestMs')).toFixed()} ms`.padStart(14),
      `${best('whole', 'megabytes').toFixed(1)} MB (${best('library', 'megabytes').toFixed(1)})`.padStart(18),
    ];
    console.log(name.padEnd(16) + cells.join(' '));
  }
}

/** Reads the processor time of the worker's tasks, to which other programs and waiting don't add. */
function readTasks(trace: Buffer) {
  const { traceEvents } = JSON.parse(trace.toString()) as { traceEvents: TraceEvent[] };
  // The trace covers several processes and threads. The event that names the worker's thread gives
  // the pid and tid by which its tasks are picked out.
  const { pid, tid } = traceEvents.find(({ args }) => args?.name === 'DedicatedWorker thread')!;
  const tasks = traceEvents
    .filter((event) => event.name === 'ThreadControllerImpl::RunTask' && event.pid === pid && event.tid === tid)
    .map(({ tdur = 0 }) => tdur / 1000);
  return { busyMs: tasks.reduce((sum, ms) => sum + ms, 0), longestMs: Math.max(...tasks) };
}

/** The worker's memory after garbage collection, in megabytes. */
async function readHeap(browser: Browser): Promise<number> {
  const session = await browser.newBrowserCDPSession();
  const { targetInfos } = await session.send('Target.getTargets');
  const { targetId } = targetInfos.find(({ type }) => type === 'worker')!;
  // Without the flatten option, the worker gets no session object of its own. Commands travel as
  // JSON text inside Target.sendMessageToTarget, and answers come back the same way.
  const { sessionId } = await session.send('Target.attachToTarget', { targetId });
  const askWorker = (id: number, method: string) =>
    new Promise<{ usedSize: number }>((resolve) => {
      // Each listener stays until the session is detached and sees all messages, so the two
      // requests need different ids.
      session.on('Target.receivedMessageFromTarget', ({ message }) => {
        const answer = JSON.parse(message);
        if (answer.id === id) resolve(answer.result);
      });
      void session.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method }) });
    });
  await askWorker(1, 'HeapProfiler.collectGarbage');
  const { usedSize } = await askWorker(2, 'Runtime.getHeapUsage');
  await session.detach();
  return usedSize / 1e6;
}
