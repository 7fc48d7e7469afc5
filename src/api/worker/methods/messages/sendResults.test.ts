/*
 * Checks that the worker remembers which messages it has sent, so that the page gets a change to a
 * known message instead of a second copy. Each test confirms a local message with
 * `handleMessageSendResult`, then passes messages with the same id to `processUpdate` and compares
 * the types of the queued updates.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeMessage } from '../../../../../test/makers';
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toPeer } from '../../builders/input/inputPeers';
import { localDb, refillLocalDb } from '../../localDb';
import { processUpdate } from '../../updates/manager';
import { handleMessageSendResult } from './sendResults';

/**
 * Vitest moves `vi.mock` above the imports, so the list that its factory refers to has to be
 * hoisted too.
 */
const updates = vi.hoisted((): AppUpdate[] => []);
vi.mock('../../updates/queue', () => ({ queueUpdate: (update: AppUpdate) => void updates.push(update) }));

const CHAT_ID = '-1001234567890';
const OTHER_CHAT_ID = '-1001234567891';

beforeEach(() => {
  updates.length = 0;
  refillLocalDb();
  localDb.commonBoxState.seq = 1;
});

const makeAnswer = (id: number) =>
  new Api.Updates({
    updates: [new Api.UpdateMessageID({ id, randomId: 1n })],
    users: [],
    chats: [],
    date: 1_700_000_000,
    seq: 0,
  });

function receive(chatId: string, id: number, isScheduled = false) {
  updates.length = 0;
  const message = new Api.Message({ id, peerId: toPeer(chatId), message: 'Hi', date: 1_700_000_000 });
  // With the id 5, `pts` and `ptsCount` are both 5, so the update follows a state of 0 without a
  // gap.
  processUpdate(
    isScheduled
      ? new Api.UpdateNewScheduledMessage({ message })
      : new Api.UpdateNewChannelMessage({ message, pts: id, ptsCount: id }),
  );
  return updates.map((update) => update['@type']);
}

test('only the sent message itself counts as known, not those with its id in other chats', () => {
  handleMessageSendResult(makeMessage({ id: 4.000001, chatId: CHAT_ID }), makeAnswer(5));
  expect(updates).toMatchObject([{ '@type': 'updateMessageSendSucceeded', localId: 4.000001, message: { id: 5 } }]);
  expect(receive(OTHER_CHAT_ID, 5)).toEqual(['newMessage']);
  expect(receive(CHAT_ID, 5, true)).toEqual(['newScheduledMessage']);
  // Only now do both the chat and the list match the confirmed message.
  expect(receive(CHAT_ID, 5)).toEqual(['updateMessage']);
});

test('a new message arrives although a scheduled one has the same id', () => {
  // `UpdateMessageID` has no date that could show the message as already sent, so the id is
  // confirmed for the scheduled list alone.
  handleMessageSendResult(makeMessage({ id: 6.000001, chatId: CHAT_ID, isScheduled: true }), makeAnswer(7));
  expect(updates).toMatchObject([{ '@type': 'updateScheduledMessageSendSucceeded' }]);
  expect(receive(CHAT_ID, 7, true)).toEqual(['updateScheduledMessage']);
  expect(receive(CHAT_ID, 7)).toEqual(['newMessage']);
});
