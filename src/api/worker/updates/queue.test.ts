/*
 * Checks when and in which groups queued updates reach the page, on a faked clock that starts at
 * 0. Each post is recorded with its time and ids, so one comparison covers timing, grouping and
 * order.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../../shared/types';
import { connectOrigin } from '../origin';
import { queueUpdate } from './queue';

let posts: [ms: number, ids: string[]][];

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  posts = [];
  connectOrigin({
    postMessage(message) {
      if (message.type !== 'updates') return;
      posts.push([Date.now(), message.updates.map((update) => (update as unknown as { id: string }).id)]);
    },
  });
});
afterEach(async () => {
  // Lets the batch interval run until it finds an empty queue and ends itself. The queue module
  // keeps its timer between tests, and with a leftover one the next test's first update would
  // wait.
  await vi.runAllTimersAsync();
  vi.useRealTimers();
});

function queueAt(ms: number, ...updates: [name: AppUpdate['@type'], id: string][]) {
  setTimeout(() => {
    for (const [name, id] of updates) queueUpdate({ '@type': name, id } as unknown as AppUpdate);
  }, ms);
}

test('a new message is sent at once, with all updates that waited before it', async () => {
  queueAt(0, ['updateUserStatus', 'A']);
  queueAt(100, ['updateUserStatus', 'B']);
  queueAt(200, ['newMessage', 'N']);
  queueAt(300, ['updateUserStatus', 'C']);
  await vi.advanceTimersByTimeAsync(1000);
  // N restarts the 450 ms interval at 200, so C goes out at 200 + 450 = 650.
  expect(posts).toEqual([
    [0, ['A']],
    [200, ['B', 'N']],
    [650, ['C']],
  ]);
});

test('updates of one task are sent together, in their order', async () => {
  queueAt(0, ['updateUserStatus', 'A'], ['newMessage', 'B'], ['updateUserStatus', 'C'], ['deleteMessages', 'D']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(posts).toEqual([[0, ['A', 'B', 'C', 'D']]]);
});
