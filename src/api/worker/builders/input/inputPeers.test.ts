import { afterEach, expect, test } from 'vitest';
import { makeProtocolChannel } from '../../../../../test/protocolObjects';
import { Api } from '../../../kordex';
import { addEntitiesToLocalDb, refillLocalDb } from '../../localDb';
import { toInputPeer, toInputPeerFromStore, toInputUserOrChannel } from './inputPeers';

afterEach(() => refillLocalDb());

test.each([
  [
    '12345',
    new Api.InputPeerUser({ userId: 12345n, accessHash: 9n }),
    new Api.InputUser({ userId: 12345n, accessHash: 9n }),
  ],
  ['-123456789', new Api.InputPeerChat({ chatId: 123456789n }), 123456789n],
  [
    '-10012345678901',
    new Api.InputPeerChannel({ channelId: 12345678901n, accessHash: 9n }),
    new Api.InputChannel({ channelId: 12345678901n, accessHash: 9n }),
  ],
])('%s', (peerId, inputPeer, inputEntity) => {
  expect(toInputPeer(peerId, '9')).toStrictEqual(inputPeer);
  expect(toInputUserOrChannel(peerId, '9')).toStrictEqual(inputEntity);
});

test('a peer named by id alone needs a stored access hash, a basic group none', () => {
  addEntitiesToLocalDb([makeProtocolChannel(), new Api.User({ id: 5n, min: true })]);
  expect(toInputPeerFromStore('-1001234567890')).toStrictEqual(
    new Api.InputPeerChannel({ channelId: 1234567890n, accessHash: 9n }),
  );
  expect(toInputPeerFromStore('-55')).toStrictEqual(new Api.InputPeerChat({ chatId: 55n }));
  expect(toInputPeerFromStore('5')).toBeUndefined();
  expect(toInputPeerFromStore('6')).toBeUndefined();
});
