/*
 * Builds a session description as a list of lines, from the header through one section for each
 * stream to the data channel. buildSdp fixes the order of the sections, and writeMedia and
 * writeDataChannel both take their connection lines from writeTransport. The isP2p flag runs
 * through nearly all of it: it changes the data channel's id and place, the setup role, the
 * direction of streams and whether an answer names sources.
 */
import type { AppGroupCallPayloadType } from '../../../shared/types';
import { toUnsignedSource } from './sources';
import type { ParsedPayloadType, SdpCandidate, SdpConference, SdpMedia } from './types';

/** Writes the session description of the other side, which the browser needs in this format. */
export function buildSdp(conference: SdpConference, isAnswer = false, isPresentation = false, isP2p = false) {
  const { sessionId, ssrcs } = conference;
  // The id must not collide with a stream. A phone call uses 0, 1 and 2 for sound, camera and
  // screen, so 3 is next; otherwise 2 is kept free between the first two streams and those of
  // participants.
  const dataMid = isP2p ? '3' : '2';
  const mids = ssrcs.map(({ mid }) => mid);
  const isOwn = ({ mid }: SdpMedia) => mid === '0' || mid === '1';
  const writeAll = (media: SdpMedia[]) => media.flatMap((one) => writeMedia(conference, one, isAnswer, isP2p));

  // The order of sections differs from that in the BUNDLE line, which puts the data channel last.
  // With streams 0, 1 and 4 outside a phone call, the group reads "0 1 4 2", but the sections
  // follow as 0, 1, 2, 4. A new participant is thus added at the end and moves no earlier section.
  const lines = [
    'v=0',
    `o=- ${sessionId} 2 IN IP4 0.0.0.0`,
    's=-',
    't=0 0',
    'a=ice-options:trickle',
    'a=msid-semantic:WMS *',
    `a=group:BUNDLE ${(isPresentation ? mids : [...mids, dataMid]).join(' ')}`,
    ...(isP2p ? [] : ['a=ice-lite']),
    ...writeAll(isP2p ? ssrcs : ssrcs.filter(isOwn)),
    ...(isPresentation ? [] : writeDataChannel(conference, dataMid, isP2p)),
    ...writeAll(isP2p ? [] : ssrcs.filter((one) => !isOwn(one))),
  ];
  return `${lines.join('\n')}\n`;
}

/**
 * Only the key of the feedback list changes. Without feedback the new key is present but
 * undefined, which writePayloadType treats as an empty list.
 */
export function toConferencePayloadType({ feedbackTypes, ...rest }: ParsedPayloadType): AppGroupCallPayloadType {
  return { ...rest, 'rtcp-fbs': feedbackTypes };
}

/**
 * Outside a phone call the other side is always written as passive, which fits the "active" that
 * parseSdp reports for the local side. In a phone call the role comes from the peer's own
 * description.
 */
function writeTransport({ transport }: SdpConference, isP2p: boolean) {
  return [
    `a=ice-ufrag:${transport.ufrag}`,
    `a=ice-pwd:${transport.pwd}`,
    ...transport.fingerprints.flatMap(({ hash, fingerprint, setup }) => [
      `a=fingerprint:${hash} ${fingerprint}`,
      `a=setup:${isP2p ? setup : 'passive'}`,
    ]),
    ...transport.candidates.map((candidate) => `a=${writeCandidate(candidate)}`),
  ];
}

function writeCandidate(candidate: SdpCandidate) {
  // A candidate of this kind is already a complete line except for the "a=" that writeTransport
  // puts in front.
  if ('sdpString' in candidate) return candidate.sdpString;
  const { foundation, component, protocol, priority, ip, port, type, generation } = candidate;
  const relay = candidate['rel-addr'] ? ` raddr ${candidate['rel-addr']} rport ${candidate['rel-port']}` : '';
  const address = [foundation, component, protocol, priority, ip, port].join(' ');
  return `candidate:${address} typ ${type}${relay} generation ${generation}`;
}

