import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { makeMessage, makeUser } from '../../../test/makers';
import type { MessageFromWorker, MessageToWorker } from '../../api/worker/pageCalls';
import type { AppUpdate } from '../../shared/types';
import { type ApiWorker, type MessageToMaster, makeApiConnector } from './makeApiConnector';
import {
  applyRecordStoreMirrorUpdate,
  clearRecordStoreMirror,
  hasRecordStoreMirror,
  recordStoreMirror,
  replaceRecordStoreMirror,
} from './recordStoreMirror';

class FakeWorker implements ApiWorker {
  onmessage: ApiWorker['onmessage'] = null;

  received: MessageToWorker[] = [];

  isTerminated = false;

  postMessage(message: MessageToWorker) {
    this.received.push(structuredClone(message));
  }

  terminate() {
    this.isTerminated = true;
  }

  send(message: MessageFromWorker) {
    this.onmessage!({ data: message } as MessageEvent<MessageFromWorker>);
  }

  get calls() {
    return this.received.filter((message) => message.type === 'callMethod');
  }

  /** Answers the latest message of this type, by default like a successful start. */
  answer(type: MessageToWorker['type'], response: unknown = true) {
    const { messageId } = this.received.findLast((message) => message.type === type) as { messageId: string };
    this.send({ type: 'methodResponse', messageId, response });
  }
}

function setUp() {
  const workers: FakeWorker[] = [];
  const toMaster: MessageToMaster[] = [];
  const updates: AppUpdate[] = [];
  const focusListeners: (() => void)[] = [];
  const connector = makeApiConnector({
    startWorker: () => {
      workers.push(new FakeWorker());
      return workers.at(-1)!;
    },
    postToMaster: (message) => toMaster.push(structuredClone(message)),
    tabId: 7,
    addFocusListener: (listener) => focusListeners.push(listener),
    addDebugLog: () => {},
    runInNextTask: (run) => setTimeout(run),
  });
  const start = (platform: 'iOS' | 'Linux' = 'Linux') =>
    connector.startApiConnector((update) => updates.push(update), { platform });
  return {
    connector,
    workers,
    toMaster,
    updates,
    start,
    focus: () => {
      for (const listener of focusListeners) listener();
    },
  };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  clearRecordStoreMirror();
});

