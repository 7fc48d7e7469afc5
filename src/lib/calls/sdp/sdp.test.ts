/*
 * Checks both directions of the conversion with small descriptions written by hand. The first half
 * feeds text to parseSdp and compares the values it returns; the second half gives one fixed
 * conference to buildSdp and cuts the text into parts with splitParts. The fixtures are shared
 * between tests, so a changed line or number affects several expectations at once.
 */
import { expect, test } from 'vitest';
import { buildSdp, toConferencePayloadType } from './buildSdp';
import { parseSdp } from './parseSdp';
import type { SdpConference } from './types';

/**
 * The parser splits at "\r\n", so the lines must be joined that way. It doesn't read the type.
 */
const describe = (...lines: string[]) => ({ type: 'offer' as const, sdp: `${lines.join('\r\n')}\r\n` });

const SESSION = ['v=0', 'a=fingerprint:sha-256 AB:CD', 'a=ice-ufrag:me', 'a=ice-pwd:secret', 'a=setup:actpass'];
/**
 * Holds the edge cases of the parser: an extension with a direction, payload type 0, two fmtp
 * lines for one id, a parameter without a value and the highest unsigned source.
 */
const AUDIO = [
  'm=audio 9 UDP/TLS/RTP/SAVPF 111 0',
  'a=extmap:1/recvonly urn:level',
  'a=rtpmap:111 opus/48000/2',
  'a=rtcp-fb:111 transport-cc',
  'a=fmtp:111 minptime=10;useinbandfec=1',
  'a=fmtp:111 stereo=1',
  'a=rtpmap:0 PCMU/8000',
  'a=fmtp:0 odd=',
  'a=ssrc:4294967295 cname:x',
];
/**
 * Format 101 repairs 100 through apt. The first source is above the signed range, so it has to
 * turn negative, while 7 stays the same.
 */
const VIDEO = [
  'm=video 9 UDP/TLS/RTP/SAVPF 100 101',
  'a=rtpmap:100 VP8/90000',
  'a=rtcp-fb:100 nack pli',
  'a=rtpmap:101 rtx/90000',
  'a=fmtp:101 apt=100',
  'a=ssrc-group:FID 4294967294 7',
];
/**
 * As the second video section, this one is read as the screen.
 */
const SCREEN = ['m=video 9 UDP/TLS/RTP/SAVPF 100', 'a=rtpmap:100 VP8/90000', 'a=ssrc-group:FID 8 9'];

test('a voice chat gets the credentials and the signed sources of a description', () => {
  // The comparison covers the whole object, so it also proves that the screen's group, the codecs
  // and the extensions are left out without the P2P flag. The setup is "active" although the
  // description says "actpass".
  expect(parseSdp(describe(...SESSION, ...AUDIO, ...VIDEO, ...SCREEN))).toEqual({
    fingerprints: [{ hash: 'sha-256', fingerprint: 'AB:CD', setup: 'active' }],
    ufrag: 'me',
    pwd: 'secret',
    ssrc: -1,
    'ssrc-groups': [{ semantics: 'FID', sources: [-2, 7] }],
  });
});

test('the other side of a phone call also learns of codecs, extensions and the screen', () => {
  // The description is the same as in the test before; only the flag differs.
  const params = parseSdp(describe(...SESSION, ...AUDIO, ...VIDEO, ...SCREEN), true);
  expect(params).toMatchObject({
    fingerprints: [{ setup: 'actpass' }],
    'ssrc-groups': [{ sources: [-2, 7] }, { sources: [8, 9] }],
    audioExtmap: [{ id: 1, uri: 'urn:level' }],
    screencastPayloadTypes: [{ id: 100, name: 'VP8', clockrate: 90000 }],
  });
  // Both fmtp lines of 111 end up in one object, with values kept as strings. PCMU has no
  // parameters at all because its only line is "odd=".
  expect(params.audioPayloadTypes).toEqual([
    {
      id: 111,
      name: 'opus',
      clockrate: 48000,
      channels: 2,
      parameters: { minptime: '10', useinbandfec: '1', stereo: '1' },
      feedbackTypes: [{ type: 'transport-cc', subtype: '' }],
    },
    { id: 0, name: 'PCMU', clockrate: 8000 },
  ]);
  // Runs the parsed types through the converter as well, to show that the feedback arrives under
  // the key that buildSdp reads.
  expect(params.videoPayloadTypes!.map(toConferencePayloadType)).toMatchObject([
    { id: 100, 'rtcp-fbs': [{ type: 'nack', subtype: 'pli' }] },
    { id: 101, parameters: { apt: '100' } },
  ]);
});

// The checks run in a fixed order, so each description must pass those before its own. The third
// has a hash without a fingerprint and lacks credentials too, but the fingerprint is checked
// first. The fourth has a ufrag but no pwd.
test.each([
  ['session description is null', undefined],
  ['no video ssrc', describe(...SESSION, ...AUDIO)],
  ['no fingerprint', describe('v=0', 'a=fingerprint:sha-256', ...VIDEO)],
  ['no ICE ufrag or pwd', describe('v=0', 'a=fingerprint:sha-256 AB', 'a=ice-ufrag:me', ...VIDEO)],
])('a description is refused: %s', (reason, description) => {
  expect(() => parseSdp(description)).toThrow(`Failed parsing SDP: ${reason}`);
});

const OPUS = {
  id: 111,
  name: 'opus',
  clockrate: 48000,
  channels: 2,
  parameters: { minptime: 10, useinbandfec: 1 },
  'rtcp-fbs': [{ type: 'transport-cc', subtype: '' }],
};
/**
 * The values are chosen to make the modes visible: "actpass" shows whether the role is kept or
 * replaced, and stream 4 leaves the ids 2 and 3 to the data channel. That stream isn't main and
 * has a negative source, so it covers port 0 and the unsigned conversion.
 */
