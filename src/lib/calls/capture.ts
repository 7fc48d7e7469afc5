import { handleError } from '../../framework';

export type StreamKind = 'audio' | 'video' | 'presentation';
export type FacingMode = 'user' | 'environment';

const BLACK_WIDTH = 640;
const BLACK_HEIGHT = 480;

/** Asks for the microphone, the camera or the screen. */
export async function captureMedia(kind: StreamKind, facingMode: FacingMode = 'user') {
  const { mediaDevices } = navigator;
  if (kind === 'presentation') return mediaDevices.getDisplayMedia({ audio: false, video: true });
  if (kind === 'video') return mediaDevices.getUserMedia({ audio: false, video: { facingMode } });

  const { echoCancellation, noiseSuppression } = mediaDevices.getSupportedConstraints();
  return mediaDevices.getUserMedia({
    audio: { ...(echoCancellation && { echoCancellation }), ...(noiseSuppression && { noiseSuppression }) },
  });
}

export function stopTracks(stream: MediaStream | undefined) {
  for (const track of stream?.getTracks() ?? []) track.stop();
}

/** Makes a silent stream that is sent while the microphone is off. Its track can be replaced without renegotiation. */
export function makeSilentStream(audioContext: AudioContext) {
  const oscillator = audioContext.createOscillator();
  const destination = audioContext.createMediaStreamDestination();
  oscillator.connect(destination);
  oscillator.start();
  return disableTrack(destination.stream);
}

/** Makes a black stream that is sent while the camera or the screen is off. */
export function makeBlackStream() {
  const canvas = Object.assign(document.createElement('canvas'), { width: BLACK_WIDTH, height: BLACK_HEIGHT });
  canvas.getContext('2d')!.fillRect(0, 0, BLACK_WIDTH, BLACK_HEIGHT);
  return disableTrack(canvas.captureStream());
}

function disableTrack(stream: MediaStream) {
  stream.getTracks()[0].enabled = false;
  return stream;
}

export function isStreamEnabled(stream: MediaStream | undefined) {
  return Boolean(stream?.getTracks()[0]?.enabled);
}

export function findSender(connection: RTCPeerConnection | undefined, stream: MediaStream | undefined) {
  const track = stream?.getTracks()[0];
  return track && connection?.getSenders().find((sender) => sender.track === track);
}

/** Reports errors, except refusals of the browser: the user has been asked and knows of them. */
export function reportCaptureError(error: unknown) {
  if (!(error instanceof DOMException)) handleError(error);
}

export type Switchboard = (kind: StreamKind, run: () => Promise<void>) => Promise<void>;

/**
 * Returns a function that runs the user's switches of their devices one after the other. The microphone has a line of
 * its own, so that the user can mute it while the browser still asks about the camera.
 */
export function makeSwitchboard(): Switchboard {
  const last = { sound: Promise.resolve(), picture: Promise.resolve() };
  return (kind, run) => {
    const line = kind === 'audio' ? 'sound' : 'picture';
    last[line] = last[line].then(run).catch(reportCaptureError);
    return last[line];
  };
}
