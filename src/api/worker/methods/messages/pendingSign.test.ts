/*
 * Checks, with fake timers, that updates the queue still holds back reach the page before the
 * promise of `sendMessage` settles. Both the types of the updates and the settled promise are
 * written to one list, `news`, so that a single comparison shows their order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeChat } from '../../../../../test/makers';
import type { ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { connectOrigin } from '../../origin';
import { queueUpdate } from '../../updates/queue';
import { sendMessage } from './sending';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("a file that can't be sent is not shown as waiting after the page has learned of the failure", async () => {
  const news: string[] = [];
  connectOrigin({
    postMessage(message) {
      if (message.type === 'updates') news.push(...message.updates.map((update) => update['@type']));
    },
  });
  const uploadFile = () =>
    new Promise((_resolve, reject) => {
      // The upload fails at 1100 ms, only 200 ms after the update queued at 900 ms, so the mark
      // that the message is waiting falls into the time in which the queue holds updates back.
      setTimeout(() => reject(new Error('The file has changed')), 1100);
    });
  setClient({ uploadFile } as unknown as ParlevoxClient);

  const file = new Blob(['notes']);
  const attachment = { filename: 'notes.txt', file, blobUrl: 'blob:', mimeType: 'text/plain', size: file.size };
  void sendMessage({ chat: makeChat({ id: '1' }), attachment, isShown: true }).then(() => news.push('failure'));
  // From now on, the queue sends its updates only now and then.
  setTimeout(() => queueUpdate({ '@type': 'updateServerTimeOffset', serverTimeOffset: 0 }), 900);
  await vi.advanceTimersByTimeAsync(2000);
  expect(news).toEqual(['updateServerTimeOffset', 'updateMessage', 'failure']);
});