function writePayloadType({ id, name, clockrate, channels, parameters, ...rest }: AppGroupCallPayloadType) {
  // Each pair ends with a semicolon, and the pairs are joined by a space: "minptime=10;
  // useinbandfec=1;". With no pairs, the fmtp line is left out.
  const pairs = Object.entries(parameters ?? {}).map(([key, value]) => `${key}=${value};`);
  return [
    `a=rtpmap:${id} ${name}/${clockrate}${channels ? `/${channels}` : ''}`,
    ...(pairs.length ? [`a=fmtp:${id} ${pairs.join(' ')}`] : []),
    ...(rest['rtcp-fbs'] ?? []).map(({ type, subtype }) => `a=rtcp-fb:${id} ${type}${subtype ? ` ${subtype}` : ''}`),
  ];
}

function writeMedia(conference: SdpConference, media: SdpMedia, isAnswer: boolean, isP2p: boolean) {
  const { isVideo, isMain, isRemoved, mid, sourceGroups, endpoint } = media;
  const payloadTypes = isVideo ? conference.videoPayloadTypes : conference.audioPayloadTypes;
  const extensions = isVideo ? conference.videoExtensions : conference.audioExtensions;
  // Port 0 would normally mark a section as refused. Together with "bundle-only" further down, it
  // means instead that the section shares the connection of its group.
  const lines = [
    `m=${isVideo ? 'video' : 'audio'} ${isMain ? 1 : 0} RTP/SAVPF ${payloadTypes.map(({ id }) => id).join(' ')}`,
    'c=IN IP4 0.0.0.0',
    'b=AS:1300',
    `a=mid:${mid}`,
    'a=rtcp-mux',
    ...payloadTypes.flatMap(writePayloadType),
    'a=rtcp:1 IN IP4 0.0.0.0',
    ...(isVideo ? ['a=rtcp-rsize'] : []),
    ...extensions.map(({ id, uri }) => `a=extmap:${id} ${uri}`),
  ];
  // With "bundle-only", the same track would be used again later, but stay silent in Chromium.
  if (isRemoved) return [...lines, 'a=inactive'];

  lines.push(...writeTransport(conference, isP2p));
  // An answer outside a phone call ends here, so the other side only receives on this section and
  // names no sources. An answer in a phone call goes on, since both sides send.
  if (isAnswer && !isP2p) return [...lines, 'a=recvonly'];

  const isBundleOnly = isP2p || !isMain;
  return [
    ...lines,
    `a=${isP2p || isMain ? 'sendrecv' : 'sendonly'}`,
    ...(isBundleOnly ? ['a=bundle-only'] : []),
    ...sourceGroups.flatMap((group) => writeSources(group, endpoint)),
  ];
}

function writeSources({ semantics, sources }: SdpMedia['sourceGroups'][number], endpoint: string) {
  // Sources may arrive signed, but the description needs them unsigned: -2 is written as
  // 4294967294. A group without semantics gets no group line, just the four lines for each source.
  const unsigned = sources.map(toUnsignedSource);
  return [
    ...(semantics ? [`a=ssrc-group:${[semantics, ...unsigned].join(' ')}`] : []),
    ...unsigned.flatMap((source) =>
      [`cname:${endpoint}`, `msid:${endpoint} ${endpoint}`, `mslabel:${endpoint}`, `label:${endpoint}`].map(
        (detail) => `a=ssrc:${source} ${detail}`,
      ),
    ),
  ];
}

function writeDataChannel(conference: SdpConference, mid: string, isP2p: boolean) {
  return [
    'm=application 1 UDP/DTLS/SCTP webrtc-datachannel',
    'c=IN IP4 0.0.0.0',
    ...writeTransport(conference, isP2p),
    'a=ice-options:trickle',
    `a=mid:${mid}`,
    'a=sctp-port:5000',
    'a=max-message-size:262144',
  ];
}
