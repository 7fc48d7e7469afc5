/*
 * Tests how the pool replaces a worker that never answers or gets stuck on a file. A fake `Worker`
 * class records what it is sent and stays silent until a test dispatches messages from it, while
 * fake timers move the pool's waits forward. Instances add themselves to `workers` in order of
 * creation, so a replacement comes after the worker that it replaces.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { MessageToWorker } from './messages';

let workers: SilentWorker[] = [];
let getMediaWorkerPool: typeof import('./mediaWorkerPool').getMediaWorkerPool;

/** Behaves like a worker whose script could not be loaded. */
class SilentWorker extends EventTarget {
  readonly received: MessageToWorker[] = [];

  readonly postMessage = (message: MessageToWorker) => void this.received.push(message);

  readonly terminate = vi.fn();

  constructor() {
    super();
    workers.push(this);
  }

  answerAll() {
    for (const call of this.received) {
      if (call.type !== 'callMethod') continue;
      const { messageId } = call;
      this.dispatchEvent(Object.assign(new Event('message'), { data: { type: 'methodResponse', messageId } }));
    }
  }
}

beforeEach(async () => {
  workers = [];
  // The module keeps its pool in a variable, so without a fresh import the second test would get
  // the first test's worker.
  vi.resetModules();
  ({ getMediaWorkerPool } = await import('./mediaWorkerPool'));
  vi.useFakeTimers();
  vi.stubGlobal('Worker', SilentWorker);
  vi.stubGlobal('self', { location: { href: 'https://client.example/' } });
  // One core gives a pool of one worker, so a second entry in `workers` must be a replacement.
  vi.stubGlobal('navigator', { hardwareConcurrency: 1 });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a worker that does not finish a file is replaced, and the file is refused', async () => {
  const [{ connector, restartListeners }] = getMediaWorkerPool();
  const restart = vi.fn();
  restartListeners.add(restart);
  const lost = connector.request({ name: 'rlottie:destroy', args: ['1'] });
  const [first] = workers;
  const say = (type: string, update?: string) =>
    first.dispatchEvent(Object.assign(new Event('message'), { data: { type, update } }));

  say('update', 'fingerprint of a slow file');
  vi.advanceTimersByTime(4000);
  say('methodResponse');
  vi.advanceTimersByTime(100_000);
  expect(workers).toHaveLength(1);

  say('update', 'fingerprint of an endless file');
  // The checks after 1 to 4 seconds only count. The fifth exceeds the limit of 4 and replaces the
  // worker.
  vi.advanceTimersByTime(6000);
  expect(first.terminate).toHaveBeenCalled();
  expect(restart).toHaveBeenCalledOnce();
  expect(workers[1].received).toMatchObject([{ name: 'refuseFile', args: ['fingerprint of an endless file'] }]);
  // No response carried the id of this call, so it must be settled by abandoning it.
  await lost;
});

test('the calls to a worker that never answers are repeated by a new one, which stays once it answers', async () => {
  const [{ connector }] = getMediaWorkerPool();
  const done = Promise.all(['1', '2'].map((id) => connector.request({ name: 'rlottie:destroy', args: [id] })));
  vi.advanceTimersByTime(10_000);
  expect(workers).toHaveLength(2);
  expect(workers[0].terminate).toHaveBeenCalled();

  workers[1].answerAll();
  await done;
  void connector.request({ name: 'rlottie:destroy', args: ['3'] });
  // This passes the next wait of 20 seconds, which now finds nothing unanswered.
  vi.advanceTimersByTime(100_000);
  expect(workers).toHaveLength(2);
  // Two repeated calls and the third one.
  expect(workers[1].received).toHaveLength(3);
});
