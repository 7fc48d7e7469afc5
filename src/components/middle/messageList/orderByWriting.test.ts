/*
 * Checks the order of sent and unsent messages with one mixed list, then with a list that has
 * nothing unsent.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../../test/makers';
import { orderByWriting } from './orderByWriting';

test('messages on their way stay behind those that were written before them and are sent already', () => {
  // The first and the third of five have arrived, and somebody else has written meanwhile.
  const sent = [
    makeMessage({ id: 12, previousLocalId: 10.000001 }),
    makeMessage({ id: 14, previousLocalId: 10.000003 }),
  ];
  const messages = [10, 10.000002, 10.000004, 12.000001, 13].map((id) => makeMessage({ id }));
  const byId = Object.fromEntries([...sent, ...messages].map((message) => [message.id, message]));
  const ids = Object.values(byId)
    .map(({ id }) => id)
    .sort((a, b) => a - b);
  // 12 was written as 10.000001, so it precedes 10.000002. 14 was written as 10.000003, so it
  // pulls 13 along before 10.000004.
  expect(orderByWriting(ids, byId)).toEqual([10, 12, 10.000002, 13, 14, 10.000004, 12.000001]);

  // toBe compares identity: the same array has to come back, not an equal copy.
  const allSent = [10, 12, 13, 14];
  expect(orderByWriting(allSent, byId)).toBe(allSent);
});
