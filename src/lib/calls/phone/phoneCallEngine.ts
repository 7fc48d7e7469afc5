import { handleError, playMediaSafely } from '../../../framework';
import { selectKeys } from '../../../shared/collections';
import type { AppPhoneCallConnection, AppUpdate } from '../../../shared/types';
import { makeBlackStream, makeSilentStream, makeSwitchboard, type StreamKind, stopTracks } from '../capture';
import { buildSdp } from '../sdp/buildSdp';
import { parseSdp } from '../sdp/parseSdp';
import { makeIceServers } from './iceServers';
import { isOwnMediaOn, type OwnMedia, switchOwnMedia, turnCamera } from './ownMedia';
import {
  type InitialSetup,
  type MediaState,
  makeInitialSetup,
  makePeerConference,
  type SignalingMessage,
} from './signalling';

const CAMERA_MID = '1';
/** How often the caller offers a connection. Each offer needs time for an answer from the other side. */
const OFFER_MS = 4000;
/** How long a broken connection may take to return before the call is lost. */
const LOST_MS = 30_000;

/**
 * The fields that the other side may change in the call's record. The emoji of the key are
 * in the same record, and must not be among them.
 */
const PEER_FIELDS = ['videoRotation', 'isMuted', 'isBatteryLow', 'videoState', 'screencastState'] as const;

type PhoneCallEngine = OwnMedia & {
  audio: HTMLAudioElement;
  audioContext: AudioContext;
  dataChannel: RTCDataChannel;
  emitSignalingData: (message: SignalingMessage) => void;
  onUpdate: (update: AppUpdate) => void;
  isOutgoing: boolean;
  pendingCandidates: string[];
  gotInitialSetup?: boolean;
  mediaState?: MediaState;
  /** Settles after the last message, since the messages of the other side have to be processed in order. */
  lastMessage: Promise<void>;
  offerInterval?: ReturnType<typeof setInterval>;
  /** Runs while the connection is broken. */
  lossTimeout?: ReturnType<typeof setTimeout>;
};

let engine: PhoneCallEngine | undefined;
/** Messages that arrive before this side is ready. The other side doesn't repeat them. */
let earlyMessages: SignalingMessage[] = [];

/**
 * Returns the streams of both sides for the screen of the call. The update `updatePhoneCallMediaState` tells when they
 * change.
 */
export function getPhoneCallMedia(): Pick<OwnMedia, 'streams' | 'facingMode'> | undefined {
  return engine;
}

export function isPhoneCallStreamEnabled(kind: StreamKind) {
  return Boolean(engine && isOwnMediaOn(engine, kind));
}

/** Turns the microphone, the camera or the screen on or off. Without `value`, it changes to the other state. */
export async function toggleOwnMedia(kind: StreamKind, value?: boolean) {
  if (engine) await switchOwnMedia(engine, kind, value);
}

export async function flipCamera() {
  if (engine) await turnCamera(engine);
}

/** Opens the connection to the other side. Sound, camera, screen and data have to be added in this order. */
export function startPhoneCallConnection(
  connections: readonly AppPhoneCallConnection[],
  emitSignalingData: (message: SignalingMessage) => void,
  isOutgoing: boolean,
  isP2pAllowed: boolean,
  onUpdate: (update: AppUpdate) => void,
) {
  stopEngine();
  const connection = new RTCPeerConnection({
    iceServers: makeIceServers(connections),
    iceTransportPolicy: isP2pAllowed ? 'all' : 'relay',
    bundlePolicy: 'max-bundle',
  });
  const audioContext = new AudioContext();
  const placeholders = {
    audio: makeSilentStream(audioContext),
    video: makeBlackStream(),
    presentation: makeBlackStream(),
  };
  const call: PhoneCallEngine = {
    audio: new Audio(),
    audioContext,
    connection,
    dataChannel: connection.createDataChannel('data', { negotiated: true, id: 0 }),
    emitSignalingData,
    onUpdate,
    isOutgoing,
    pendingCandidates: [],
    placeholders,
    streams: {
      ownAudio: placeholders.audio,
      ownVideo: placeholders.video,
      ownPresentation: placeholders.presentation,
    },
    switchInTurn: makeSwitchboard(),
    onOwnMediaChange() {
      reportMedia(call);
      sendMediaState(call);
    },
    lastMessage: Promise.resolve(),
  };
  engine = call;

  connection.onicecandidate = ({ candidate }) => {
    // The last event has no candidate.
    if (!candidate?.candidate) return;
    emitSignalingData({ '@type': 'Candidates', candidates: [{ sdpString: candidate.candidate }] });
  };
  connection.onconnectionstatechange = () => {
    if (engine === call) followConnection(call);
  };
  connection.ontrack = (event) => takeTrack(call, event);
  call.dataChannel.onmessage = ({ data }) => handleSignalingMessage(JSON.parse(data) as SignalingMessage);

  for (const stream of Object.values(placeholders)) connection.addTrack(stream.getTracks()[0], stream);
  void toggleOwnMedia('audio', true);
  if (isOutgoing) connect(call);

  const messages = earlyMessages;
  earlyMessages = [];
  for (const message of messages) handleSignalingMessage(message);
}

/**
 * Reports the state of the connection. The browser calls a connection "failed" after some seconds, although a new
 * negotiation can still restore it. So the call is only reported as failed after a longer time.
 */
function followConnection(call: PhoneCallEngine) {
  const { connectionState } = call.connection;
  const isBroken = connectionState === 'disconnected' || connectionState === 'failed';
  call.onUpdate({
    '@type': 'updatePhoneCallConnectionState',
    connectionState: isBroken ? 'disconnected' : connectionState,
  });
  if (isBroken) {
    call.lossTimeout ??= setTimeout(() => reportFailure(call), LOST_MS);
    if (call.isOutgoing) connect(call);
  } else if (connectionState === 'connected') {
    clearTimeout(call.lossTimeout);
    call.lossTimeout = undefined;
  }
}

