import { handleError } from '../../../framework';
import type { AppGroupCallParticipant, AppGroupCallVideo } from '../../../shared/types';
import { buildSdp } from '../sdp/buildSdp';
import type { SdpConference, SdpMedia } from '../sdp/types';
import { type GroupCallEngine, groupCall, reportStreams, setParticipantGain } from './engine';
import { closePresentationConnection, reportLoss, toggleGroupCallStream } from './ownStreams';
import { getStoredGain, isSilent } from './remoteTracks';

/** Makes room in the connection for new streams of participants, and removes those that have ended. */
export function handleGroupCallParticipants(changed: AppGroupCallParticipant[]) {
  const { engine } = groupCall;
  const conference = engine?.conference;
  if (!engine?.connection || !conference?.transport) return;

  for (const participant of changed) {
    const wasSilent = isSilent(engine.participants.get(participant.id));
    engine.participants.set(participant.id, participant);
    if (isSilent(participant) !== wasSilent) setParticipantGain(participant.id, getStoredGain(participant));
  }
  const self = changed.find(({ isSelf }) => isSelf);
  if (self) {
    const ownSource = conference.ssrcs.find(({ isMain, isVideo }) => isMain && !isVideo)?.sourceGroups[0].sources[0];
    const isReplaced = self.source !== ownSource;
    if (self.isLeft || isReplaced) {
      // The user has joined on another device or was removed from the voice chat. But the server also removes people
      // whose line is broken.
      const isJoinedElsewhere = isReplaced || engine.connection.connectionState === 'connected';
      engine.onUpdate({
        '@type': 'updateGroupCallConnectionState',
        connectionState: 'disconnected',
        isJoinedElsewhere,
      });
      return;
    }
    if (self.isMuted && !self.canSelfUnmute) {
      void toggleGroupCallStream('audio', false);
      // Tells the others that the video has ended, since they would wait for it.
      reportLoss(engine, 'video');
      closePresentationConnection(false);
    }
  }

  for (const participant of changed) {
    if (participant === self) continue;
    const known = conference.ssrcs.filter(({ userId }) => userId === participant.id);
    conference.ssrcs = updateMedia(engine, conference.ssrcs, known, participant);
  }
  void renegotiate(engine);
}

function updateMedia(
  engine: GroupCallEngine,
  ssrcs: SdpMedia[],
  known: SdpMedia[],
  participant: AppGroupCallParticipant,
): SdpMedia[] {
  const { id: userId, source, isLeft, isVideoJoined, video, presentation } = participant;
  const wanted: Omit<SdpMedia, 'mid'>[] = [];
  const voice = `audio${source}`;
  // A voice that has been heard keeps its place until the participant leaves: for each new one, the browser creates a
  // track and an audio node that it never frees.
  const hasSpoken = known.some(({ endpoint, isRemoved }) => endpoint === voice && !isRemoved);
  if (!isLeft && (hasSpoken || !isSilent(participant))) {
    wanted.push({ userId, endpoint: voice, sourceGroups: [{ sources: [source] }] });
  }
  const addPicture = ({ endpoint, sourceGroups }: AppGroupCallVideo, isPresentation: boolean) =>
    wanted.push({ userId, isVideo: true, isPresentation, endpoint, sourceGroups });
  if (!isLeft && isVideoJoined && video) addPicture(video, false);
  if (!isLeft && presentation) addPicture(presentation, true);

  const isWanted = (media: SdpMedia) => wanted.some(({ endpoint }) => endpoint === media.endpoint);
  const changed = ssrcs.map((media) =>
    known.includes(media) && media.isRemoved !== !isWanted(media) ? { ...media, isRemoved: !isWanted(media) } : media,
  );
  const added = wanted.filter(({ endpoint }) => !known.some((media) => media.endpoint === endpoint));
  return [...changed, ...added.map((media) => ({ ...media, mid: String(++engine.lastMid) }))];
}

/** Negotiates the present streams with the browser. Changes in the meantime lead to another round. */
async function renegotiate(engine: GroupCallEngine) {
  engine.hasWaitingChanges = true;
  if (engine.isNegotiating) return;

  engine.isNegotiating = true;
  while (engine.hasWaitingChanges && groupCall.engine === engine) {
    engine.hasWaitingChanges = false;
    const conference = engine.conference as SdpConference;
    const offered = new Set(conference.ssrcs.map(({ mid }) => mid));
    try {
      await offerConference(engine, buildSdp(conference));
      for (const mid of offered) engine.acceptedMids.add(mid);
    } catch (error) {
      if (groupCall.engine !== engine) break;
      handleError(error);
      // The browser would refuse this stream in each further round as well,
      // and with it all streams that are added later.
      const isRefused = ({ mid }: SdpMedia) => offered.has(mid) && !engine.acceptedMids.has(mid);
      const { ssrcs } = engine.conference!;
      engine.conference!.ssrcs = ssrcs.filter((media) => media.isMain || !isRefused(media));
    }
  }
  engine.isNegotiating = false;
}

async function offerConference(engine: GroupCallEngine, sdp: string) {
  // A negotiation takes longer the more participants there are, so unchanged offers are skipped.
  if (sdp === engine.acceptedOffer) return;

  const connection = engine.connection!;
  await connection.setRemoteDescription({ type: 'offer', sdp });
  await connection.setLocalDescription(await connection.createAnswer());
  engine.acceptedOffer = sdp;
  reportStreams(engine, engine.myId);
}
