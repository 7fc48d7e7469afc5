/*
 * Translates between three forms of a call's connection data. makeInitialSetup turns parsed local
 * parameters into a message, and makePeerConference turns such a message into the conference that
 * buildSdp writes out. Sources leave here as unsigned numbers. When isOutgoing is false, both
 * directions reduce the video formats to VP8 and its repair format, while the outgoing side passes
 * both lists on unchanged.
 */
import { toConferencePayloadType } from '../sdp/buildSdp';
import { toUnsignedSource } from '../sdp/sources';
import type { Fingerprint, JoinParams, ParsedPayloadType, RtpExtension, SdpConference, SdpMedia } from '../sdp/types';

type SignalledMedia = {
  ssrc: string;
  ssrcGroups: { semantics: string; ssrcs: number[] }[];
  payloadTypes: ParsedPayloadType[];
  rtpExtensions: RtpExtension[];
};

export type InitialSetup = {
  '@type': 'InitialSetup';
  fingerprints: Fingerprint[];
  ufrag: string;
  pwd: string;
  audio?: SignalledMedia;
  video?: SignalledMedia;
  screencast?: SignalledMedia;
};

export type MediaState = {
  '@type': 'MediaState';
  videoRotation: number;
  isMuted: boolean;
  isBatteryLow: boolean;
  videoState: 'active' | 'inactive';
  screencastState: 'active' | 'inactive';
};

/** The messages between the two sides of a call. They are encrypted, so the server can't read them. */
export type SignalingMessage =
  InitialSetup | { '@type': 'Candidates'; candidates: { sdpString: string }[] } | MediaState;

/** Returns `undefined` if sound, camera or screen is missing in the description. */
export function makeInitialSetup(params: JoinParams, isOutgoing: boolean): InitialSetup | undefined {
  const { fingerprints, ufrag, pwd, ssrc, 'ssrc-groups': groups = [] } = params;
  // The groups are told apart by position alone: the first is the camera, the second the screen.
  // parseSdp returns the second one only in its P2P mode. A source of 0 counts as missing.
  if (!ssrc || groups.length < 2) return undefined;

  // The first source of the group also serves as the main one: [-2, 7] gives the ssrc "4294967294"
  // and the ssrcs [4294967294, 7].
  const describePicture = (kind: 'video' | 'screencast', { semantics, sources }: (typeof groups)[number]) => {
    const payloadTypes = params[`${kind}PayloadTypes`] ?? [];
    return {
      ssrc: String(toUnsignedSource(sources[0])),
      ssrcGroups: [{ semantics, ssrcs: sources.map(toUnsignedSource) }],
      payloadTypes: isOutgoing ? payloadTypes : keepVp8(payloadTypes),
      rtpExtensions: params[`${kind}Extmap`] ?? [],
    };
  };
  return {
    '@type': 'InitialSetup',
    fingerprints,
    ufrag,
    pwd,
    audio: {
      ssrc: String(toUnsignedSource(ssrc)),
      ssrcGroups: [],
      payloadTypes: params.audioPayloadTypes ?? [],
      rtpExtensions: params.audioExtmap ?? [],
    },
    video: describePicture('video', groups[0]),
    screencast: describePicture('screencast', groups[1]),
  };
}

/** Keeps only VP8, which all clients have, and the format for its lost packets. A list without VP8 stays as it is. */
export function keepVp8(payloadTypes: ParsedPayloadType[]) {
  const vp8 = payloadTypes.find(({ name }) => name === 'VP8');
  if (!vp8) return payloadTypes;
  // Parsed parameters are strings, hence the conversion: with VP8 as 100, the entry with apt "100"
  // is kept. Without apt the result is NaN, which equals no id.
  const repair = payloadTypes.find(({ parameters }) => Number(parameters?.apt) === vp8.id);
  return repair ? [vp8, repair] : [vp8];
}

/**
 * Candidates start out empty because they have their own message type. The mids are fixed, so a
 * setup without video still gives the screen "2", and "3" stays free for the data channel of
 * buildSdp.
 */
export function makePeerConference(setup: InitialSetup, isOutgoing: boolean): SdpConference {
  const { fingerprints, ufrag, pwd, audio, video, screencast } = setup;
  const videoPayloadTypes = video?.payloadTypes ?? [];
  const addPicture = (media: SignalledMedia | undefined, mid: string, isPresentation: boolean): SdpMedia[] =>
    media
      ? [
          {
            userId: '',
            mid,
            endpoint: mid,
            isVideo: true,
            isPresentation,
            sourceGroups: media.ssrcGroups.map(({ semantics, ssrcs }) => ({ semantics, sources: ssrcs })),
          },
        ]
      : [];
  return {
    sessionId: Date.now(),
    transport: { ufrag, pwd, fingerprints, candidates: [] },
    audioPayloadTypes: (audio?.payloadTypes ?? []).map(toConferencePayloadType),
    audioExtensions: audio?.rtpExtensions ?? [],
    videoPayloadTypes: (isOutgoing ? videoPayloadTypes : keepVp8(videoPayloadTypes)).map(toConferencePayloadType),
    videoExtensions: video?.rtpExtensions ?? [],
    ssrcs: [
      ...(audio ? [{ userId: '', mid: '0', endpoint: '0', sourceGroups: [{ sources: [audio.ssrc] }] }] : []),
      ...addPicture(video, '1', false),
      ...addPicture(screencast, '2', true),
    ],
  };
}