describe('the master tab', () => {
  test('sends early calls in their order once the worker has started, and matches the answers', async () => {
    const { connector, workers, start } = setUp();
    const first = connector.callApi('first', { id: 1 });
    const own = connector.callWorkerDirect('own');
    const second = connector.callApi('second');
    void start();
    const [worker] = workers;
    expect(worker.calls).toEqual([]);

    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    expect(worker.calls.map(({ name }) => name)).toEqual(['first', 'second', 'own']);

    const [firstCall, secondCall, ownCall] = worker.calls;
    worker.send({ type: 'methodResponse', messageId: secondCall.messageId!, response: 'two' });
    worker.send({ type: 'methodResponse', messageId: 'of nobody here', response: 'lost' });
    worker.send({ type: 'methodResponse', messageId: ownCall.messageId!, error: { message: 'NO' } });
    worker.send({ type: 'methodResponse', messageId: firstCall.messageId!, response: 'one' });
    expect(await Promise.allSettled([first, second, own])).toMatchObject([
      { value: 'one' },
      { value: 'two' },
      { reason: { message: 'NO' } },
    ]);
  });

  test('reports progress to a function among the arguments until the call is cancelled', async () => {
    const { connector, workers, start } = setUp();
    const onProgress = Object.assign(vi.fn(), { isCanceled: false });
    const abandoned = Object.assign(vi.fn(), { isCanceled: false });
    void connector.callApi('downloadMedia', { url: 'early' }, abandoned);
    connector.cancelApiProgress(abandoned);
    void start();
    const [worker] = workers;
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    const [{ messageId: abandonedId }] = worker.calls;
    expect(worker.received.at(-1)).toEqual({ type: 'cancelProgress', messageId: abandonedId });

    void connector.callApi('downloadMedia', { url: 'photo1' }, onProgress);
    const { messageId = '', ...call } = worker.calls.at(-1)!;
    expect(call).toEqual({ type: 'callMethod', name: 'downloadMedia', args: [{ url: 'photo1' }], withCallback: true });
    worker.send({ type: 'methodCallback', messageId, callbackArgs: [0.5] });
    expect(onProgress).toHaveBeenCalledWith(0.5);

    connector.cancelApiProgress(onProgress);
    expect(onProgress.isCanceled).toBe(true);
    expect(worker.received.at(-1)).toEqual({ type: 'cancelProgress', messageId });
  });

  test("applies updates in order even if one fails, and throws the worker's uncaught errors", async () => {
    const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
    const { connector, workers } = setUp();
    const handle = vi.fn().mockImplementationOnce(() => {
      throw new Error('broken');
    });
    void connector.startApiConnector(handle, { platform: 'Linux' });
    workers[0].send({ type: 'updates', updates: [{ '@type': 'updateApiReady' }, { '@type': 'requestReconnectApi' }] });
    await vi.advanceTimersByTimeAsync(0);
    expect(handle.mock.calls).toEqual([[{ '@type': 'updateApiReady' }], [{ '@type': 'requestReconnectApi' }]]);
    expect(logged).toHaveBeenCalledOnce();
    expect(() => workers[0].send({ type: 'unhandledError', error: { message: 'lost' } })).toThrow('lost');
  });

  test("doesn't block the page during many updates, and keeps answers behind earlier updates", async () => {
    const { connector, workers } = setUp();
    const told: string[] = [];
    void connector.startApiConnector(
      (update) => {
        told.push(update['@type'] === 'newMessages' ? `${update.messages.length} messages` : update['@type']);
        vi.advanceTimersByTime(20);
      },
      { platform: 'Linux' },
    );
    workers[0].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    void connector.callApi('fetchChats').then(() => told.push('answer'));

    const send = (...updates: AppUpdate[]) => workers[0].send({ type: 'updates', updates });
    send({ '@type': 'updateApiReady' });
    for (const id of [1, 2]) {
      // The same user comes again with each message.
      send({ '@type': 'updateUser', id: '5', user: makeUser({ id: '5' }) });
      send({ '@type': 'newMessage', id, chatId: '5', message: makeMessage({ id }) });
    }
    send({ '@type': 'requestSync' });
    workers[0].answer('callMethod');
    setTimeout(() => told.push('a press of a key'), 30);
    await vi.advanceTimersByTimeAsync(100);
    const inOrder = ['updateApiReady', 'updateUser', 'a press of a key', '2 messages', 'requestSync', 'answer'];
    expect(told).toEqual(inOrder);
  });

  test('applies unread counts after the messages that they include', async () => {
    const { connector, workers } = setUp();
    const told: string[] = [];
    void connector.startApiConnector((update) => told.push(update['@type']), { platform: 'Linux' });
    const updates = [6, 7].flatMap((id): AppUpdate[] => [
      { '@type': 'newMessage', id, chatId: '5', message: makeMessage({ id }) },
      { '@type': 'updateChat', id: '5', chat: { title: `Harbour ${id}` } },
      { '@type': 'updateChat', id: '5', chat: { lastReadInboxMessageId: id, unreadCount: 0 } },
    ]);
    workers[0].send({ type: 'updates', updates });
    await vi.advanceTimersByTimeAsync(0);
    const inOrder = ['updateChat', 'newMessages', 'updateChat'];
    expect(told).toEqual([...inOrder, ...inOrder]);
  });

  test("doesn't pass records of the old account to the next one", async () => {
    const { connector, workers, start } = setUp();
    replaceRecordStoreMirror({});
    applyRecordStoreMirrorUpdate('channelPtsById', '-1001', 5);
    // The master's page may not have sent its latest changes to the other tabs.
    await vi.advanceTimersByTimeAsync(4000);
    applyRecordStoreMirrorUpdate('channelPtsById', '-1001', 6);
    void start();
    expect(workers[0].received[0]).toMatchObject({ args: [{}, { channelPtsById: { '-1001': 5 } }] });
    workers[0].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);

    void connector.callWorkerDirect('destroy', true, true);
    void start();
    expect(workers[0].received.at(-1)).toMatchObject({ args: [{}, { channelPtsById: { '-1001': 5 } }] });

    void connector.callApi('destroy');
    void start();
    expect(workers[0].received.at(-1)).toMatchObject({ args: [{}, { channelPtsById: {}, messages: {} }] });
  });

  test('ends the current client, and never the next one', async () => {
    const { connector, workers, start } = setUp();
    expect(await connector.callApi('destroy')).toBeUndefined();
    void start();
    void connector.callApi('destroy');
    workers[0].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    expect(workers[0].calls).toHaveLength(1);

    // The former client ended when this tab stopped being the master.
    connector.setIsMaster(false);
    connector.setIsMaster(true);
    expect(await connector.callWorkerDirect('destroy')).toBeUndefined();
    expect(workers[0].calls).toHaveLength(1);
  });

  test('ends the calls to a closed client, and sends later ones to the next client', async () => {
    const { connector, workers, start } = setUp();
    void start();
    const [worker] = workers;
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);

    const pending = connector.callApi('fetchStickers', {});
    void connector.callApi('destroy', true);
    const late = connector.callApi('fetchTopics', {});
    worker.send({ type: 'methodResponse', messageId: worker.calls[1].messageId! });
    expect(await Promise.all([pending, late])).toEqual([undefined, undefined]);

    void connector.callApi('fetchChats');
    void start();
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    const names = worker.calls.map(({ name }) => name);
    expect(names).toEqual(['fetchStickers', 'destroy', 'fetchTopics', 'fetchChats']);
  });

  test('ends the old client before starting another, without repeating calls of the old account', async () => {
    const { connector, workers, start } = setUp();
    void start();
    const [worker] = workers;
    const ofLastAccount = connector.callApi('fetchChats');
    void connector.callApi('destroy');
    expect(await ofLastAccount).toBeUndefined();

    const unanswered = connector.callWorkerDirect('destroy');
    void start();
    expect(await unanswered).toBeUndefined();
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    const order = worker.received.map((message) => (message.type === 'callMethod' ? message.name : message.type));
    expect(order).toEqual(['initApi', 'destroy', 'destroy', 'destroy', 'initApi']);
  });

  test('replaces a worker that the system has ended, and ends its calls', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const { connector, workers, updates, start, focus } = setUp();
    replaceRecordStoreMirror({ commonBoxState: { pts: 5 } });
    void start('iOS');
    workers[0].answer('initApi');
    const pending = connector.callApi('sendMessage', {});

    focus();
    workers[0].answer('ping', undefined);
    await vi.advanceTimersByTimeAsync(900);
    expect(workers[0].isTerminated).toBe(false);

    // The second check is too soon after the start to replace the worker. The one after the next focus isn't.
    await vi.advanceTimersByTimeAsync(4000);
    expect(workers[0].isTerminated).toBe(false);
    focus();
    await vi.advanceTimersByTimeAsync(150);
    expect(workers[0].isTerminated).toBe(true);
    expect(updates).toEqual([{ '@type': 'requestReconnectApi' }]);
    expect(await pending).toBeUndefined();

    void connector.callApi('afterwards');
    void start('iOS');
    expect(workers[1].received[0]).toHaveProperty('args.1.commonBoxState', {});
    workers[1].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    expect(workers[1].calls.map(({ name }) => name)).toEqual(['afterwards']);
  });
});

