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
  /** 10,000 stands for 100 %. */
  volume?: number;
  date: Date;
  video?: AppGroupCallVideo;
  presentation?: AppGroupCallVideo;

  // Written by the page's call engine only.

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

  // Written by the page only.

  chatId?: string;
  title?: string;
  inviteHash?: string;
  /** Where the next page of participants starts. */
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

/** What the other party tells of its microphone, camera and screen. */
export interface AppPhoneCallMediaState {
  videoRotation?: number;
  isMuted?: boolean;
  isBatteryLow?: boolean;
  videoState?: 'active' | 'inactive';
  screencastState?: 'active' | 'inactive';
}

/** The page merges each state of a call over the one before, so a later record keeps the fields of the earlier ones. */
export interface AppPhoneCall extends AppPhoneCallMediaState {
  /** Empty until the server gives one. */
  id: string;
  state?: AppPhoneCallState;
  accessHash?: string;
  /** The caller. */
  adminId?: string;
  /** The callee. */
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

  // Written by the page only.

  emojis?: string;
  isConnected?: boolean;
  /** Names a call from this client, also while it has no id yet. */
  dialId?: string;
  /** The user has ended it. The record stays for a moment, so that the screen can say so. */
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

/** The server's half of the negotiation, as its JSON names the fields. */
export interface AppGroupCallConnectionData {
  transport: {
    ufrag: string;
    pwd: string;
    fingerprints: { hash: string; fingerprint: string; setup: string }[];
    candidates: AppIceCandidate[];
  };
  audio?: AppGroupCallMediaParams;
  video?: AppGroupCallMediaParams;
  /** Set for a live stream that is not carried by peer connections. */
  stream?: boolean;
}
