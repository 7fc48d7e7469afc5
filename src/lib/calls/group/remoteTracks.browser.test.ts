/*
 * Checks that a voice starts at the same gain that it gets back after muting, using a real audio
 * graph but a made-up participant, conference and track event.
 */
import { expect, test, vi } from 'vitest';
import { leaveGroupCallConnection, setParticipantGain, startGroupCallConnection } from '.';
import { groupCall } from './engine';
import { getStoredGain, handleGroupCallTrack } from './remoteTracks';

test('somebody who was set louder is as loud from their first words as after muting and unmuting', async () => {
  const audioContext = new AudioContext();
  const createGain = vi.spyOn(audioContext, 'createGain');
  await startGroupCallConnection('1', audioContext, new Audio(), () => {});
  const engine = groupCall.engine!;
  const louder = { id: '2', volume: 15_000 } as Parameters<typeof getStoredGain>[0];
  engine.participants.set('2', louder!);
  // The `mid` has to match that of the transceiver below, since a track without a known owner is
  // ignored and gets no gain node.
  engine.conference = { ssrcs: [{ mid: '4', userId: '2', endpoint: 'voice', sourceGroups: [] }] };

  const { stream } = audioContext.createMediaStreamDestination();
  const [track] = stream.getTracks();
  handleGroupCallTrack(engine, { track, streams: [stream], transceiver: { mid: '4' } } as never);
  // The voice's own gain node is the one created last.
  const { gain } = createGain.mock.results.at(-1)!.value as GainNode;
  const first = gain.value;
  setParticipantGain('2', 0);
  expect(gain.value).toBe(0);
  setParticipantGain('2', getStoredGain(louder));
  expect(gain.value).toBe(first);
  leaveGroupCallConnection();
});
