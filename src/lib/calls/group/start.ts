/*
 * Sets up the one group call that the page can have, and takes it down again. Starting fills the
 * shared `groupCall.engine`, begins to sample the voices and returns the join data of the new peer
 * connection. Leaving empties that field first and then frees the tracks, timers and connection
 * through its own reference to the engine.
 */
import { playMediaSafely } from '../../../framework';
import type { AppUpdate } from '../../../shared/types';
import { makeBlackStream, makeSilentStream, makeSwitchboard, stopTracks } from '../capture';
import type { JoinParams } from '../sdp/types';
import { createGroupCallPeer } from './connection';
import { type GroupCallEngine, groupCall } from './engine';
import { closePresentationConnection, openMicrophone } from './ownStreams';
import { sampleVoices } from './speaking';

const SAMPLING_MS = 1000;

/** Joins a voice chat with the microphone and the camera off. Resolves to the data that the server needs. */
export function startGroupCallConnection(
  myId: string,
  audioContext: AudioContext,
  audioElement: HTMLAudioElement,
  onUpdate: (update: AppUpdate) => void,
): Promise<JoinParams> {
  // Thrown at once, not as a rejected promise, and before the audio element is touched.
  if (groupCall.engine) throw new Error('Already in call');

  const mix = audioContext.createMediaStreamDestination();
  audioElement.srcObject = mix.stream;
  playMediaSafely(audioElement);

  const engine: GroupCallEngine = {
    myId,
    onUpdate,
    audioContext,
    audioElement,
    mix,
    silence: makeSilentStream(audioContext),
    black: makeBlackStream(),
    participants: new Map(),
    participantFunctions: new Map(),
    speaking: new Map(),
    streams: new Map(),
    trackReleases: new Map(),
    lastMid: 3,
    switchInTurn: makeSwitchboard(),
    acceptedMids: new Set(),
  };
  groupCall.engine = engine;
  engine.analyserInterval = setInterval(() => sampleVoices(engine), SAMPLING_MS);
  // Opens the microphone early, so that the first words aren't lost. An error is reported when the user turns it on.
  openMicrophone(engine).catch(() => {});
  return createGroupCallPeer(engine, [engine.silence, engine.black]);
}

export function leaveGroupCallConnection() {
  const { engine } = groupCall;
  if (!engine) return;
  closePresentationConnection(true);
  // Cleared before the tracks are released, so that their release functions no longer report
  // streams.
  groupCall.engine = undefined;
  clearInterval(engine.analyserInterval);
  // Each release deletes its own entry, so the loop runs over a copy.
  for (const release of [...engine.trackReleases.values()]) release();
  engine.stopOwnAnalysis?.();
  for (const stream of Object.values(engine.streams.get(engine.myId) ?? {})) stopTracks(stream);
  stopTracks(engine.silence);
  stopTracks(engine.black);
  // The microphone may still be opening. In that case it is stopped as soon as it is there.
  engine.microphone?.then(stopTracks, () => {});
  engine.connection?.close();
}
