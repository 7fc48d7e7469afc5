import { handleError } from '../../../framework';
import type { AppGroupCallConnectionData, AppGroupCallConnectionState } from '../../../shared/types';
import { buildSdp } from '../sdp/buildSdp';
import { parseSdp } from '../sdp/parseSdp';
import type { JoinParams, SdpConference, SdpMedia } from '../sdp/types';
import { type GroupCallEngine, groupCall, reportStreams, setStream } from './engine';
import { handleGroupCallTrack } from './remoteTracks';

const REPORTED_STATES: Partial<Record<RTCPeerConnectionState, AppGroupCallConnectionState>> = {
  new: 'connecting',
  connecting: 'connecting',
  connected: 'connected',
  disconnected: 'reconnecting',
  failed: 'disconnected',
};

/** Opens a connection to the server: for sound, camera and data, or only for the screen. */
export async function createGroupCallPeer(
  engine: GroupCallEngine,
  streams: MediaStream[],
  isPresentation = false,
): Promise<JoinParams> {
  const connection = new RTCPeerConnection();
  if (isPresentation) {
    engine.screenshareConnection = connection;
  } else {
    engine.connection = connection;
    // The server expects this channel. The client doesn't use its messages.
    connection.createDataChannel('data', { id: 0 });
    // The state of the ICE connection can't be used here: it often stays "disconnected" when all attempts have failed.
    connection.onconnectionstatechange = () => {
      const connectionState = REPORTED_STATES[connection.connectionState];
      if (connectionState && groupCall.engine === engine) {
        engine.onUpdate({ '@type': 'updateGroupCallConnectionState', connectionState });
      }
    };
    connection.ontrack = (event) => handleGroupCallTrack(engine, event);
  }
  for (const stream of streams) {
    const [track] = stream.getTracks();
    connection.addTrack(track, stream);
    // Stored at once, so that the streams are closed if the voice chat ends in the meantime.
    const pictureKind = isPresentation ? 'presentation' : 'video';
    setStream(engine, engine.myId, track.kind === 'audio' ? 'audio' : pictureKind, stream);
  }

  const offer = await connection.createOffer({ offerToReceiveVideo: true, offerToReceiveAudio: !isPresentation });
  await connection.setLocalDescription(offer);
  const params = parseSdp(connection.localDescription);
  const conference = { ssrcs: describeOwnMedia(params, isPresentation) };
  if (isPresentation) engine.screenshareConference = conference;
  else engine.conference = conference;

  reportStreams(engine, engine.myId);
  return params;
}

function describeOwnMedia({ ssrc = 0, 'ssrc-groups': groups }: JoinParams, isPresentation: boolean) {
  const own = { userId: '', isMain: true, isPresentation };
  const media: SdpMedia[] = [];
  if (!isPresentation) {
    media.push({ ...own, isVideo: false, sourceGroups: [{ sources: [ssrc] }], endpoint: '0', mid: '0' });
  }
  if (groups) {
    const mid = isPresentation ? '0' : '1';
    media.push({ ...own, isVideo: true, sourceGroups: groups, endpoint: mid, mid });
  }
  return media;
}

/** Completes the connection with the server's answer. */
export async function handleGroupCallAnswer(
  { transport, audio, video }: AppGroupCallConnectionData,
  isPresentation: boolean,
) {
  const { engine } = groupCall;
  const connection = isPresentation ? engine?.screenshareConnection : engine?.connection;
  const own = isPresentation ? engine?.screenshareConference : engine?.conference;
  if (!engine || !connection || !own) return;

  const conference: SdpConference = {
    ...own,
    transport,
    sessionId: Date.now(),
    audioExtensions: audio?.['rtp-hdrexts'] ?? [],
    audioPayloadTypes: audio?.['payload-types'] ?? [],
    videoExtensions: video?.['rtp-hdrexts'] ?? [],
    videoPayloadTypes: video?.['payload-types'] ?? [],
  };
  // Stored at once, since participants may arrive while the browser still processes the answer.
  if (isPresentation) engine.screenshareConference = conference;
  else engine.conference = conference;

  try {
    await connection.setRemoteDescription({ type: 'answer', sdp: buildSdp(conference, true, isPresentation) });
  } catch (error) {
    if (groupCall.engine !== engine) return;
    handleError(error);
    // Without the first negotiation, the user would never hear anything.
    if (!isPresentation && !connection.remoteDescription) {
      engine.onUpdate({ '@type': 'updateGroupCallConnectionState', connectionState: 'disconnected' });
    }
  }
}