test("a worker isn't replaced if its answer is waiting behind many updates", async () => {
  const { connector, workers, focus } = setUp();
  void connector.startApiConnector(() => void vi.advanceTimersByTime(30), { platform: 'iOS' });
  workers[0].answer('initApi');
  await vi.advanceTimersByTimeAsync(6000);

  focus();
  const updates = Array.from({ length: 10 }, () => ({ '@type': 'requestSync' }) as const);
  workers[0].send({ type: 'updates', updates });
  workers[0].answer('ping', undefined);
  await vi.advanceTimersByTimeAsync(800);
  expect(workers[0].isTerminated).toBe(false);
});

describe('a tab that becomes the master', () => {
  test("replaces a worker that doesn't start, and waits longer for the next one", async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const { connector, workers, updates, start } = setUp();
    void start();
    void connector.callApi('fetchChats');
    await vi.advanceTimersByTimeAsync(40_000);
    expect(workers[0].isTerminated).toBe(true);
    expect(updates).toEqual([{ '@type': 'requestReconnectApi' }]);

    void start();
    await vi.advanceTimersByTimeAsync(60_000);
    workers[1].answer('initApi');
    await vi.advanceTimersByTimeAsync(60_000);
    expect(workers[1].isTerminated).toBe(false);
    expect(workers[1].calls.map(({ name }) => name)).toEqual(['fetchChats']);
  });

  test('only ends its earlier client if it lost the role before that client had started', async () => {
    const { connector, workers, start } = setUp();
    void start();
    // Another tab has requested this, and will ask the next master again.
    void connector.callWorkerDirect('broadcastLocalDbUpdateFull');
    connector.setIsMaster(false);
    void connector.callWorkerDirect('destroy', true, true);
    connector.setIsMaster(true);
    const [worker] = workers;
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);

    void connector.callApi('fetchChats');
    void start();
    worker.answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    const order = worker.received.map((message) => (message.type === 'callMethod' ? message.name : message.type));
    expect(order).toEqual(['initApi', 'destroy', 'initApi', 'fetchChats']);
  });
});

