/*
 * Checks the conversion between protocol ids and peer ids, in both directions and for ids with and
 * without the channel prefix.
 */
import { describe, expect, test } from 'vitest';
import { peerIdOf, peerKindOf, protocolIdOf } from './peerIds';

test.each([
  ['user', 42n, '42'],
  ['chat', 123456789n, '-123456789'],
  ['channel', 1234567890n, '-1001234567890'],
  ['channel', 12345678901n, '-10012345678901'],
] as const)('%s %s has the peer id %s', (kind, protocolId, peerId) => {
  expect(peerIdOf(protocolId, kind)).toBe(peerId);
  expect(peerKindOf(peerId)).toBe(kind);
  expect(protocolIdOf(peerId)).toBe(protocolId);
});

// These ids have no channel prefix, so only the minus sign is removed. The last one is as long as
// '-1001234567890' but begins with -200, and therefore stays a chat.
describe('ids of groups and channels are told apart by their length', () => {
  test.each([
    ['-4012345678', 'chat', 4012345678n],
    ['-1234567890', 'channel', 1234567890n],
    ['-2001234567890', 'chat', 2001234567890n],
  ] as const)('%s is a %s', (peerId, kind, protocolId) => {
    expect(peerKindOf(peerId)).toBe(kind);
    expect(protocolIdOf(peerId)).toBe(protocolId);
  });
});
