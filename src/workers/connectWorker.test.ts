/*
 * Tests both ends of the worker connection together, without starting a worker. `connect` joins
 * the page's connector to the worker's message handler through functions that copy each message. A
 * request passes through `postMessage` to the handler, and answers, progress and updates return
 * through `toPage` to the listeners. The tests cover the matching of answers, failures, callbacks
 * with cancellation, and channels.
 */
import { expect, test, vi } from 'vitest';
import { type ConnectorTarget, connectWorker } from './connectWorker';
import type { MessageFromWorker, MessageToWorker, WorkerMethods } from './messages';
import { makeWorkerMessageHandler } from './workerInterface';

/** Connects a page and a worker that get copies of each other's messages, as with a real worker. */
function connect<Methods extends WorkerMethods>(methods: Methods, { workerChannel }: { workerChannel?: string } = {}) {
  const listeners = new Set<Parameters<ConnectorTarget['addEventListener']>[1]>();
  // Keeps a copy of each message to the worker, so that tests can check what was sent and how
  // often.
  const sent: MessageToWorker[] = [];
  const toPage = (message: MessageFromWorker, transfer: Transferable[] = []) => {
    // Copying fails for functions, as between real threads, and transferred buffers become
    // unusable for the sender.
    const data = structuredClone(message, { transfer: transfer as ArrayBuffer[] });
    // Listeners run within this call, so an error that one of them throws comes out of `toPage`.
    for (const listener of listeners) listener({ data });
  };
  // The channel is given to the worker's side only. The connector below gets none, which lets a
  // test create a mismatch.
  const handleMessage = makeWorkerMessageHandler(methods, toPage, workerChannel);
  const onUpdate = vi.fn();
  const connector = connectWorker<Methods>(
    {
      postMessage(message) {
        sent.push(structuredClone(message));
        void handleMessage(structuredClone(message));
      },
      addEventListener: (_type, listener) => listeners.add(listener),
      removeEventListener: (_type, listener) => listeners.delete(listener),
    },
    onUpdate,
  );
  return { connector, sent, toPage, onUpdate };
}

test('two calls of one method get their own answers, whichever ends first', async () => {
  const answers = new Map<string, () => void>();
  const { connector } = connect({
    // Each call stays open until the test runs the function stored under its name, so the test
    // decides the order of the answers.
    wait: (name: string) => new Promise<string>((resolve) => answers.set(name, () => resolve(name))),
  });
  const [first, second] = ['first', 'second'].map((name) => connector.request({ name: 'wait', args: [name] }));
  // Both calls must have reached the worker before the test can answer them.
  await vi.waitUntil(() => answers.size === 2);
  answers.get('second')!();
  expect(await second).toBe('second');
  answers.get('first')!();
  expect(await first).toBe('first');
});

test('a failure arrives as a plain record with the words of the worker', async () => {
  const { connector } = connect({
    fail: () => {
      throw new Error('x');
    },
  });
  // The strict comparison would reject an `Error` object with the same message.
  await expect(connector.request({ name: 'fail', args: [] })).rejects.toStrictEqual({ message: 'x' });
  // Every object inherits `toString`, so a lookup that accepted inherited members would call it
  // instead of failing.
  await expect(connector.request({ name: 'toString' as 'fail', args: [] })).rejects.toStrictEqual({
    message: 'There is no method named "toString"',
  });
});

test('a callback gets the progress and can ask the worker to stop', async () => {
  type Progress = { (step: number, bytes: ArrayBuffer): void; isCanceled?: boolean };
  const workerSide: Progress[] = [];
  const { connector, sent } = connect({
    async count(from: number, onStep: Progress) {
      workerSide.push(onStep);
      for (let step = from; !onStep.isCanceled; step++) {
        onStep(step, new ArrayBuffer(step));
        await Promise.resolve();
      }
      return { arrayBuffer: new ArrayBuffer(8) };
    },
  });
  const onStep = vi.fn((step: number) => {
    // The request to stop is sent from within the third step. The loop has to see `isCanceled`
    // before a fourth one, which gives exactly three calls.
    if (step === 3) connector.cancelCallback(onStep);
  });
  expect(await connector.request({ name: 'count', args: [1, onStep] })).toEqual({ arrayBuffer: new ArrayBuffer(8) });
  expect(onStep).toHaveBeenCalledTimes(3);
  // The callback is missing from `args`, as functions can't be copied. `withCallback` tells the
  // worker to supply one of its own.
  expect(sent).toMatchObject([{ args: [1], withCallback: true }, { type: 'cancelProgress' }]);

  // The request has ended, so canceling again must send nothing.
  connector.cancelCallback(onStep);
  expect(sent).toHaveLength(2);
});

test('updates and errors outside of calls reach the page, but only on its own channel', async () => {
  const { connector, toPage, onUpdate } = connect({
    init: (send: (update: unknown) => void, name: string) => send(name),
  });
  connector.init('hello');
  // There is no waiting here: `init` has to reach the worker's method and send the update within
  // the same call.
  expect(onUpdate).toHaveBeenCalledExactlyOnceWith('hello');
  expect(() => toPage({ type: 'unhandledError', error: { message: 'lost' } })).toThrow('lost');
  toPage({ type: 'update', update: 'for others', channel: 'theirs' });
  expect(onUpdate).toHaveBeenCalledOnce();

  // Here the worker itself is on another channel, so even the update sent by its `init` must be
  // ignored by the page.
  const other = connect({ init: (send: (update: unknown) => void) => send('never') }, { workerChannel: 'theirs' });
  other.connector.init();
  expect(other.onUpdate).not.toHaveBeenCalled();
});
