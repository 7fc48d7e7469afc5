import type {
  AppGroupCallConnectionData,
  AppGroupCallPayloadType,
  AppGroupCallSourceGroup,
  AppIceCandidate,
} from '../../../shared/types';

export type RtpExtension = { id: number; uri: string };

/** As a session description tells it. */
export type ParsedPayloadType = Omit<AppGroupCallPayloadType, 'rtcp-fbs' | 'parameters'> & {
  parameters?: Record<string, string>;
  feedbackTypes?: { type: string; subtype: string }[];
};

export type Fingerprint = { fingerprint: string; hash: string; setup: string };

/** What one side tells of its connection. Sources are signed 32-bit numbers here, and unsigned in session descriptions. */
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

/** One sound or picture of a conference, in the order in which the connection learned of them. */
export type SdpMedia = {
  mid: string;
  endpoint: string;
  /** Empty for the user's own. */
  userId: string;
  isMain?: boolean;
  isVideo?: boolean;
  isPresentation?: boolean;
  /** Its place in the description stays. */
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