describe('a tab without the master role', () => {
  test('sends its calls to the master, including those from before the role was known', async () => {
    const { connector, workers, toMaster, start } = setUp();
    const onProgress = Object.assign(vi.fn(), { isCanceled: false });
    const answer = connector.callApi('downloadMedia', { url: 'photo1' }, onProgress);
    connector.setIsMaster(false);
    await start();
    expect(workers).toEqual([]);
    expect(toMaster).toMatchObject([
      { type: 'callApi', token: 7, name: 'downloadMedia', args: [{ url: 'photo1' }], withCallback: true },
      { type: 'initApi', token: 7, initialArgs: { platform: 'Linux' } },
    ]);

    const { messageId } = toMaster[0] as Extract<MessageToMaster, { type: 'callApi' }>;
    connector.handleWorkerMethodCallback({ messageId, callbackArgs: [0.25] });
    expect(onProgress).toHaveBeenCalledWith(0.25);
    connector.cancelApiProgress(onProgress);
    expect(toMaster.at(-1)).toEqual({ type: 'cancelApiProgress', token: 7, messageId });

    connector.handleWorkerMethodResponse({ messageId, error: { message: 'USER_CANCELED' } });
    await expect(answer).rejects.toEqual({ message: 'USER_CANCELED' });
  });

  test('ends the calls to a closed master, and waits for its own worker when it becomes the master', async () => {
    const { connector, workers, toMaster, start } = setUp();
    connector.setIsMaster(false);
    const lost = connector.callApi('sendMessage', {});
    connector.setIsMaster(true);
    expect(await lost).toBeUndefined();

    void connector.callApi('fetchChats');
    expect(toMaster).toHaveLength(1);
    void start();
    workers[0].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    expect(workers[0].calls.map(({ name }) => name)).toEqual(['fetchChats']);
  });

  test('ignores a worker that it has started during a short time as the master', () => {
    const { connector, workers, updates, start } = setUp();
    void start();
    connector.setIsMaster(false);
    const update = { '@type': 'updateConnectionState', connectionState: 'connectionStateConnecting' } as const;
    workers[0].send({ type: 'updates', updates: [update] });
    expect(updates).toEqual([]);
  });

  test('only uses the records of the last master after all have arrived', () => {
    const { connector } = setUp();
    replaceRecordStoreMirror({ channelPtsById: { '-1001': 5 } });
    connector.setIsMaster(false);
    // The former master may still answer a request of another tab.
    applyRecordStoreMirrorUpdate('chats', '-1002', {});
    expect(hasRecordStoreMirror()).toBe(false);
    expect([recordStoreMirror.chats, recordStoreMirror.channelPtsById]).toEqual([{}, {}]);
  });

  test('has to load everything again if the master closes before its place in the updates is known', async () => {
    replaceRecordStoreMirror({ commonBoxState: {} });
    applyRecordStoreMirrorUpdate('commonBoxState', 'date', 5);
    expect(hasRecordStoreMirror()).toBe(false);
    await vi.advanceTimersByTimeAsync(5000);
    expect(hasRecordStoreMirror()).toBe(true);
  });

  test('applies all waiting updates before another tab becomes the master', () => {
    const { connector, workers } = setUp();
    const handle = vi.fn();
    void connector.startApiConnector(handle, { platform: 'Linux' });
    workers[0].send({ type: 'updates', updates: [{ '@type': 'updateApiReady' }, { '@type': 'requestSync' }] });
    connector.setIsMaster(false);
    expect(handle).toHaveBeenCalledTimes(2);
  });

  test('queues calls while there is no master, even if its own worker has just started', async () => {
    const { connector, workers, toMaster, start } = setUp();
    void start();
    connector.setIsMaster(false);
    connector.waitForMaster();
    void connector.callApi('sendMessage', {});
    workers[0].answer('initApi');
    await vi.advanceTimersByTimeAsync(0);
    expect([toMaster, workers[0].calls]).toEqual([[], []]);

    connector.setIsMaster(false);
    expect(toMaster).toMatchObject([{ type: 'callApi', name: 'sendMessage' }]);
  });
});
