import type {
  AppGroupCallConnectionData,
  AppGroupCallPayloadType,
  AppGroupCallSourceGroup,
  AppIceCandidate,
} from '../../../shared/types';

export type RtpExtension = { id: number; uri: string };

/** A payload type as session descriptions contain it. */
export type ParsedPayloadType = Omit<AppGroupCallPayloadType, 'rtcp-fbs' | 'parameters'> & {
  parameters?: Record<string, string>;
  feedbackTypes?: { type: string; subtype: string }[];
};

export type Fingerprint = { fingerprint: string; hash: string; setup: string };

/** The connection data of one side. Sources are signed 32-bit numbers here, but unsigned in session descriptions. */
export type JoinParams = {
  fingerprints: Fingerprint[];
  ufrag: string;
  pwd: string;
  ssrc?: number;
  'ssrc-groups'?: AppGroupCallSourceGroup[];
} & Partial<Record<`${MediaSection}Extmap`, RtpExtension[]>> &
  Partial<Record<`${MediaSection}PayloadTypes`, ParsedPayloadType[]>>;

export type MediaSection = 'audio' | 'video' | 'screencast';

export type SdpCandidate = AppIceCandidate | { sdpString: string };

/** A sound or video stream of a conference. The order is that in which they were added to the connection. */
export type SdpMedia = {
  mid: string;
  endpoint: string;
  /** Empty for the user's own streams. */
  userId: string;
  isMain?: boolean;
  isVideo?: boolean;
  isPresentation?: boolean;
  /** A removed stream keeps its place in the description. */
  isRemoved?: boolean;
  sourceGroups: { semantics?: string; sources: (number | string)[] }[];
};

export type SdpConference = {
  sessionId: number;
  transport: Omit<AppGroupCallConnectionData['transport'], 'candidates'> & { candidates: SdpCandidate[] };
  audioPayloadTypes: AppGroupCallPayloadType[];
  videoPayloadTypes: AppGroupCallPayloadType[];
  audioExtensions: RtpExtension[];
  videoExtensions: RtpExtension[];
  ssrcs: SdpMedia[];
};
