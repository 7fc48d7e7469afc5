import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../../shared/types';
import { Api } from '../../kordex';
import { connectOrigin } from '../origin';
import { convertUpdate } from './converter';
import { queueBeforeMessages, queueUpdate } from './queue';

let posts: [ms: number, ids: string[]][];
let startedAt: number;

beforeAll(() => void vi.useFakeTimers());
afterAll(() => void vi.useRealTimers());
beforeEach(() => {
  posts = [];
  startedAt = Date.now();
  connectOrigin({
    postMessage(message) {
      if (message.type !== 'updates') return;
      const ids = message.updates.map((update) => ('id' in update ? String(update.id) : update['@type']));
      posts.push([Date.now() - startedAt, ids]);
    },
  });
});

function queueAt(ms: number, ...updates: [name: AppUpdate['@type'], id: string][]) {
  setTimeout(() => {
    for (const [name, id] of updates) queueUpdate({ '@type': name, id } as unknown as AppUpdate);
  }, ms);
}

test('a new message leaves at once, with all that waited before it', async () => {
  queueAt(0, ['updateUserStatus', 'A']);
  queueAt(10, ['updateUserStatus', 'B']);
  queueAt(20, ['newMessage', 'N']);
  queueAt(300, ['updateUserStatus', 'C']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(posts).toEqual([
    [0, ['A']],
    [20, ['B', 'N']],
    [470, ['C']],
  ]);
});

test('updates of one turn leave together, in their order', async () => {
  queueAt(0, ['updateUserStatus', 'A'], ['newMessage', 'B'], ['updateUserStatus', 'C'], ['deleteMessages', 'D']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(posts).toEqual([[0, ['A', 'B', 'C', 'D']]]);
});

test('a flood of messages leaves in few batches, and names the people before them once', async () => {
  const receive = (ms: number, id: string, user = {}) =>
    setTimeout(() => {
      queueBeforeMessages({ '@type': 'updateUser', id: 'Ann', user });
      queueUpdate({ '@type': 'newMessage', id } as unknown as AppUpdate);
    }, ms);
  receive(0, 'A');
  for (const id of ['B', 'C', 'D']) receive(50, id);
  receive(60, 'E', { firstName: 'Anna' });
  queueAt(70, ['updateUserStatus', 'F']);
  receive(80, 'G', { firstName: 'Anna' });
  await vi.advanceTimersByTimeAsync(2000);
  expect(posts).toEqual([
    [0, ['Ann', 'A']],
    [100, ['Ann', 'Ann', 'B', 'C', 'D', 'E', 'F', 'Ann', 'G']],
  ]);
});

test('the threads of the messages in a group do not part them', async () => {
  const peerId = new Api.PeerChannel({ channelId: 5n });
  const replies = new Api.MessageReplies({ replies: 0 });
  for (const id of [1, 2]) {
    const message = new Api.Message({ id, peerId, date: 1, message: 'Hello', replies });
    convertUpdate(new Api.UpdateNewChannelMessage({ message, pts: id, ptsCount: 1 }));
  }
  await vi.advanceTimersByTimeAsync(1000);
  expect(posts).toEqual([[0, ['updateThreadInfos', 'updateThreadInfos', '1', '2']]]);
});
