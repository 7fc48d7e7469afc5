/*
 * Checks that peers named by the app's string ids become the protocol's request objects, first
 * with an access hash from the caller, then with one looked up in the worker's store. The store
 * test adds its records step by step, so the order of its statements matters.
 */
import { afterEach, expect, test } from 'vitest';
import { makeProtocolChannel } from '../../../../../test/protocolObjects';
import { Api } from '../../../kordex';
import { addEntitiesToLocalDb, refillLocalDb, storeHashesOfPage } from '../../localDb';
import { toInputChannel, toInputPeer, toInputPeerFromStore, toInputUser } from './inputPeers';

afterEach(() => refillLocalDb());

// The inputs are converted while the table is built, before a test runs, so they can't depend on
// stored records. In the channel rows, -10012345678901 loses its -100 prefix and becomes
// 12345678901n; the basic group drops the hash '9'.
test.each([
  [toInputPeer({ id: '12345', accessHash: '9' }), new Api.InputPeerUser({ userId: 12345n, accessHash: 9n })],
  [toInputUser({ id: '12345', accessHash: '9' }), new Api.InputUser({ userId: 12345n, accessHash: 9n })],
  [toInputPeer({ id: '-123456789', accessHash: '9' }), new Api.InputPeerChat({ chatId: 123456789n })],
  [
    toInputPeer({ id: '-10012345678901', accessHash: '9' }),
    new Api.InputPeerChannel({ channelId: 12345678901n, accessHash: 9n }),
  ],
  [
    toInputChannel({ id: '-10012345678901', accessHash: '9' }),
    new Api.InputChannel({ channelId: 12345678901n, accessHash: 9n }),
  ],
])('a request names its peer as the protocol does (%#)', (input, expected) => {
  expect(input).toStrictEqual(expected);
});

test('a peer named by id alone needs a stored access hash, a basic group none', () => {
  addEntitiesToLocalDb([makeProtocolChannel(), new Api.User({ id: 5n, min: true })]);
  expect(toInputPeerFromStore('-1001234567890')).toStrictEqual(
    new Api.InputPeerChannel({ channelId: 1234567890n, accessHash: 9n }),
  );
  expect(toInputPeerFromStore('-55')).toStrictEqual(new Api.InputPeerChat({ chatId: 55n }));
  // User 5 is stored, but its record carries no access hash, and user 6 isn't stored. Both must
  // give undefined rather than a request with a hash of 0.
  expect(toInputPeerFromStore('5')).toBeUndefined();
  expect(toInputPeerFromStore('6')).toBeUndefined();

  // Right after the start, the worker only knows the hashes that the page has passed to it.
  storeHashesOfPage({ 5: '7' });
  expect(toInputPeerFromStore('5')).toStrictEqual(new Api.InputPeerUser({ userId: 5n, accessHash: 7n }));
});
