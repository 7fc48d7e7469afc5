import { sleep } from '../../../shared/schedulers';
import { makeAmplitudeMeter } from '../amplitude';
import { captureMedia, findSender, isStreamEnabled, reportCaptureError, type StreamKind, stopTracks } from '../capture';
import type { JoinParams } from '../sdp/types';
import { createGroupCallPeer } from './connection';
import { type GroupCallEngine, groupCall, isGroupCallStreamEnabled, reportStreams, setStream } from './engine';
import { getVoiceSource } from './voiceSource';

const OWN_MULTIPLIER = 1.5;
const LONGEST_PICTURE_WAIT_MS = 5000;

/** Turns a stream of the user on or off. Without `value`, it changes to the other state. */
export async function toggleGroupCallStream(kind: StreamKind, value?: boolean) {
  const { engine } = groupCall;
  await engine?.switchInTurn(kind, () => toggleNow(engine, kind, value));
}

async function toggleNow(engine: GroupCallEngine, kind: StreamKind, value?: boolean) {
  const own = engine.streams.get(engine.myId)?.[kind];
  const connection = kind === 'presentation' ? engine.screenshareConnection : engine.connection;
  const sender = findSender(connection, own);
  const isOn = isStreamEnabled(own);
  if (!own || !sender || groupCall.engine !== engine || isOn === (value ?? !isOn)) return;

  const placeholder = kind === 'audio' ? engine.silence : engine.black;
  const stream = isOn ? placeholder : await captureForEngine(engine, kind);
  if (!stream) return;
  // The microphone stays open, so that turning it on again is fast.
  if (isOn && kind !== 'audio') stopTracks(own);
  // Stored before the wait, so that it is closed if the voice chat ends in the meantime.
  setStream(engine, engine.myId, kind, stream);
  await sender.replaceTrack(stream.getTracks()[0]);
  if (groupCall.engine !== engine) return;

  if (kind === 'audio') {
    if (isOn) engine.stopOwnAnalysis?.();
    else analyseOwnVoice(engine, stream);
  }
  reportStreams(engine, engine.myId);
  if (kind === 'presentation' && isOn) closePresentationConnection(true);
}

/** Opens the device. If the voice chat has ended in the meantime, closes it again and returns `undefined`. */
async function captureForEngine(engine: GroupCallEngine, kind: StreamKind) {
  const stream = await (kind === 'audio' ? openMicrophone(engine) : captureMedia(kind));
  if (kind === 'video') {
    await waitForPicture(stream);
    stream.getTracks()[0].onended = () => reportLoss(engine, 'video');
  }
  if (groupCall.engine === engine) return stream;
  stopTracks(stream);
  return undefined;
}

/** Reports that a device was disconnected. The server then has to know that its stream has ended. */
export function reportLoss(engine: GroupCallEngine, kind: 'audio' | 'video') {
  if (groupCall.engine === engine && isGroupCallStreamEnabled(kind)) {
    engine.onUpdate({ '@type': 'updateGroupCallStreamLost', kind });
  }
}

/** Opens the microphone only once for each voice chat, but tries again after a refusal. */
export function openMicrophone(engine: GroupCallEngine) {
  engine.microphone ??= captureMedia('audio').then(
    (stream) => {
      if (groupCall.engine !== engine) stopTracks(stream);
      stream.getTracks()[0].onended = () => {
        engine.microphone = undefined;
        reportLoss(engine, 'audio');
      };
      return stream;
    },
    (error) => {
      engine.microphone = undefined;
      throw error;
    },
  );
  return engine.microphone;
}

/**
 * Waits until the camera gives a picture, but not for ever: some cameras open without giving one, and the user has to
 * be able to turn them off.
 */
async function waitForPicture(stream: MediaStream) {
  const video = document.createElement('video');
  video.muted = true;
  const picture = new Promise((resolve) => {
    video.oncanplay = resolve;
  });
  video.srcObject = stream;
  void video.play().catch(() => {});
  await Promise.race([picture, sleep(LONGEST_PICTURE_WAIT_MS)]);
  video.srcObject = null;
}

function analyseOwnVoice(engine: GroupCallEngine, stream: MediaStream) {
  const { audioContext, participantFunctions, speaking, myId } = engine;
  engine.stopOwnAnalysis?.();
  const source = getVoiceSource(audioContext, stream);
  const { analyser, read } = makeAmplitudeMeter(audioContext, OWN_MULTIPLIER);
  source.connect(analyser);
  participantFunctions.set(myId, { getCurrentAmplitude: read });
  engine.stopOwnAnalysis = () => {
    source.disconnect();
    participantFunctions.delete(myId);
    speaking.delete(myId);
    engine.stopOwnAnalysis = undefined;
  };
}

/** Lets the user choose a screen and starts to share it. Returns `undefined` if there is none to share. */
export async function startGroupCallPresentation(): Promise<JoinParams | undefined> {
  const { engine } = groupCall;
  if (!engine) return undefined;
  try {
    const stream = await captureForEngine(engine, 'presentation');
    if (!stream) return undefined;
    // The user can also end the sharing with a button of the browser.
    stream.getTracks()[0].onended = () => {
      if (engine.streams.get(engine.myId)?.presentation !== stream) return;
      closePresentationConnection(false);
    };
    closePresentationConnection(true);
    return await createGroupCallPeer(engine, [stream], true);
  } catch (error) {
    reportCaptureError(error);
    closePresentationConnection(true);
    return undefined;
  }
}

export function closePresentationConnection(isSilent: boolean) {
  const { engine } = groupCall;
  if (!engine?.screenshareConnection) return;
  engine.screenshareConnection.close();
  engine.screenshareConnection = undefined;
  engine.screenshareConference = undefined;
  const own = engine.streams.get(engine.myId)?.presentation;
  if (own !== engine.black) stopTracks(own);
  setStream(engine, engine.myId, 'presentation', undefined);
  reportStreams(engine, engine.myId);
  if (!isSilent) engine.onUpdate({ '@type': 'updateGroupCallLeavePresentation' });
}
