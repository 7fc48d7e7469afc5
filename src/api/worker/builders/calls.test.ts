/*
 * Checks the conversion of group calls, their participants and each state of a phone call.
 * Expected values are plain texts, numbers and arrays, since ids and byte strings must not reach
 * the app in their protocol form.
 */
import { expect, test } from 'vitest';
import { Api } from '../../kordex';
import { makeCallProtocol, toAppGroupCall, toAppGroupCallParticipant, toAppPhoneCall } from './calls';

/**
 * Contains the fields that the states before the end share; each row adds its own.
 */
const callee = { id: 1n, accessHash: 2n, adminId: 42n, participantId: 43n, date: 5, protocol: makeCallProtocol() };

test('a call that has ended is empty', () => {
  expect(toAppGroupCall(new Api.GroupCallDiscarded({ id: 1n, accessHash: 2n, duration: 60 }))).toEqual({
    id: '1',
    accessHash: '2',
    connectionState: 'discarded',
    version: 0,
    participantsCount: 0,
    participants: {},
  });
});

test('a raised hand keeps its whole rating', () => {
  // The date is in seconds, while `Date` counts milliseconds: 1,700,000,000 becomes 22:13:20 UTC
  // on 14 November 2023.
  const fields = { peer: new Api.PeerUser({ userId: 42n }), date: 1_700_000_000, source: 7 };
  const quiet = toAppGroupCallParticipant(new Api.GroupCallParticipant(fields));
  expect(quiet).toMatchObject({ id: '42', isUser: true, date: new Date('2023-11-14T22:13:20Z') });
  expect(quiet.raiseHandRating).toBeUndefined();

  // This is 2^53 + 1. As a number it would be rounded to 9007199254740992, so the rating has to
  // stay text.
  const raised = new Api.GroupCallParticipant({ ...fields, raiseHandRating: 9007199254740993n });
  expect(toAppGroupCallParticipant(raised).raiseHandRating).toBe('9007199254740993');
});

// In the active row only the WebRTC connection remains of two, and the unset `p2pAllowed` becomes
// false. A discarded call without a reason counts as 'disconnect'.
test.each([
  ['requested', new Api.PhoneCallRequested({ ...callee, gAHash: new Uint8Array([1, 255]) }), { gAHash: [1, 255] }],
  ['waiting', new Api.PhoneCallWaiting(callee), { adminId: '42', participantId: '43' }],
  [
    'active',
    new Api.PhoneCall({
      ...callee,
      gAOrB: new Uint8Array([3]),
      keyFingerprint: -5n,
      connections: [
        new Api.PhoneConnection({ ip: '10.0.0.1', ipv6: '', port: 1, peerTag: new Uint8Array() }),
        new Api.PhoneConnectionWebrtc({ ip: '10.0.0.2', ipv6: '', port: 2, username: 'u', password: 'p', turn: true }),
      ],
    }),
    { keyFingerprint: '-5', isP2pAllowed: false, connections: [expect.objectContaining({ ip: '10.0.0.2' })] },
  ],
  ['discarded', new Api.PhoneCallDiscarded({ id: 1n }), { reason: 'disconnect' }],
  [
    'discarded',
    new Api.PhoneCallDiscarded({ id: 1n, reason: new Api.PhoneCallDiscardReasonBusy() }),
    {
      reason: 'busy',
    },
  ],
])('a phone call that is %s', (state, call, expected) => {
  expect(toAppPhoneCall(call)).toMatchObject({ id: '1', state, ...expected });
});
