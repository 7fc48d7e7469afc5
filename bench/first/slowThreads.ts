import { execFile } from 'node:child_process';
import { readdir, readFile } from 'node:fs/promises';
import { promisify } from 'node:util';

const PERIOD_NS = 6_000_000;
const LOOK_EVERY_MS = 20;
const WORKER_THREADS = /^(DedicatedWorker|ServiceWorker)/;

/**
 * Gives each thread of a browser that runs scripts only a part of a processor, which browsers themselves offer for pages alone. Needs
 * Linux and the rights of root. Returns a function that stops looking for new threads.
 */
export function slowDownThreads(times: number) {
  const slowed = new Set<string>();
  const runtime = Math.round(PERIOD_NS / times);
  const options = [
    '--deadline',
    '--reset-on-fork',
    '--sched-runtime',
    `${runtime}`,
    '--sched-deadline',
    `${PERIOD_NS}`,
  ];

  async function look() {
    for (const thread of await listThreads()) {
      if (slowed.has(thread)) continue;
      slowed.add(thread);
      const isDone = promisify(execFile)('chrt', [...options, '--sched-period', `${PERIOD_NS}`, '--pid', '0', thread]);
      // Short-lived threads may have ended.
      await isDone.catch(() => {});
    }
  }
  let isStopped = false;
  const keepLooking = async () => {
    while (!isStopped) {
      await look();
      await new Promise((resolve) => setTimeout(resolve, LOOK_EVERY_MS));
    }
  };
  void keepLooking();
  return () => {
    isStopped = true;
  };
}

/** Lists the threads of pages, of their workers and of service workers in the browsers that this process has started. */
async function listThreads() {
  const pids = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const parents = new Map(await Promise.all(pids.map(async (pid) => [pid, await readParent(pid)] as const)));
  const isOwn = (pid: string | undefined): boolean =>
    pid !== undefined && (pid === String(process.pid) || isOwn(parents.get(pid)));
  return (await Promise.all(pids.filter(isOwn).map(listScriptThreads))).flat();
}

async function readParent(pid: string) {
  // The name of the program may contain blanks and brackets.
  const stat = await read(`/proc/${pid}/stat`);
  return stat.slice(stat.lastIndexOf(')')).split(' ')[2];
}

async function listScriptThreads(pid: string) {
  if (!(await read(`/proc/${pid}/cmdline`)).includes('--type=renderer')) return [];
  const threads = await readdir(`/proc/${pid}/task`).catch(() => []);
  const names = await Promise.all(threads.map((id) => read(`/proc/${pid}/task/${id}/comm`)));
  return threads.filter((id, index) => id === pid || WORKER_THREADS.test(names[index]));
}

/** Returns nothing if the process has ended. */
const read = (path: string) => readFile(path, 'utf8').catch(() => '');
