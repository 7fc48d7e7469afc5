/*
 * Starts the real worker in a browser and talks to it by messages alone, to show that the same
 * worker still answers after a failed call and an uncaught error.
 */
import { afterEach, expect, test } from 'vitest';
import type { MessageFromWorker, MessageToWorker } from './pageCalls';

const worker = new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' });
afterEach(() => worker.terminate());

function ask(message: MessageToWorker) {
  // Takes the first message that comes as the answer and replaces the handlers, so a second call
  // must wait until the first has settled.
  return new Promise<MessageFromWorker>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = reject;
    worker.postMessage(message);
  });
}

test('the worker loads, answers its page and goes on after a failure that nobody caught', async () => {
  expect(await ask({ type: 'ping', messageId: 'a' })).toEqual({ type: 'methodResponse', messageId: 'a' });

  const failure = await ask({ type: 'callMethod', messageId: 'b', name: 'disconnect', args: [] });
  expect(failure).toMatchObject({ messageId: 'b', error: { message: expect.any(String) } });

  const withoutArguments = { type: 'initApi', messageId: 'c' } as unknown as MessageToWorker;
  expect(await ask(withoutArguments)).toMatchObject({ type: 'unhandledError' });
  expect(await ask({ type: 'ping', messageId: 'd' })).toMatchObject({ messageId: 'd' });
});