/**
 * Offers new connections until the other side has answered, also if this side can already send. Messages are lost while
 * either side is without a network, and afterwards it may have a new address.
 */
function connect(call: PhoneCallEngine) {
  if (call.offerInterval) return;
  const offerAgain = async () => {
    if (engine !== call) return;
    const { connectionState, signalingState } = call.connection;
    if (connectionState !== 'connected' || signalingState !== 'stable') {
      await offer(call);
      return;
    }
    clearInterval(call.offerInterval);
    call.offerInterval = undefined;
  };
  const offerInTurn = () => {
    call.lastMessage = call.lastMessage.then(offerAgain).catch(handleError);
  };
  call.offerInterval = setInterval(offerInTurn, OFFER_MS);
  offerInTurn();
}

function reportFailure({ onUpdate }: PhoneCallEngine) {
  onUpdate({ '@type': 'updatePhoneCallConnectionState', connectionState: 'failed' });
}

async function offer(call: PhoneCallEngine) {
  const { connection } = call;
  const description = await connection.createOffer({
    offerToReceiveAudio: true,
    offerToReceiveVideo: true,
    iceRestart: true,
  });
  emitSetup(call, description);
  await connection.setLocalDescription(description);
}

function emitSetup({ emitSignalingData, isOutgoing }: PhoneCallEngine, description: RTCSessionDescriptionInit) {
  const setup = makeInitialSetup(parseSdp(description, true), isOutgoing);
  if (setup) emitSignalingData(setup);
}

function takeTrack(call: PhoneCallEngine, { track, streams: [stream], transceiver }: RTCTrackEvent) {
  if (track.kind === 'audio') {
    call.audio.srcObject = stream;
    playMediaSafely(call.audio);
    call.streams.audio = stream;
  } else {
    call.streams[transceiver.mid === CAMERA_MID ? 'video' : 'presentation'] = stream;
  }
  reportMedia(call);
}

function reportMedia({ onUpdate, mediaState }: PhoneCallEngine) {
  onUpdate({ '@type': 'updatePhoneCallMediaState', ...(mediaState && selectKeys(mediaState, PEER_FIELDS)) });
}

/** Processes a message of the other side, which comes through the server or directly. */
export function handleSignalingMessage(message: SignalingMessage) {
  const call = engine;
  if (!call) {
    earlyMessages.push(message);
    return;
  }
  call.lastMessage = call.lastMessage
    .then(() => (engine === call ? applyMessage(call, message) : undefined))
    .catch((error) => {
      // Without a negotiation, the user would never hear anything.
      if (engine !== call) return;
      handleError(error);
      reportFailure(call);
    });
}

async function applyMessage(call: PhoneCallEngine, message: SignalingMessage) {
  switch (message['@type']) {
    case 'MediaState': {
      const isFirst = !call.mediaState;
      call.mediaState = message;
      reportMedia(call);
      // Only the first state is answered, since two sides that answer each one would never stop.
      if (isFirst) sendMediaState(call);
      break;
    }
    case 'Candidates':
      call.pendingCandidates.push(...message.candidates.map(({ sdpString }) => sdpString));
      if (call.gotInitialSetup) await addPendingCandidates(call);
      break;
    case 'InitialSetup':
      await takeInitialSetup(call, message);
      call.gotInitialSetup = true;
      await addPendingCandidates(call);
  }
}

async function takeInitialSetup(call: PhoneCallEngine, setup: InitialSetup) {
  const { connection, isOutgoing } = call;
  const sdp = buildSdp(makePeerConference(setup, isOutgoing), false, false, true);
  // The caller may have sent several offers before the first answer. Each answer replaces the one before.
  if (isOutgoing && connection.signalingState === 'stable') {
    await connection.setLocalDescription(await connection.createOffer());
  }
  await connection.setRemoteDescription({ type: isOutgoing ? 'answer' : 'offer', sdp });
  if (isOutgoing) return;
  const answer = await connection.createAnswer();
  await connection.setLocalDescription(answer);
  emitSetup(call, answer);
}

async function addPendingCandidates(call: PhoneCallEngine) {
  const candidates = call.pendingCandidates;
  call.pendingCandidates = [];
  for (const candidate of candidates) {
    await call.connection.addIceCandidate({ candidate, sdpMLineIndex: 0 }).catch(handleError);
  }
}

function sendMediaState(call: PhoneCallEngine) {
  call.emitSignalingData({
    '@type': 'MediaState',
    videoRotation: 0,
    isMuted: !isOwnMediaOn(call, 'audio'),
    isBatteryLow: true,
    videoState: isOwnMediaOn(call, 'video') ? 'active' : 'inactive',
    screencastState: isOwnMediaOn(call, 'presentation') ? 'active' : 'inactive',
  });
}

export function stopPhoneCallConnection() {
  earlyMessages = [];
  stopEngine();
}

function stopEngine() {
  const call = engine;
  if (!call) return;
  engine = undefined;
  call.isOver = true;
  clearTimeout(call.lossTimeout);
  clearInterval(call.offerInterval);
  const { ownAudio, ownVideo, ownPresentation } = call.streams;
  for (const stream of [ownAudio, ownVideo, ownPresentation, ...Object.values(call.placeholders)]) stopTracks(stream);
  call.audio.pause();
  call.audio.srcObject = null;
  call.dataChannel.close();
  call.connection.close();
  void call.audioContext.close();
}
