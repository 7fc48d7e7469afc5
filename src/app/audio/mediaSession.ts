import type { AudioTrackController } from './audioTracks';

const ACTIONS = [
  'play',
  'pause',
  'seekbackward',
  'seekforward',
  'seekto',
  'previoustrack',
  'nexttrack',
  'stop',
] as const satisfies MediaSessionAction[];

type Handlers = Partial<Record<(typeof ACTIONS)[number], MediaSessionActionHandler>>;

const SEEK_STEP_S = 10;

const session = typeof navigator === 'undefined' ? undefined : (navigator.mediaSession as MediaSession | undefined);

/** Lets media keys and the controls of the system steer what plays, and tells them what that is. */
export function setMediaSession(
  track: AudioTrackController,
  metadata: MediaMetadataInit,
  { play, stop }: Required<Pick<Handlers, 'play' | 'stop'>>,
) {
  if (!session) return;

  const { proxy } = track;
  session.metadata = new MediaMetadata(metadata);
  setHandlers({
    play,
    pause: track.pause,
    seekbackward: ({ seekOffset }) =>
      track.setCurrentTime(Math.max(0, proxy.currentTime - (seekOffset || SEEK_STEP_S))),
    seekforward: ({ seekOffset }) =>
      track.setCurrentTime(Math.min(proxy.duration, proxy.currentTime + (seekOffset || SEEK_STEP_S))),
    seekto: ({ seekTime }) => {
      if (seekTime) track.setCurrentTime(seekTime);
    },
    previoustrack: track.isFirst ? undefined : track.requestPreviousTrack,
    nexttrack: track.isLast ? undefined : track.requestNextTrack,
    stop,
  });
  updateMediaSession(track);
}

/** Whether it plays, and how far it has come. The system counts on by itself. */
export function updateMediaSession({ proxy }: AudioTrackController) {
  if (!session) return;

  const { paused, duration, currentTime, playbackRate } = proxy;
  session.playbackState = paused ? 'paused' : 'playing';
  if (!Number.isFinite(duration)) return;
  session.setPositionState?.({ duration, playbackRate, position: Math.min(currentTime, duration) });
}

export function clearMediaSession() {
  if (!session) return;
  session.metadata = null;
  session.playbackState = 'none';
  session.setPositionState?.();
  setHandlers({});
}

function setHandlers(handlers: Handlers) {
  for (const action of ACTIONS) {
    try {
      session!.setActionHandler(action, handlers[action] ?? null);
    } catch {
      // Not every browser knows all of them.
    }
  }
}
