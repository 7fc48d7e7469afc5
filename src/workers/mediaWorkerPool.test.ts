import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getMediaWorkerPool } from './mediaWorkerPool';
import type { MessageToWorker } from './messages';

const workers: SilentWorker[] = [];

/** What the page has of a worker whose script was lost on the way. */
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

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', SilentWorker);
  vi.stubGlobal('self', { location: { href: 'https://client.example/' } });
  vi.stubGlobal('navigator', { hardwareConcurrency: 1 });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('what a worker was asked that never came up is done by another one, and one that answers stays', async () => {
  const [{ connector }] = getMediaWorkerPool();
  const done = Promise.all(['1', '2'].map((id) => connector.request({ name: 'rlottie:destroy', args: [id] })));
  vi.advanceTimersByTime(10_000);
  expect(workers).toHaveLength(2);
  expect(workers[0].terminate).toHaveBeenCalled();

  workers[1].answerAll();
  await done;
  void connector.request({ name: 'rlottie:destroy', args: ['3'] });
  vi.advanceTimersByTime(100_000);
  expect(workers).toHaveLength(2);
  expect(workers[1].received).toHaveLength(3);
});
