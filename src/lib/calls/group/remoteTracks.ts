import { GROUP_CALL_DEFAULT_VOLUME } from '../../../shared/constants';
import type { AppGroupCallParticipant } from '../../../shared/types';
import { makeAmplitudeMeter } from '../amplitude';
import type { StreamKind } from '../capture';
import { type GroupCallEngine, groupCall, reportStreams, setStream } from './engine';
import { getVoiceSource } from './voiceSource';

const REMOTE_MULTIPLIER = 1.5;

/** Handles a new track of another participant: plays a voice, or stores a video for the page. */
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
    // Other code may still hold the track or the stream, and must not keep the audio nodes in memory through them.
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

/** Whether the participant is muted, either for everybody or only for this user. */
export function isSilent(participant?: AppGroupCallParticipant) {
  return Boolean(participant?.isMuted || participant?.isMutedByMe);
}

/** The volume that the user has set for a participant, as a factor. */
export function getStoredGain(participant?: AppGroupCallParticipant) {
  return isSilent(participant) ? 0 : (participant?.volume ?? GROUP_CALL_DEFAULT_VOLUME) / GROUP_CALL_DEFAULT_VOLUME;
}

/** Plays a participant's voice. Returns a function that ends this. */
function playVoice(engine: GroupCallEngine, userId: string, stream: MediaStream) {
  const { audioContext, mix, participants, participantFunctions, speaking } = engine;
  // Chromium passes a remote stream to an audio graph only if a media element uses it, too. The element doesn't play,
  // since that would cause four `timeupdate` events a second.
  const puller = new Audio();
  puller.muted = true;
  puller.srcObject = stream;

  const source = getVoiceSource(audioContext, stream);
  const { analyser, read } = makeAmplitudeMeter(audioContext, REMOTE_MULTIPLIER);
  const gain = audioContext.createGain();
  source.connect(analyser).connect(gain).connect(mix);

  const functions = {
    // Above 100 %, small changes are hardly audible, so the factor is doubled.
    setVolume(volume: number) {
      gain.gain.value = volume > 1 ? volume * 2 : volume;
    },
    getCurrentAmplitude: read,
  };
  functions.setVolume(getStoredGain(participants.get(userId)));
  participantFunctions.set(userId, functions);
  return () => {
    for (const node of [source, analyser, gain]) node.disconnect();
    puller.srcObject = null;
    if (participantFunctions.get(userId) !== functions) return;
    participantFunctions.delete(userId);
    speaking.delete(userId);
  };
}
