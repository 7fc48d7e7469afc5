/*
 * Tests how updates about participants become offers to the browser, changes of volume and reports
 * of a lost connection. A fake connection records the offers it accepts, and the tests read the
 * last one. Since negotiation is asynchronous, they poll for the expected offer. All of them share
 * `groupCall.engine`, which is made anew before each test and removed afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setErrorHandler } from '../../../framework';
import type { AppGroupCallParticipant } from '../../../shared/types';
import { type GroupCallEngine, groupCall } from './engine';
import { handleGroupCallParticipants } from './participants';

const offers: string[] = [];
let refusedEndpoint: string | undefined;

const connection = {
  async setRemoteDescription({ sdp }: { sdp: string }) {
    // Thrown before the offer is recorded, so `offers` holds only accepted ones. The line break
    // ends the name: without it, "audio2" would also match "audio20".
    if (refusedEndpoint && sdp.includes(`label:${refusedEndpoint}\n`)) throw new Error('refused');
    offers.push(sdp);
  },
  createAnswer: async () => ({}),
  setLocalDescription: async () => {},
};

beforeEach(() => {
  offers.length = 0;
  refusedEndpoint = undefined;
  setErrorHandler(() => {});
  // Has only the fields that these tests need, hence the cast. With `lastMid` at 3, the first
  // stream of a participant gets the media id 4. The source 7 is the user's own.
  groupCall.engine = {
    myId: '1',
    onUpdate: vi.fn(),
    connection,
    participants: new Map(),
    participantFunctions: new Map(),
    speaking: new Map(),
    streams: new Map(),
    trackReleases: new Map(),
    lastMid: 3,
    acceptedMids: new Set(),
    conference: {
      sessionId: 1,
      transport: { ufrag: 'u', pwd: 'p', fingerprints: [], candidates: [] },
      audioPayloadTypes: [],
      videoPayloadTypes: [],
      audioExtensions: [],
      videoExtensions: [],
      ssrcs: [{ mid: '0', endpoint: '0', userId: '', isMain: true, sourceGroups: [{ sources: [7] }] }],
    },
  } as unknown as GroupCallEngine;
});
afterEach(() => {
  groupCall.engine = undefined;
});

const make = (id: string, source: number, more: Partial<AppGroupCallParticipant> = {}) =>
  ({ id, source, isUser: true, date: new Date(0), ...more }) as AppGroupCallParticipant;

/** For each media id in the last offer, whether its stream is active. */
function readLastOffer() {
  // The text before the first media section is dropped. A section with the id 4 and without
  // "a=inactive" gives `{ 4: true }`; ids up to 3, such as the user's own 0, are left out.
  const parts = offers.at(-1)!.split('\nm=').slice(1);
  const mids = parts.map((part) => [/a=mid:(\d+)/.exec(part)![1], !part.includes('a=inactive')]);
  return Object.fromEntries(mids.filter(([mid]) => Number(mid) > 3));
}

test('participants have a video while their camera is on, and a voice from their first words until they leave', async () => {
  const video = { endpoint: 'camera', sourceGroups: [{ semantics: 'FID', sources: [30, 31] }] };
  handleGroupCallParticipants([make('2', 20), make('3', 21, { isMuted: true, isVideoJoined: true, video })]);
  // Participant 2 gets a voice (4), but the muted participant 3 only a video (5). The length is
  // checked first because there is no offer to read at the beginning.
  await expect.poll(() => offers.length && readLastOffer()).toEqual({ 4: true, 5: true });

  handleGroupCallParticipants([make('2', 20, { isMuted: true }), make('3', 21)]);
  // Muting keeps voice 4 active. Participant 3 turns off the camera, which ends 5, and speaks for
  // the first time, which adds 6.
  await expect.poll(readLastOffer).toEqual({ 4: true, 5: false, 6: true });
  // One participant comes back from another device, and the other one leaves.
  handleGroupCallParticipants([make('2', 22), make('3', 21, { isLeft: true })]);
  // The new source 22 gets the new id 7 instead of taking over 4. Ended streams stay in the offer
  // as inactive, so their ids aren't used again.
  await expect.poll(readLastOffer).toEqual({ 4: false, 5: false, 6: false, 7: true });

  const count = offers.length;
  // Another volume changes no stream, so it must not cause a negotiation.
  handleGroupCallParticipants([make('2', 22, { volume: 500 })]);
  await Promise.resolve();
  expect(offers).toHaveLength(count);
});

test.each(['isMuted', 'isMutedByMe'])('a participant who %s is silent, and afterwards as loud as before', (reason) => {
  const setVolume = vi.fn();
  groupCall.engine!.participantFunctions.set('2', { setVolume });
  const volume = 5000;
  for (const isSilent of [false, true, true, false]) {
    handleGroupCallParticipants([make('2', 20, { volume, [reason]: isSilent })]);
  }
  // Four updates lead to two calls, since the volume is only set when the silence begins or ends.
  // The volume 5000 is a gain of 0.5.
  expect(setVolume.mock.calls).toEqual([[0], [0.5]]);
});

test('a participant whom the browser refuses does not silence others who join', async () => {
  // The name consists of "audio" and the source of participant 2. An offer that still contained it
  // would be refused and not recorded, so finding "audio21" also shows that participant 2 was left
  // out.
  refusedEndpoint = 'audio20';
  handleGroupCallParticipants([make('2', 20)]);
  handleGroupCallParticipants([make('3', 21)]);
  await expect.poll(() => offers.at(-1)).toContain('label:audio21');
});

test.each([
  ['was sent away', 'connected', 7, { isLeft: true }, true],
  ['joined on another device', 'connected', 8, {}, true],
  ['was dropped by the server because the line is broken', 'disconnected', 7, { isLeft: true }, false],
])('a user who %s is disconnected here', (_case, connectionState, source, more, isJoinedElsewhere) => {
  const { onUpdate } = groupCall.engine!;
  // The connection is shared by all tests, so each case sets its own state. It alone separates the
  // first case from the third, whose updates are the same.
  Object.assign(connection, { connectionState });
  // An entry with the user's own source 7 is normal and must not disconnect. Only the second
  // update may do so.
  handleGroupCallParticipants([make('1', 7, { isSelf: true })]);
  expect(onUpdate).not.toHaveBeenCalledWith(expect.objectContaining({ connectionState: 'disconnected' }));
  handleGroupCallParticipants([make('1', source, { isSelf: true, ...more })]);
  expect(onUpdate).toHaveBeenCalledWith(
    expect.objectContaining({ connectionState: 'disconnected', isJoinedElsewhere }),
  );
});
