import type { AppGroupCallParticipant, AppUpdate } from '../../../shared/types';
import { isStreamEnabled, type StreamKind, type Switchboard } from '../capture';
import type { SdpConference } from '../sdp/types';

type ParticipantStreams = Partial<Record<StreamKind, MediaStream>>;

/** Controls for a participant's voice. */
type ParticipantFunctions = { setVolume?: (volume: number) => void; getCurrentAmplitude?: () => number };

/** Most fields are only known after the server's answer. */
type GroupConference = Pick<SdpConference, 'ssrcs'> & Partial<SdpConference>;

export type GroupCallEngine = {
  myId: string;
  onUpdate: (update: AppUpdate) => void;
  audioContext: AudioContext;
  audioElement: HTMLAudioElement;
  /** Mixes all voices, each with its own volume. */
  mix: MediaStreamAudioDestinationNode;
  /** Streams that are sent while the microphone or the camera is off. */
  silence: MediaStream;
  black: MediaStream;
  participants: Map<string, AppGroupCallParticipant>;
  participantFunctions: Map<string, ParticipantFunctions>;
  speaking: Map<string, number>;
  analyserInterval?: ReturnType<typeof setInterval>;
  streams: Map<string, ParticipantStreams>;
  /** For each media id, the function that removes its track from the mix and the streams. */
  trackReleases: Map<string, () => void>;
  lastMid: number;
  connection?: RTCPeerConnection;
  conference?: GroupConference;
  screenshareConnection?: RTCPeerConnection;
  screenshareConference?: GroupConference;
  /** The microphone's stream. All code that needs it shares this promise, also while the user still has to allow it. */
  microphone?: Promise<MediaStream>;
  stopOwnAnalysis?: () => void;
  switchInTurn: Switchboard;
  isNegotiating?: boolean;
  hasWaitingChanges?: boolean;
  /** The last offer that the browser has accepted, and its media ids. */
  acceptedMids: Set<string>;
  acceptedOffer?: string;
};

/** There can be only one voice chat at a time. */
export const groupCall: { engine?: GroupCallEngine } = {};

export function isGroupCallStarted() {
  return Boolean(groupCall.engine);
}

export function isGroupCallStreamEnabled(kind: StreamKind, userId = groupCall.engine?.myId) {
  return userId !== undefined && isStreamEnabled(getGroupCallStreams(userId)?.[kind]);
}

export function getGroupCallStreams(userId: string) {
  return groupCall.engine?.streams.get(userId);
}

export function setParticipantGain(userId: string, volume: number) {
  groupCall.engine?.participantFunctions.get(userId)?.setVolume?.(volume);
}

export function setStream(
  { streams }: GroupCallEngine,
  userId: string,
  kind: StreamKind,
  stream: MediaStream | undefined,
) {
  streams.set(userId, { ...streams.get(userId), [kind]: stream });
}

export function reportStreams({ onUpdate, speaking }: GroupCallEngine, userId: string) {
  onUpdate({
    '@type': 'updateGroupCallStreams',
    userId,
    hasAudioStream: isGroupCallStreamEnabled('audio', userId),
    hasVideoStream: isGroupCallStreamEnabled('video', userId),
    hasPresentationStream: isGroupCallStreamEnabled('presentation', userId),
    amplitude: speaking.get(userId),
  });
}
