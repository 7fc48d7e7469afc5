import { handleError } from '../../../framework';
import { makeAmplitudeMeter } from '../amplitude';
import { captureMedia, findSender, isStreamEnabled, type StreamKind, stopTracks } from '../capture';
import type { JoinParams } from '../sdp/types';
import { createGroupCallPeer } from './connection';
import { type GroupCallEngine, groupCall, reportStreams, setStream } from './engine';
import { getVoiceSource } from './voiceSource';

const OWN_MULTIPLIER = 1.5;

/** Switches what the user sends on or off; without a value to the other state. */
export async function toggleGroupCallStream(kind: StreamKind, value?: boolean) {
  const { engine } = groupCall;
  if (!engine) return;
  // A microphone may still be opening when it is switched off again.
  engine.lastToggle = engine.lastToggle.then(() => toggleNow(engine, kind, value)).catch(() => {});
  await engine.lastToggle;
}

async function toggleNow(engine: GroupCallEngine, kind: StreamKind, value?: boolean) {
  const own = engine.streams.get(engine.myId)?.[kind];
  const connection = kind === 'presentation' ? engine.screenshareConnection : engine.connection;
  const sender = findSender(connection, own);
  const isOn = isStreamEnabled(own);
  if (!own || !sender || groupCall.engine !== engine || isOn === (value ?? !isOn)) return;

  if (isOn) {
    const placeholder = kind === 'audio' ? engine.silence : engine.black;
    await sender.replaceTrack(placeholder.getTracks()[0]);
    if (kind === 'audio') engine.stopOwnAnalysis?.();
    else stopTracks(own); // the microphone stays open for the next word
    if (kind === 'video') engine.facingMode = undefined;
    setStream(engine, engine.myId, kind, placeholder);
  } else {
    const stream = await captureForEngine(engine, kind);
    if (!stream) return;
    await sender.replaceTrack(stream.getTracks()[0]);
    if (kind === 'audio') analyseOwnVoice(engine, stream);
    if (kind === 'video') engine.facingMode = 'user';
    setStream(engine, engine.myId, kind, stream);
  }
  if (groupCall.engine !== engine) return;
  reportStreams(engine, engine.myId);
  if (kind === 'presentation' && isOn) closePresentationConnection(true);
}

/** Nothing when the voice chat has ended meanwhile: then nothing may stay open. */
async function captureForEngine(engine: GroupCallEngine, kind: StreamKind) {
  const stream = await (kind === 'audio' ? openMicrophone(engine) : captureMedia(kind));
  if (kind === 'video') await waitForPicture(stream);
  if (groupCall.engine === engine) return stream;
  stopTracks(stream);
  return undefined;
}

/** Opens it once for the whole voice chat, unless it was refused. */
export function openMicrophone(engine: GroupCallEngine) {
  engine.microphone ??= captureMedia('audio').then(
    (stream) => {
      if (groupCall.engine !== engine) stopTracks(stream);
      return stream;
    },
    (error) => {
      engine.microphone = undefined;
      throw error;
    },
  );
  return engine.microphone;
}

function waitForPicture(stream: MediaStream) {
  return new Promise<void>((resolve) => {
    const video = document.createElement('video');
    video.muted = true;
    video.oncanplay = () => {
      video.srcObject = null;
      resolve();
    };
    video.srcObject = stream;
    void video.play().catch(() => {});
  });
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

/** Lets the user choose a screen. Gives nothing when there is none to share. */
export async function startGroupCallPresentation(): Promise<JoinParams | undefined> {
  const { engine } = groupCall;
  if (!engine) return undefined;
  try {
    const stream = await captureForEngine(engine, 'presentation');
    if (!stream) return undefined;
    // The browser has a button of its own for that.
    stream.getTracks()[0].onended = () => {
      if (engine.streams.get(engine.myId)?.presentation !== stream) return;
      closePresentationConnection(false);
    };
    closePresentationConnection(true);
    return await createGroupCallPeer(engine, [stream], true);
  } catch (error) {
    // Whoever changes their mind in front of the browser's question wants no message.
    if (!(error instanceof DOMException)) handleError(error);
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
