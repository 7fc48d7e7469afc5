/*
 * Turns the browser's description into JoinParams. The text is first cut into named sections, from
 * which small readers take single lines by prefix or pattern. Missing connection data or a missing
 * video group throws, while a missing audio source is merely left out. Only in P2P mode are the
 * screen, codecs and extensions read as well, since makeInitialSetup passes them on to the peer.
 */
import { toSignedSource } from './sources';
import type { JoinParams, MediaSection, ParsedPayloadType } from './types';

type Sections = Map<string, string[]>;

/** Reads the values from a session description that the other side needs. */
export function parseSdp(description: RTCSessionDescriptionInit | null | undefined, isP2p = false): JoinParams {
  if (!description?.sdp) throw new Error('Failed parsing SDP: session description is null');

  const sections = splitSections(description.sdp);
  // Searches the header first and then the sections in order, so it works whether the credentials
  // stand at session level or within a stream.
  const find = (prefix: string) => findLine([...sections.values()].flat(), prefix);
  // The line "a=ssrc:4294967295 cname:x" gives -1. Without such a line the value is 0, which is
  // falsy and therefore drops the key from the result.
  const ssrc = toSignedSource(findLine(sections.get('audio'), 'a=ssrc:')?.split(' ')[0] ?? 0);
  const videoGroup = readSourceGroup(sections, 'video');
  if (!videoGroup) throw new Error('Failed parsing SDP: no video ssrc');
  const [hash, fingerprint] = find('a=fingerprint:')?.split(' ') ?? [];
  if (!hash || !fingerprint) throw new Error('Failed parsing SDP: no fingerprint');
  const ufrag = find('a=ice-ufrag:');
  const pwd = find('a=ice-pwd:');
  if (!ufrag || !pwd) throw new Error('Failed parsing SDP: no ICE ufrag or pwd');

  const screencastGroup = isP2p ? readSourceGroup(sections, 'screencast') : undefined;
  return {
    fingerprints: [{ fingerprint, hash, setup: isP2p ? (find('a=setup:') ?? '') : 'active' }],
    ufrag,
    pwd,
    ...(ssrc && { ssrc }),
    'ssrc-groups': screencastGroup ? [videoGroup, screencastGroup] : [videoGroup],
    ...(isP2p && { ...describeMedia(sections, 'audio'), ...describeMedia(sections, 'video') }),
    ...(isP2p && describeMedia(sections, 'screencast')),
  };
}

function splitSections(sdp: string) {
  const sections: Sections = new Map();
  for (const [index, part] of sdp.split('\r\nm=').entries()) {
    const word = index ? part.slice(0, part.indexOf(' ')) : 'header';
    // Camera and screen both begin with "m=video", so only their order separates them: the second
    // video section is stored as the screen.
    const name = word === 'video' && sections.has('video') ? 'screencast' : word;
    sections.set(name, (index ? `m=${part}` : part).split('\r\n').filter(Boolean));
  }
  return sections;
}

function findLine(lines: string[] | undefined, prefix: string) {
  return lines?.find((line) => line.startsWith(prefix))?.slice(prefix.length);
}

function readSourceGroup(sections: Sections, name: MediaSection) {
  // Reads the first group only: "FID 4294967294 7" becomes the semantics "FID" with the sources
  // [-2, 7].
  const [semantics, ...sources] = findLine(sections.get(name), 'a=ssrc-group:')?.split(' ') ?? [];
  return semantics === undefined ? undefined : { semantics, sources: sources.map(toSignedSource) };
}

function describeMedia(sections: Sections, name: MediaSection) {
  const lines = sections.get(name) ?? [];
  return { [`${name}Extmap`]: readExtensions(lines), [`${name}PayloadTypes`]: readPayloadTypes(lines) };
}

function readExtensions(lines: string[]) {
  return lines.flatMap((line) => {
    // An optional direction after the id, as in "1/recvonly", is matched but not kept.
    const [, id, uri] = /^a=extmap:(\d+)(?:\/\S+)? (.+)$/.exec(line) ?? [];
    return uri ? [{ id: Number(id), uri }] : [];
  });
}

function readPayloadTypes(lines: string[]) {
  // Two passes are needed so that feedback and parameters find their payload type even if their
  // lines come before its rtpmap line. The map also keeps the order of the rtpmap lines.
  const byId = new Map<number, ParsedPayloadType>();
  for (const line of lines) {
    const [, id, name, clockrate, channels] = /^a=rtpmap:(\d+) ([^/]+)\/(\d+)(?:\/(\d+))?/.exec(line) ?? [];
    // The id is still a string here, so payload type 0 passes: "0" is truthy, and only a line
    // without a match is skipped.
    if (!id) continue;
    byId.set(Number(id), {
      id: Number(id),
      name,
      clockrate: Number(clockrate),
      ...(channels && { channels: Number(channels) }),
    });
  }

  for (const line of lines) {
    const [, kind, id, value] = /^a=(rtcp-fb|fmtp):(\d+) (.+)$/.exec(line) ?? [];
    const payloadType = byId.get(Number(id));
    if (!payloadType) continue;
    if (kind === 'fmtp') {
      const pairs = value.split(';').map((pair) => pair.trim().split('='));
      // One pair without a value, as in "odd=", makes the whole line count for nothing. Valid
      // lines for the same id are merged, and a later value replaces an earlier one.
      if (pairs.every(([, parameter]) => parameter)) {
        payloadType.parameters = { ...payloadType.parameters, ...Object.fromEntries(pairs) };
      }
    } else {
      const [type, subtype = ''] = value.split(' ');
      payloadType.feedbackTypes = [...(payloadType.feedbackTypes ?? []), { type, subtype }];
    }
  }
  return [...byId.values()];
}
