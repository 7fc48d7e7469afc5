/*
 * Tests how the worker answers messages of the page: results, errors, progress, cancelling,
 * restarts of the client and redirected console output. A handler with small fake methods gets the
 * messages directly, and a fake page collects what is sent back in an array that is emptied before
 * each test. The handler is shared, so its state passes from one test to the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toggleDebugMode } from './log';
import { connectOrigin } from './origin';
import { makePageCallHandler } from './pageCallHandler';
import type { MessageFromWorker } from './pageCalls';

let received: MessageFromWorker[];

beforeEach(() => {
  received = [];
  // Cloning with a transfer list imitates a real postMessage: functions make it throw, and
  // transferred buffers become unusable for the sender.
  connectOrigin({ postMessage: (message, transfer) => void received.push(structuredClone(message, { transfer })) });
});
// Debug mode redirects the console, which would otherwise affect later tests.
afterEach(() => toggleDebugMode(false));

type Progress = { (progress: number): void; isCanceled?: boolean };

/**
 * Exists once for the whole file. After its transfer it's detached, so only one test can use
 * getBytes.
 */
const bytes = new Uint8Array(3).buffer;
const handle = makePageCallHandler(
  {
    add: ({ a, b }: { a: number; b: number }) => a + b,
    getNothing: async () => undefined,
    getBytes: () => ({ arrayBuffer: bytes }),
    // A function can't be cloned, so sending this result throws. The page must get an error then,
    // or it would wait forever.
    getFunction: () => () => 1,
    // Never settles, like a request whose client has ended. Such a call can only be finished from
    // outside.
    waitForServer: () => new Promise(() => undefined),
    destroy: async () => undefined,
    refuse: async () => {
      throw new Error('CHAT_FORBIDDEN');
    },
    async download(_: object, onProgress: Progress) {
      // Reports 0, 0.5 and so on until the handler marks the callback as cancelled. The method has
      // to check this itself, as nothing interrupts it.
      for (let progress = 0; !onProgress.isCanceled; progress += 0.5) {
        onProgress(progress);
        // The pause lets the handler deal with other messages between two reports.
        await new Promise((resolve) => setTimeout(resolve, 10));
      }
      throw new Error('USER_CANCELED');
    },
  },
  () => undefined,
);
const call = (name: string, ...args: unknown[]) => handle({ type: 'callMethod', messageId: 'id', name, args });

// The row with "constructor" makes sure that only the object's own methods can be called, since
// that name is inherited by every plain object. The error texts of the last three rows are left
// open.
test.each([
  ['add', { response: 3 }],
  ['getNothing', {}],
  ['refuse', { error: { message: 'CHAT_FORBIDDEN' } }],
  ['missing', { error: { message: expect.any(String) } }],
  ['constructor', { error: { message: expect.any(String) } }],
  ['getFunction', { error: { message: expect.any(String) } }],
])('a call of "%s" is answered with %o', async (name, answer) => {
  await call(name, { a: 1, b: 2 });
  expect(received).toEqual([{ type: 'methodResponse', messageId: 'id', ...answer }]);
});

test('the bytes of an answer are handed over, not copied', async () => {
  await call('getBytes');
  expect(received).toMatchObject([{ response: { arrayBuffer: { byteLength: 3 } } }]);
  // A detached buffer has the length 0. A copy would have left the 3 bytes here.
  expect(bytes.byteLength).toBe(0);
});

test('a running call reports its progress, leaves others alone and can be cancelled', async () => {
  // Not awaited, because the download only ends once it's cancelled below.
  const download = handle({ type: 'callMethod', messageId: 'long', name: 'download', args: [{}], withCallback: true });
  await handle({ type: 'ping', messageId: 'ping' });
  expect(received).toEqual([
    { type: 'methodCallback', messageId: 'long', callbackArgs: [0] },
    { type: 'methodResponse', messageId: 'ping' },
  ]);

  await handle({ type: 'cancelProgress', messageId: 'long' });
  // Resolves although the method throws, since the error is sent to the page as the answer.
  await download;
  expect(received.slice(2)).toEqual([
    { type: 'methodResponse', messageId: 'long', error: { message: 'USER_CANCELED' } },
  ]);
});

test('calls end with the client, and work again with the next one', async () => {
  const ask = (messageId: string, name: string) =>
    handle({ type: 'callMethod', messageId, name, args: [{ a: 1, b: 2 }] });
  // Isn't awaited, as it would never finish before the client is destroyed.
  void ask('waiting', 'waitForServer');
  await ask('end', 'destroy');
  // Arrives after the end of the client and before the next one starts, so it's answered without
  // the sum.
  await ask('late', 'add');
  // Has no messageId, so it gets no answer of its own and is missing from the list below.
  await handle({ type: 'initApi', args: [{}] });
  await ask('new', 'add');
  expect(received).toEqual([
    ...['waiting', 'end', 'late'].map((messageId) => ({ type: 'methodResponse', messageId })),
    { type: 'methodResponse', messageId: 'new', response: 3 },
  ]);
});

test('in debug mode the page gets the console output, with big numbers as text', async () => {
  // Silences the real console and records whether it's used. The spy has to be in place before
  // debug mode takes over the console.
  const write = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  await handle({ type: 'toggleDebugMode', isEnabled: true });
  console.warn('id', { id: 9007199254740993n }, new Error('why'));
  expect(received).toEqual([
    { type: 'debugLog', level: 'warn', args: ['id', { id: '9007199254740993' }, 'Error: why'] },
  ]);
  // In debug mode, the output goes to the page instead of the worker's own console.
  expect(write).not.toHaveBeenCalled();
});
