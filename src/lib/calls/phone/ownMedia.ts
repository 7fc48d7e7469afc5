import {
  captureMedia,
  type FacingMode,
  findSender,
  isStreamEnabled,
  reportCaptureError,
  type StreamKind,
  type Switchboard,
  stopTracks,
} from '../capture';

const OWN_NAMES = { audio: 'ownAudio', video: 'ownVideo', presentation: 'ownPresentation' } as const;

type PhoneCallStreams = Partial<Record<StreamKind | (typeof OWN_NAMES)[StreamKind], MediaStream>>;

/** The streams that the user sends in a phone call. */
export type OwnMedia = {
  connection: RTCPeerConnection;
  streams: PhoneCallStreams;
  /** Streams that are sent while the user's devices are off. */
  placeholders: Record<StreamKind, MediaStream>;
  facingMode?: FacingMode;
  switchInTurn: Switchboard;
  onOwnMediaChange: () => void;
  isOver?: boolean;
};

export function isOwnMediaOn({ streams }: OwnMedia, kind: StreamKind) {
  return isStreamEnabled(streams[OWN_NAMES[kind]]);
}

export function switchOwnMedia(call: OwnMedia, kind: StreamKind, value?: boolean) {
  return call.switchInTurn(kind, () => switchNow(call, kind, value));
}

async function switchNow(call: OwnMedia, kind: StreamKind, value?: boolean): Promise<void> {
  const own = call.streams[OWN_NAMES[kind]];
  const sender = findSender(call.connection, own);
  const isOn = isStreamEnabled(own);
  if (!own || !sender || call.isOver || isOn === (value ?? !isOn)) return;

  if (isOn) {
    stopTracks(own);
    await replaceOwn(call, kind, sender, call.placeholders[kind]);
  } else {
    const stream = await captureForCall(call, kind);
    if (!stream) return;
    await replaceOwn(call, kind, sender, stream);
    if (kind === 'video') await switchNow(call, 'presentation', false);
    if (kind === 'presentation') await switchNow(call, 'video', false);
  }
  if (kind === 'video') call.facingMode = isOn ? undefined : 'user';
  if (!call.isOver) call.onOwnMediaChange();
}

async function replaceOwn(call: OwnMedia, kind: StreamKind, sender: RTCRtpSender, stream: MediaStream) {
  // Stored before the wait, so that it is closed if the call ends in the meantime.
  call.streams[OWN_NAMES[kind]] = stream;
  await sender.replaceTrack(stream.getTracks()[0]);
}

/** Opens the device. If the call has ended in the meantime, closes it again and returns `undefined`. */
async function captureForCall(call: OwnMedia, kind: StreamKind, facingMode?: FacingMode) {
  const stream = await captureMedia(kind, facingMode);
  if (call.isOver) {
    stopTracks(stream);
    return undefined;
  }
  // The stream ends when the user stops the sharing in the browser, or disconnects the device.
  stream.getTracks()[0].onended = () => void switchOwnMedia(call, kind, false);
  return stream;
}

/** Switches between the front and the back camera. */
export function turnCamera(call: OwnMedia) {
  return call.switchInTurn('video', async () => {
    const own = call.streams.ownVideo;
    const sender = findSender(call.connection, own);
    if (!call.facingMode || !sender || call.isOver) return;

    const facingMode = call.facingMode === 'user' ? 'environment' : 'user';
    try {
      // Phones can't open both cameras at once.
      stopTracks(own);
      const stream = await captureForCall(call, 'video', facingMode);
      if (!stream) return;
      await replaceOwn(call, 'video', sender, stream);
      call.facingMode = facingMode;
      call.onOwnMediaChange();
    } catch (error) {
      reportCaptureError(error);
      await switchNow(call, 'video', false);
    }
  });
}
