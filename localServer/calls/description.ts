/** What a client tells the server about its connection when it joins a voice chat or shares its screen. */
export type ClientParams = {
  ufrag: string;
  pwd: string;
  fingerprints: { hash: string; fingerprint: string }[];
  /** The source number of the microphone's sound. A shared screen has none. */
  ssrc?: number;
  'ssrc-groups': { semantics: string; sources: number[] }[];
};

const payloadType = (id: number, name: string, clockrate: number, more = {}) => ({
  id,
  name,
  clockrate,
  'rtcp-fbs': [],
  ...more,
});
const AUDIO = {
  'payload-types': [payloadType(111, 'opus', 48000, { channels: 2, parameters: { minptime: 10, useinbandfec: 1 } })],
  'rtp-hdrexts': [],
};
const VIDEO = {
  'payload-types': [
    payloadType(100, 'VP8', 90000, { 'rtcp-fbs': [{ type: 'nack', subtype: 'pli' }] }),
    payloadType(101, 'rtx', 90000, { parameters: { apt: 100 } }),
  ],
  'rtp-hdrexts': [],
};

/** Writes the session description that the client itself would send to this server. */
export function makeOffer(params: ClientParams): string {
  const { ufrag, pwd, ssrc } = params;
  const [{ hash, fingerprint }] = params.fingerprints;
  const transport = [
    `a=ice-ufrag:${ufrag}`,
    `a=ice-pwd:${pwd}`,
    `a=fingerprint:${hash} ${fingerprint}`,
    'a=setup:active',
  ];
  const media = (mid: number, kind: string, ids: string, codecs: string[], sources: number[]) => [
    `m=${kind} 9 UDP/TLS/RTP/SAVPF ${ids}`,
    'c=IN IP4 0.0.0.0',
    `a=mid:${mid}`,
    ...transport,
    'a=rtcp-mux',
    'a=sendrecv',
    ...codecs,
    ...sources.map((source) => `a=ssrc:${source >>> 0} cname:client`),
  ];
  const video = (mid: number) =>
    media(
      mid,
      'video',
      '100 101',
      ['a=rtpmap:100 VP8/90000', 'a=rtpmap:101 rtx/90000', 'a=fmtp:101 apt=100'],
      params['ssrc-groups'][0].sources,
    );
  const sections =
    ssrc === undefined
      ? video(0)
      : [
          ...media(0, 'audio', '111', ['a=rtpmap:111 opus/48000/2'], [ssrc]),
          ...video(1),
          'm=application 9 UDP/DTLS/SCTP webrtc-datachannel',
          'c=IN IP4 0.0.0.0',
          'a=mid:2',
          ...transport,
          'a=sctp-port:5000',
        ];
  const bundle = ssrc === undefined ? '0' : '0 1 2';
  const header = ['v=0', 'o=- 1 2 IN IP4 0.0.0.0', 's=-', 't=0 0', `a=group:BUNDLE ${bundle}`];
  return `${[...header, ...sections].join('\r\n')}\r\n`;
}

/** Reads from the server's session description what the client needs to connect. */
export function describeAnswer(sdp: string) {
  const read = (name: string) => new RegExp(`a=${name}:(.*)`).exec(sdp)![1].trim();
  const [hash, fingerprint] = read('fingerprint').split(' ');
  const [foundation, component, , priority, ip, port] = read('candidate').split(' ');
  return {
    transport: {
      ufrag: read('ice-ufrag'),
      pwd: read('ice-pwd'),
      fingerprints: [{ hash, fingerprint, setup: 'passive' }],
      candidates: [{ foundation, component, protocol: 'udp', priority, ip, port, type: 'host', generation: '0' }],
    },
    audio: AUDIO,
    video: VIDEO,
  };
}
