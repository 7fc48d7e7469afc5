/*
 * Checks the order of sent and unsent messages, and which copies of unsent messages are left out.
 * Ids with a fraction are local: `10.000002` was written when 10 was the newest message.
 * `previousLocalId` links a sent message to the local id it had before.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../test/makers';
import type { AppMessage } from '../../shared/types';
import { orderByWriting } from './orderByWriting';

const text = { text: 'See a.b' };

test('unsent messages stay after messages that were written before them', () => {
  // The first and the third of five messages have been sent, and another person has written in between.
  const sent = [
    makeMessage({ id: 12, previousLocalId: 10.000001 }),
    makeMessage({ id: 14, previousLocalId: 10.000003 }),
  ];
  // The first message is also in the list with its local id, because another window has sent it again.
  const messages = [10, 10.000001, 10.000002, 10.000004, 12.000001, 13].map((id) => makeMessage({ id }));
  const byId = Object.fromEntries([...sent, ...messages].map((message) => [message.id, message]));
  // Sorted by number, because an object lists its fractional keys after the whole ones.
  const ids = Object.values(byId)
    .map(({ id }) => id)
    .sort((a, b) => a - b);
  // `10.000001` is dropped because 12 replaces it. 14 was written as `10.000003`, so it precedes
  // `10.000004`, and 13 keeps its place before 14.
  expect(orderByWriting(ids, byId)).toEqual([10, 12, 10.000002, 13, 14, 10.000004, 12.000001]);

  const allSent = [10, 12, 13, 14];
  // Without local ids, the very same array comes back.
  expect(orderByWriting(allSent, byId)).toBe(allSent);
});

test.each<[string, Partial<AppMessage>, Partial<AppMessage>, boolean]>([
  [
    'the message itself, with its link preview',
    {},
    { content: { text, webPage: { id: 1, url: 'a.b', displayUrl: 'a.b' } } },
    true,
  ],
  ['an older message with the same text', {}, { id: 9 }, false],
  ['a message that was sent from here just before', {}, { previousLocalId: 10.000001 }, false],
  ['the same text from another person', {}, { isOutgoing: false }, false],
  ['the text of a photo', { content: { text, photo: { id: '1', sizes: [] } } }, {}, false],
  ['the same text, sent again after a failure', { sendingState: 'messageSendingStateFailed' }, {}, false],
])('copies of an unsent message: %s', (_, unsentFields, sentFields, isHidden) => {
  const unsent = makeMessage({ id: 10.000002, isOutgoing: true, content: { text }, ...unsentFields });
  const sent = makeMessage({ id: 11, isOutgoing: true, content: { text }, ...sentFields });
  // The row with id 9 needs the sort, as there the sent message comes first.
  const ids = [sent.id, unsent.id].sort((a, b) => a - b);
  const shownIds = orderByWriting(ids, { [sent.id]: sent, [unsent.id]: unsent });
  expect(shownIds.includes(sent.id)).toBe(!isHidden);
  expect(shownIds).toContain(unsent.id);
});