const CONFERENCE: SdpConference = {
  sessionId: 5,
  transport: {
    ufrag: 'them',
    pwd: 'hidden',
    fingerprints: [{ hash: 'sha-256', fingerprint: 'EF', setup: 'actpass' }],
    candidates: [
      {
        foundation: '1',
        component: '1',
        protocol: 'udp',
        priority: '9',
        ip: '10.0.0.1',
        port: '5000',
        type: 'host',
        generation: '0',
      },
    ],
  },
  audioPayloadTypes: [OPUS],
  videoPayloadTypes: [{ id: 100, name: 'VP8', clockrate: 90000 }],
  audioExtensions: [{ id: 1, uri: 'urn:level' }],
  videoExtensions: [],
  ssrcs: [
    { mid: '0', endpoint: '0', userId: '', isMain: true, sourceGroups: [{ sources: [11] }] },
    {
      mid: '1',
      endpoint: '1',
      userId: '',
      isMain: true,
      isVideo: true,
      sourceGroups: [{ semantics: 'FID', sources: [12, 13] }],
    },
    { mid: '4', endpoint: 'audio-2', userId: '7', sourceGroups: [{ sources: [-2] }] },
  ],
};

/** Splits a description into its parts by media id. Each part is a list of lines. */
function splitParts(sdp: string) {
  // The written text must end in a plain "\n", unlike the "\r\n" that the parser expects.
  expect(sdp).toMatch(/[^\r]\n$/);
  // Splitting removes the "m=" of each part, so it is put back below. Trimming first keeps an
  // empty line out of the last part.
  const [header, ...parts] = sdp.trimEnd().split('\nm=');
  const lines = parts.map((part) => `m=${part}`.split('\n'));
  const mids = lines.map((part) => part.find((line) => line.startsWith('a=mid:'))!.slice(6));
  return { header: header.split('\n'), mids, byMid: Object.fromEntries(mids.map((mid, i) => [mid, lines[i]])) };
}

test('the offer for a voice chat has the data channel third, and one part for each participant', () => {
  const { header, mids, byMid } = splitParts(buildSdp(CONFERENCE));
  expect(header).toEqual(expect.arrayContaining(['o=- 5 2 IN IP4 0.0.0.0', 'a=group:BUNDLE 0 1 4 2', 'a=ice-lite']));
  // The parts follow another order than the BUNDLE line checked above, where the data channel
  // comes last.
  expect(mids).toEqual(['0', '1', '2', '4']);
  expect(byMid['0']).toContain('a=sendrecv');
  // Compares the complete part, so the order of lines is fixed too. There is no ssrc-group line
  // because the group has no semantics, and -2 appears as 4294967294.
  expect(byMid['4']).toEqual([
    'm=audio 0 RTP/SAVPF 111',
    'c=IN IP4 0.0.0.0',
    'b=AS:1300',
    'a=mid:4',
    'a=rtcp-mux',
    'a=rtpmap:111 opus/48000/2',
    'a=fmtp:111 minptime=10; useinbandfec=1;',
    'a=rtcp-fb:111 transport-cc',
    'a=rtcp:1 IN IP4 0.0.0.0',
    'a=extmap:1 urn:level',
    'a=ice-ufrag:them',
    'a=ice-pwd:hidden',
    'a=fingerprint:sha-256 EF',
    'a=setup:passive',
    'a=candidate:1 1 udp 9 10.0.0.1 5000 typ host generation 0',
    'a=sendonly',
    'a=bundle-only',
    'a=ssrc:4294967294 cname:audio-2',
    'a=ssrc:4294967294 msid:audio-2 audio-2',
    'a=ssrc:4294967294 mslabel:audio-2',
    'a=ssrc:4294967294 label:audio-2',
  ]);
});

// The three flags are isAnswer, isPresentation and isP2p, in the order of buildSdp's parameters.
test.each([
  ['an answer takes and names no sources', [true, false, false], '0 1 4 2', 'a=recvonly'],
  ['a screen has no data channel', [true, true, false], '0 1 4', 'a=recvonly'],
  ['a phone call has its data channel last', [false, false, true], '0 1 4 3', 'a=ssrc:13 label:1'],
] as const)('%s', (_name, modes, bundle, lastLine) => {
  const { header, byMid } = splitParts(buildSdp(CONFERENCE, ...modes));
  expect(header).toContain(`a=group:BUNDLE ${bundle}`);
  // The last line shows where writeMedia stopped: an answer ends with its direction, whereas a
  // phone call goes on to the label of the second source, 13.
  expect(byMid['1'].at(-1)).toBe(lastLine);
  // The role from the conference may only appear in a phone call; the other modes write "passive".
  expect(byMid['1'].includes('a=setup:actpass')).toBe(modes[2]);
});

test('a participant who has left keeps an inactive place in the description', () => {
  // Copies each stream, so the shared conference stays unchanged for other tests.
  const ssrcs = CONFERENCE.ssrcs.map((media) => ({ ...media, isRemoved: media.mid === '4' }));
  const { mids, byMid } = splitParts(buildSdp({ ...CONFERENCE, ssrcs }));
  expect(mids).toContain('4');
  // "a=inactive" directly after the extension proves that no transport lines or sources are
  // written for a removed stream.
  expect(byMid['4'].slice(-2)).toEqual(['a=extmap:1 urn:level', 'a=inactive']);
});
