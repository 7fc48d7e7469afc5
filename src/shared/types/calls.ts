export type AppDiscardReason = 'missed' | 'busy' | 'hangup' | 'disconnect';

export type AppGroupCallConnectionState = 'disconnected' | 'connecting' | 'connected' | 'reconnecting' | 'discarded';

export interface AppGroupCallSourceGroup {
  semantics: string;
  sources: number[];
}

export interface AppGroupCallVideo {
  audioSource?: number;
  endpoint: string;
  isPaused?: boolean;
  sourceGroups: AppGroupCallSourceGroup[];
}

export interface AppGroupCallParticipant {
  id: string;
  isUser: boolean;
  isSelf?: boolean;
  isMin?: boolean;
  canSelfUnmute?: boolean;
  isLeft?: boolean;
  isMuted?: boolean;
  isMutedByMe?: boolean;
  hasJustJoined?: boolean;
  isVolumeByAdmin?: boolean;
  isVersioned?: boolean;
  isVideoJoined?: boolean;
  about?: string;
  source: number;
  /** Present while the hand is raised. */
  raiseHandRating?: string;
  /** 10,000 means 100%. */
  volume?: number;
  date: Date;
  video?: AppGroupCallVideo;
  presentation?: AppGroupCallVideo;

  // Only the page's call engine sets the following fields.

  hasAudioStream?: boolean;
  hasVideoStream?: boolean;
  hasPresentationStream?: boolean;
  amplitude?: number;
}

export interface AppGroupCall {
  id: string;
  accessHash: string;
  connectionState: AppGroupCallConnectionState;
  isLoaded?: boolean;
  version: number;
  participantsCount: number;
  streamDcId?: number;
  scheduleDate?: number;
  canChangeJoinMuted?: boolean;
  joinMuted?: boolean;
  canStartVideo?: boolean;
  scheduleStartSubscribed?: boolean;
  participants: Record<string, AppGroupCallParticipant>;
  chatId?: string;
  title?: string;

  // Only the page sets the following fields. Records from the worker don't have them.

  inviteHash?: string;
  /** The offset at which the next page of participants starts. */
  nextOffset?: string;
}

export interface AppCallProtocol {
  libraryVersions: string[];
  minLayer: number;
  maxLayer: number;
  isUdpP2p?: boolean;
  isUdpReflector?: boolean;
}

export interface AppPhoneCallConnection {
  username: string;
  password: string;
  isTurn?: boolean;
  isStun?: boolean;
  ip: string;
  ipv6: string;
  port: number;
}

export type AppPhoneCallState = 'requesting' | 'requested' | 'waiting' | 'accepted' | 'active' | 'discarded';

/** The state of the other person's microphone, camera and screen sharing. */
export interface AppPhoneCallMediaState {
  videoRotation?: number;
  isMuted?: boolean;
  isBatteryLow?: boolean;
  videoState?: 'active' | 'inactive';
  screencastState?: 'active' | 'inactive';
}

/**
 * The page merges each update of a call into the existing record,
 * so fields that are missing in an update keep their values.
 */
export interface AppPhoneCall extends AppPhoneCallMediaState {
  /** Empty until the server assigns an id. */
  id: string;
  state?: AppPhoneCallState;
  accessHash?: string;
  /** The id of the caller. */
  adminId?: string;
  /** The id of the person who is called. */
  participantId?: string;
  date?: number;
  isVideo?: boolean;
  protocol?: AppCallProtocol;
  gAHash?: number[];
  receiveDate?: number;
  gB?: number[];
  gAOrB?: number[];
  keyFingerprint?: string;
  startDate?: number;
  isP2pAllowed?: boolean;
  connections?: AppPhoneCallConnection[];
  duration?: number;
  reason?: AppDiscardReason;
  needRating?: boolean;
  needDebug?: boolean;

  // Only the page sets the following fields. Records from the worker don't have them.

  emojis?: string;
  isConnected?: boolean;
  /** The connection was there, but is broken at the moment. */
  isReconnecting?: boolean;
  /** Identifies a call that this client has started, also before it has an `id`. */
  dialId?: string;
  /** The user has ended the call. The record is kept for a moment, so that the screen can show it. */
  isHangingUp?: boolean;
}

/** Parameters of the Diffie-Hellman exchange, all numbers as big-endian bytes. */
export interface AppDhConfig {
  g: number;
  p: number[];
  random: number[];
}

export interface AppIceCandidate {
  foundation: string;
  component: string;
  protocol: string;
  priority: string;
  ip: string;
  port: string;
  type: string;
  'rel-addr'?: string;
  'rel-port'?: string;
  generation: string;
}

export interface AppGroupCallPayloadType {
  id: number;
  name: string;
  clockrate: number;
  channels?: number;
  parameters?: Record<string, string | number>;
  'rtcp-fbs'?: { type: string; subtype?: string }[];
}

export interface AppGroupCallMediaParams {
  'payload-types': AppGroupCallPayloadType[];
  'rtp-hdrexts': { id: number; uri: string }[];
}

/** The connection parameters from the server, with the field names of its JSON. */
export interface AppGroupCallConnectionData {
  transport: {
    ufrag: string;
    pwd: string;
    fingerprints: { hash: string; fingerprint: string; setup: string }[];
    candidates: AppIceCandidate[];
  };
  audio?: AppGroupCallMediaParams;
  video?: AppGroupCallMediaParams;
  /** Set for live streams, which don't use peer connections. */
  stream?: boolean;
}
