/*
 * Drives `answerMediaParts` with a plain `EventTarget` in place of the service worker and a mocked
 * `callApi`, then checks what is posted back. Answers are queued on the mock in the order the
 * downloads will ask for them, so the order of the `ask` calls matters. Timers are fake, which
 * lets waits inside the loading code pass at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ApiMediaFormat } from '../../shared/constants';
import { callApi } from '../callApi';
import { answerMediaParts } from './mediaParts';

vi.mock('../callApi');

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('a worker gets the requested parts, and an empty answer for missing ones', async () => {
  const source = new EventTarget();
  const postMessage = vi.fn();
  answerMediaParts(source, () => ({ postMessage }));
  const ask = async (data: unknown) => {
    source.dispatchEvent(Object.assign(new Event('message'), { data }));
    // The listener works asynchronously, so the answer has been posted only after pending timers
    // and promises have run.
    await vi.runAllTimersAsync();
  };
  const arrayBuffer = new ArrayBuffer(100);
  vi.mocked(callApi)
    // As if the master window was closed during the download
    .mockResolvedValueOnce(undefined)
    .mockResolvedValueOnce({ dataBlob: '', arrayBuffer, mimeType: 'video/mp4', fullSize: 5000 } as never)
    .mockRejectedValueOnce({ message: 'FILE_ID_INVALID' });

  const params = { url: 'https://cache.example/progressive/document1', start: 100, end: 199 };
  await ask({ type: 'requestPart', messageId: 'a', params });
  await ask({ type: 'requestPart', messageId: 'b', params });
  await ask({ type: 'clientReady' });
  // Request `a` takes two calls, since an `undefined` answer is tried again. The rejection for `b`
  // takes one, and `clientReady` none.
  expect(vi.mocked(callApi).mock.calls).toHaveLength(3);
  expect(callApi).toHaveBeenCalledWith('downloadMedia', { ...params, mediaFormat: ApiMediaFormat.Progressive });
  const result = { arrayBuffer, mimeType: 'video/mp4', fullSize: 5000 };
  expect(postMessage.mock.calls).toEqual([
    [{ type: 'partResponse', messageId: 'a', result }, [arrayBuffer]],
    [{ type: 'partResponse', messageId: 'b' }, []],
  ]);
});

test('simultaneous requests for a part share one download, and a failed part is loaded again', async () => {
  const source = new EventTarget();
  const received = vi.fn();
  answerMediaParts(source, () => ({
    postMessage(message, transfer) {
      // Transferring detaches the buffer, as a real `postMessage` does. Without a copy for each
      // request, `c` would find the buffer already emptied by `b`.
      const { messageId, result } = structuredClone(message, { transfer });
      received(messageId, Boolean(result));
    },
  }));
  const params = { url: 'https://cache.example/progressive/document2', start: 0, end: 99 };
  async function ask(...messageIds: string[]) {
    for (const messageId of messageIds) {
      source.dispatchEvent(Object.assign(new Event('message'), { data: { type: 'requestPart', messageId, params } }));
    }
    await vi.runAllTimersAsync();
  }
  // Only one successful answer is queued, so `c` gets a result by joining the download of `b`.
  vi.mocked(callApi)
    .mockRejectedValueOnce({ message: 'TIMEOUT' })
    .mockResolvedValueOnce({ dataBlob: '', arrayBuffer: new ArrayBuffer(100) } as never);

  await ask('a');
  await ask('b', 'c');
  expect(received.mock.calls).toEqual([
    ['a', false],
    ['b', true],
    ['c', true],
  ]);
});
