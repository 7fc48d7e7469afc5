/*
 * Converts group calls and phone calls of the protocol to the app's types, and describes the call
 * protocol that this client offers. Ids, access hashes and key fingerprints are 64-bit and become
 * texts, because a number would lose digits. Byte strings of the key exchange become plain arrays.
 * Each kind of call is told apart by its class, and the kinds with the fewest fields are handled
 * first.
 */
import type {
  AppCallProtocol,
  AppDiscardReason,
  AppGroupCall,
  AppGroupCallParticipant,
  AppGroupCallVideo,
  AppPhoneCall,
  AppPhoneCallConnection,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf, peerIdOfPeer } from '../peerIds';
import { toAppName } from './names';

/**
 * The version and the layer must suit the same engine, as `makeCallProtocol` sends them together.
 */
const CALL_LIBRARY_VERSION = '4.0.0';
const CALL_LAYER = 92;

/** Contains all that a later request needs in order to name the call. */
export function toCallReference({ id, accessHash }: Api.InputGroupCall | Api.TypeGroupCall) {
  return { id: id.toString(), accessHash: accessHash.toString() };
}

/**
 * Participants always start as an empty object; they are converted one by one with
 * `toAppGroupCallParticipant`.
 */
export function toAppGroupCall(call: Api.TypeGroupCall): AppGroupCall {
  const common = { ...toCallReference(call), participants: {} };
  // A discarded call has no title, version or count, so fixed zeros stand in for the numbers. The
  // return also narrows the type for the fields read below.
  if (call instanceof Api.GroupCallDiscarded) {
    return { ...common, connectionState: 'discarded', version: 0, participantsCount: 0 };
  }

  return {
    ...common,
    connectionState: 'disconnected',
    isLoaded: true,
    title: toAppName(call.title),
    version: call.version,
    participantsCount: call.participantsCount,
    streamDcId: call.streamDcId,
    scheduleDate: call.scheduleDate,
    canChangeJoinMuted: call.canChangeJoinMuted,
    joinMuted: call.joinMuted,
    canStartVideo: call.canStartVideo,
    scheduleStartSubscribed: call.scheduleStartSubscribed,
  };
}

/**
 * An unset rating stays undefined, which means that no hand is raised. Video and presentation have
 * the same form and are converted by the same function, each only if present.
 */
export function toAppGroupCallParticipant(participant: Api.GroupCallParticipant): AppGroupCallParticipant {
  const { peer, video, presentation } = participant;
  return {
    id: peerIdOfPeer(peer),
    isUser: peer instanceof Api.PeerUser,
    isSelf: participant.self,
    isMin: participant.min,
    canSelfUnmute: participant.canSelfUnmute,
    isLeft: participant.left,
    isMuted: participant.muted,
    isMutedByMe: participant.mutedByYou,
    hasJustJoined: participant.justJoined,
    isVolumeByAdmin: participant.volumeByAdmin,
    isVersioned: participant.versioned,
    isVideoJoined: participant.videoJoined,
    about: participant.about,
    source: participant.source,
    raiseHandRating: participant.raiseHandRating?.toString(),
    volume: participant.volume,
    date: new Date(participant.date * 1000),
    video: video && toAppGroupCallVideo(video),
    presentation: presentation && toAppGroupCallVideo(presentation),
  };
}

function toAppGroupCallVideo(video: Api.GroupCallParticipantVideo): AppGroupCallVideo {
  // The source groups are rebuilt from two fields, so no protocol objects remain inside the
  // result.
  return {
    audioSource: video.audioSource,
    endpoint: video.endpoint,
    isPaused: video.paused,
    sourceGroups: video.sourceGroups.map(({ semantics, sources }) => ({ semantics, sources })),
  };
}

/**
 * The result depends on the class of the call: an empty one gives just its id, a discarded one its
 * end, and the others share `common` and add the fields of their state.
 */
export function toAppPhoneCall(call: Api.TypePhoneCall): AppPhoneCall {
  const id = call.id.toString();
  if (call instanceof Api.PhoneCallEmpty) return { id };
  // Has to come before `common`, which reads the access hash, both user ids and the protocol; a
  // discarded call has none of these.
  if (call instanceof Api.PhoneCallDiscarded) {
    return {
      id,
      state: 'discarded',
      duration: call.duration,
      reason: discardReasonName(call.reason),
      needRating: call.needRating,
      needDebug: call.needDebug,
    };
  }

  // The admin is the user who started the call and the participant is the one called. Both are
  // users, hence the fixed kind for `peerIdOf`.
  const common = {
    id,
    accessHash: call.accessHash.toString(),
    adminId: peerIdOf(call.adminId, 'user'),
    participantId: peerIdOf(call.participantId, 'user'),
    date: call.date,
    isVideo: call.video,
    protocol: toAppCallProtocol(call.protocol),
  };
  // `Array.from` turns the bytes into ordinary numbers, so the bytes 1 and 255 become [1, 255].
  if (call instanceof Api.PhoneCallRequested) {
    return { ...common, state: 'requested', gAHash: Array.from(call.gAHash) };
  }
  if (call instanceof Api.PhoneCallWaiting) return { ...common, state: 'waiting', receiveDate: call.receiveDate };
  if (call instanceof Api.PhoneCallAccepted) return { ...common, state: 'accepted', gB: Array.from(call.gB) };
  // Only an established call is left at this point. Connections of other kinds are filtered out,
  // so the list can be empty even if the server sent some. `Boolean` makes an unset permission an
  // explicit false.
  return {
    ...common,
    state: 'active',
    gAOrB: Array.from(call.gAOrB),
    keyFingerprint: call.keyFingerprint.toString(),
    startDate: call.startDate,
    isP2pAllowed: Boolean(call.p2pAllowed),
    connections: call.connections
      .filter((connection) => connection instanceof Api.PhoneConnectionWebrtc)
      .map(toAppPhoneCallConnection),
  };
}

/**
 * Only renames the two UDP marks; the versions and layers are passed on as they came.
 */
function toAppCallProtocol(protocol: Api.PhoneCallProtocol): AppCallProtocol {
  const { libraryVersions, minLayer, maxLayer, udpP2p, udpReflector } = protocol;
  return { libraryVersions, minLayer, maxLayer, isUdpP2p: udpP2p, isUdpReflector: udpReflector };
}

function toAppPhoneCallConnection(connection: Api.PhoneConnectionWebrtc): AppPhoneCallConnection {
  const { username, password, turn, stun, ip, ipv6, port } = connection;
  return { username, password, isTurn: turn, isStun: stun, ip, ipv6, port };
}

/**
 * A missing reason matches none of the classes and gives 'disconnect', just as any other reason
 * does.
 */
function discardReasonName(reason: Api.TypePhoneCallDiscardReason | undefined): AppDiscardReason {
  if (reason instanceof Api.PhoneCallDiscardReasonMissed) return 'missed';
  if (reason instanceof Api.PhoneCallDiscardReasonBusy) return 'busy';
  if (reason instanceof Api.PhoneCallDiscardReasonHangup) return 'hangup';
  return 'disconnect';
}

/** Describes the only call engine that this client has. */
export function makeCallProtocol() {
  // Equal lower and upper layers offer exactly one layer. Both direct and relayed UDP connections
  // are declared as possible.
  return new Api.PhoneCallProtocol({
    libraryVersions: [CALL_LIBRARY_VERSION],
    minLayer: CALL_LAYER,
    maxLayer: CALL_LAYER,
    udpReflector: true,
    udpP2p: true,
  });
}
