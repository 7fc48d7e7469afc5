/*
 * Checks which record the store keeps when two compete, how a cloned copy regains its classes, and
 * what other tabs receive. All tests share the module's one `localDb`, so it is emptied after
 * each. Recording for other tabs is not undone by that: once a test has broadcast the whole store,
 * it stays on for the tests that follow. Fake timers let the tests step over the pause between
 * batches.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { makeProtocolDocument, makeProtocolPhoto } from '../../../test/protocolObjects';
import { RECORDS_CHANNEL_NAME } from '../../shared/constants';
import { Api } from '../kordex';
import {
  addMessageToLocalDb,
  addUserToLocalDb,
  broadcastLocalDbUpdateFull,
  clearLocalDb,
  type LocalDb,
  type LocalDbMessage,
  localDb,
  refillLocalDb,
} from './localDb';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  // Refilling comes first because it drops unsent changes; a throttle timer that is still running
  // then finds nothing to send.
  refillLocalDb();
  vi.runAllTimers();
  vi.useRealTimers();
});

const peerId = new Api.PeerChannel({ channelId: 1234567890n });

// The flags are `min` of the first and second user. Only `[false, true]` makes the store keep
// 'first'.
test.each([
  ['a full user stays when a reduced one comes', [false, true], 'first'],
  ['a full user replaces a reduced one', [true, false], 'second'],
  ['of two reduced ones the later stays', [true, true], 'second'],
])('%s', (_, [isFirstMin, isSecondMin], kept) => {
  addUserToLocalDb(new Api.User({ id: 42n, min: isFirstMin, firstName: 'first' }));
  addUserToLocalDb(new Api.User({ id: 42n, min: isSecondMin, firstName: 'second' }));
  expect(localDb.users['42']?.firstName).toBe(kept);
});

test('the copy of another tab is turned back into complete protocol objects', () => {
  const document = Object.assign(
    makeProtocolDocument({ id: 9007199254740993n, fileReference: new Uint8Array([1, 2]) }),
    {
      storyData: { id: 3, peerId: '42' },
    },
  );
  // Cloning drops the prototypes, as sending to another tab does. The id is 2 ** 53 + 1, which a
  // number would round.
  const copy = structuredClone({ documents: { a: document }, commonBoxState: { pts: 0 } }) as Partial<LocalDb>;
  refillLocalDb(copy);

  const revived = localDb.documents.a!;
  expect(revived).toBeInstanceOf(Api.Document);
  expect(revived.getBytes()).toEqual(document.getBytes());
  expect(revived.storyData).toEqual({ id: 3, peerId: '42' });
  expect(localDb.commonBoxState.pts).toBe(0);
  expect(localDb.users).toEqual({});
});

test('media that was paid for is kept in place of its invoice', () => {
  const bought = new Api.MessageMediaPhoto({ photo: makeProtocolPhoto() });
  const media = new Api.MessageMediaInvoice({
    title: 'Photo',
    description: '',
    currency: 'EUR',
    extendedMedia: new Api.MessageExtendedMedia({ media: bought }),
  });
  const message = new Api.Message({ id: 42, peerId, message: '', media });
  addMessageToLocalDb(message);

  const stored = localDb.messages['-1001234567890-42'] as Api.Message;
  expect(stored.media).toBe(bought);
  // The store builds a new message, so the caller's keeps its invoice.
  expect(message.media).toBe(media);
});

describe('other tabs', () => {
  const received: LocalDbMessage[] = [];
  let channel: BroadcastChannel;
  beforeEach(() => {
    received.length = 0;
    channel = new BroadcastChannel(RECORDS_CHANNEL_NAME);
    channel.onmessage = ({ data }: MessageEvent<LocalDbMessage>) => received.push(data);
  });
  afterEach(() => channel.close());

  // This must stay the first test that broadcasts: user 1 is added before recording begins, so it
  // arrives only within the full copy and not as a change of its own.
  test('get the first change after the whole store at once, and the next ones together', async () => {
    addUserToLocalDb(new Api.User({ id: 1n }));
    vi.advanceTimersByTime(1000);
    broadcastLocalDbUpdateFull();
    for (const id of [2n, 3n, 4n]) addUserToLocalDb(new Api.User({ id }));
    vi.advanceTimersByTime(1000);
    await vi.waitFor(() => expect(received).toHaveLength(3));

    expect(received).toMatchObject([
      { type: 'localDbUpdateFull', localDb: { users: { 1: { id: 1n } }, channelPtsById: {} } },
      { type: 'localDbUpdate', batchedUpdates: [{ name: 'users', prop: '2' }] },
      { type: 'localDbUpdate', batchedUpdates: [{ prop: '3' }, { prop: '4' }] },
    ]);
  });

  test('get no changes from before the store was emptied', async () => {
    broadcastLocalDbUpdateFull();
    // User 1 leaves at once, while user 2 is still waiting when the store is cleared. The four
    // messages are thus the full copy, user 1, the empty copy and user 3.
    for (const id of [1n, 2n]) addUserToLocalDb(new Api.User({ id }));
    clearLocalDb();
    vi.advanceTimersByTime(1000);
    addUserToLocalDb(new Api.User({ id: 3n }));
    await vi.waitFor(() => expect(received).toHaveLength(4));

    expect(received[2]).toHaveProperty('localDb.users', {});
    expect(received[3]).toMatchObject({ batchedUpdates: [{ name: 'users', prop: '3' }] });
  });
});
