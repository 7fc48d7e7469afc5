/*
 * Runs `requestChatUpdate` on fake timers against a client that answers from fixed data, and
 * checks what gets queued for the page. The updates manager is the real one, while the client and
 * the queue are replaced, so queued updates end up in `updates`. Time moves on when a test
 * advances it, so waits of many days can be checked at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../../../shared/types';
import { Api, type ParlevoxClient, type TlRequest } from '../../../kordex';
import { invokeRequest, setClient } from '../../client';
import { processUpdate, resetUpdatesManager, startUpdatesManager } from '../../updates/manager';
import { requestChatUpdate } from './dialogs';

/**
 * `vi.mock` is moved above the imports, so an array that its factory uses has to be hoisted too.
 */
const updates = vi.hoisted((): AppUpdate[] => []);
vi.mock('../../updates/queue', () => ({ queueUpdate: (update: AppUpdate) => void updates.push(update) }));

const DAY_MS = 86_400_000;
const START_MS = 1_700_000_000_000;

const peer = new Api.PeerUser({ userId: 42n });
const message = new Api.Message({ id: 5, peerId: peer, message: 'Hi', date: 1_700_000_000 });
const askedPts: number[] = [];
let muteUntil: number | undefined;

const makeState = (pts: number) => new Api.updates.State({ pts, qts: 0, date: 1_700_000_000, seq: 1 });

/**
 * The account starts at pts 10, while the answer about the chat already counts up to 11. The first
 * test is about this gap of one update.
 */
async function answer(request: TlRequest) {
  if (request instanceof Api.updates.GetState) return makeState(10);
  if (request instanceof Api.updates.GetDifference) {
    askedPts.push(request.pts);
    return new Api.updates.DifferenceEmpty({ date: 1_700_000_000, seq: 1 });
  }
  const notifySettings = new Api.PeerNotifySettings({ muteUntil });
  const dialog = new Api.Dialog({ peer, topMessage: 5, readInboxMaxId: 4, unreadCount: 1, notifySettings });
  const users = [new Api.User({ id: 42n, accessHash: 1n, firstName: 'Ann' })];
  return new Api.messages.PeerDialogs({
    dialogs: [dialog],
    messages: [message],
    chats: [],
    users,
    state: makeState(11),
  });
}

const refresh = () => requestChatUpdate({ chat: { id: '42', accessHash: '1' } });

beforeEach(() => {
  vi.useFakeTimers({ now: START_MS });
  setClient({ invoke: answer } as unknown as ParlevoxClient);
});
afterEach(() => {
  resetUpdatesManager();
  // Emptied in place, since the mocked queue keeps pushing to this same array.
  updates.length = 0;
  vi.useRealTimers();
});

test('fresh counters do not make the worker skip messages that are still on their way', async () => {
  await startUpdatesManager(invokeRequest);
  await vi.advanceTimersByTimeAsync(1000);
  updates.length = 0;

  expect(await refresh()).toMatchObject({ unreadCount: 1 });
  await vi.advanceTimersByTimeAsync(500);
  processUpdate(new Api.UpdateNewMessage({ message, pts: 11, ptsCount: 1 }));
  // Both requests start from 10. Had the refresh moved the position to 11, the message with pts 11
  // would pass for an old one.
  expect(askedPts).toEqual([10, 10]);
  // By now the page has counted the message twice.
  await vi.advanceTimersByTimeAsync(DAY_MS);
  expect(updates).toMatchObject([
    { '@type': 'newMessage', id: 5 },
    { '@type': 'requestChatUpdate', id: '42' },
  ]);
});

test('a chat muted for weeks is heard again on the day, not before', async () => {
  // 40 days are 3,456,000,000 ms, more than the 2,147,483,647 ms that one `setTimeout` can wait,
  // so a single timer would fire far too early.
  muteUntil = (START_MS + 40 * DAY_MS) / 1000;
  expect(await refresh()).toMatchObject({ isMuted: true, muteUntil });
  await vi.advanceTimersByTimeAsync(39 * DAY_MS);
  expect(updates).toEqual([]);
  await vi.advanceTimersByTimeAsync(DAY_MS + 1000);
  expect(updates).toEqual([{ '@type': 'updateNotifyExceptions', chatId: '42', isMuted: false }]);
});
