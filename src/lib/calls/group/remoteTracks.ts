import { GROUP_CALL_DEFAULT_VOLUME } from '../../../shared/constants';
import type { AppGroupCallParticipant } from '../../../shared/types';
import { makeAmplitudeMeter } from '../amplitude';
import type { StreamKind } from '../capture';
import { type GroupCallEngine, groupCall, reportStreams, setStream } from './engine';
import { getVoiceSource } from './voiceSource';

const REMOTE_MULTIPLIER = 1.5;

/** Plays or keeps what comes from another participant. */
export function handleGroupCallTrack(
  engine: GroupCallEngine,
  { track, streams: [stream], transceiver }: RTCTrackEvent,
) {
  const mid = transceiver.mid ?? '';
  const media = engine.conference?.ssrcs.find((one) => one.mid === mid);
  if (!media?.userId || groupCall.engine !== engine) return;

  const { userId, isPresentation } = media;
  const kind: StreamKind = track.kind === 'audio' ? 'audio' : isPresentation ? 'presentation' : 'video';
  engine.trackReleases.get(mid)?.();
  const stopVoice = kind === 'audio' ? playVoice(engine, userId, stream) : undefined;
  const release = () => {
    if (engine.trackReleases.get(mid) !== release) return;
    engine.trackReleases.delete(mid);
    // Whatever still holds the track or the stream has no way to the nodes any more.
    track.onended = null;
    stream.onremovetrack = null;
    stopVoice?.();
    if (engine.streams.get(userId)?.[kind] === stream) setStream(engine, userId, kind, undefined);
    if (groupCall.engine === engine) reportStreams(engine, userId);
  };
  engine.trackReleases.set(mid, release);
  track.onended = release;
  stream.onremovetrack = release;

  setStream(engine, userId, kind, stream);
  reportStreams(engine, userId);
}

/** By their own choice, an admin's or the user's. */
export function isSilent(participant?: AppGroupCallParticipant) {
  return Boolean(participant?.isMuted || participant?.isMutedByMe);
}

/** How loud the user has wanted somebody. */
export function getStoredGain(participant?: AppGroupCallParticipant) {
  return isSilent(participant) ? 0 : (participant?.volume ?? GROUP_CALL_DEFAULT_VOLUME) / GROUP_CALL_DEFAULT_VOLUME;
}

/** Returns what ends it. */
function playVoice(engine: GroupCallEngine, userId: string, stream: MediaStream) {
  const { audioContext, mix, participants, participantFunctions, speaking } = engine;
  // Chromium gives nothing of a remote stream to an audio graph until some element has it. One that played it would tell
  // the page four times a second how far it is.
  const puller = new Audio();
  puller.muted = true;
  puller.srcObject = stream;

  const source = getVoiceSource(audioContext, stream);
  const { analyser, read } = makeAmplitudeMeter(audioContext, REMOTE_MULTIPLIER);
  const gain = audioContext.createGain();
  gain.gain.value = getStoredGain(participants.get(userId));
  source.connect(analyser).connect(gain).connect(mix);

  const functions = {
    // Above 100 % a little more is hardly heard.
    setVolume(volume: number) {
      gain.gain.value = volume > 1 ? volume * 2 : volume;
    },
    getCurrentAmplitude: read,
  };
  participantFunctions.set(userId, functions);
  return () => {
    for (const node of [source, analyser, gain]) node.disconnect();
    puller.srcObject = null;
    if (participantFunctions.get(userId) !== functions) return;
    participantFunctions.delete(userId);
    speaking.delete(userId);
  };
}
