/*
 * Links the browser's Media Session with the track that is playing. setMediaSession installs the
 * metadata and handlers, then passes the track to updateMediaSession for its state and position.
 * clearMediaSession undoes all of this. Without a session, these functions return at once.
 */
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

/**
 * Undefined outside a browser, and in browsers without this API, whatever the DOM types say.
 */
const session = typeof navigator === 'undefined' ? undefined : (navigator.mediaSession as MediaSession | undefined);

/** Connects media keys and the system's media controls with the current track. */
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
    // Without an offset, or with 0, the step is 10 seconds. At 4 seconds, 4 - 10 gives -6, which
    // becomes 0.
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

/** Reports the state and the position to the system, which then counts on by itself. */
export function updateMediaSession({ proxy }: AudioTrackController) {
  if (!session) return;

  const { paused, duration, currentTime, playbackRate } = proxy;
  session.playbackState = paused ? 'paused' : 'playing';
  // A duration of NaN or Infinity leaves only the playback state reported.
  if (!Number.isFinite(duration)) return;
  session.setPositionState?.({ duration, playbackRate, position: Math.min(currentTime, duration) });
}

export function clearMediaSession() {
  if (!session) return;
  session.metadata = null;
  session.playbackState = 'none';
  // Without an argument, this resets the position.
  session.setPositionState?.();
  setHandlers({});
}

function setHandlers(handlers: Handlers) {
  // Goes through all actions, not just the given ones, so null removes handlers of the previous
  // track.
  for (const action of ACTIONS) {
    try {
      session!.setActionHandler(action, handlers[action] ?? null);
    } catch {
      // Some browsers don't support all of these actions.
    }
  }
}
