import { type AudioTrackController, makeTrackId, registerAudioTrack } from '../../../app/audio';
import {
  useDeferredEffect,
  useImmediateEffect,
  usePersistentRef,
  useRerender,
  useStableCallback,
} from '../../../framework';
import { getMessageMediaDuration } from '../../../global/helpers';
import type { AppMessage } from '../../../shared/types';

type Options = {
  message: AppMessage;
  /** The URL of the sound, when it's known. */
  url?: string;
  /** Starts the sound as soon as its URL is known. If the user has paused it, it stays paused. */
  shouldPlay?: boolean;
  /** Saves renders during playback, for components that don't show the progress. */
  noProgress?: boolean;
  onEvent?: (event: Event, track: AudioTrackController) => void;
};

/** Controls the sound of a message and follows its state. All components that show the message share the same sound. */
export function useAudioTrack({ message, url, shouldPlay, noProgress, onEvent }: Options) {
  const rerender = useRerender();
  const trackRef = usePersistentRef<AudioTrackController>();

  const handleEvent = useStableCallback((event: Event) => {
    onEvent?.(event, trackRef.current!);
    if (!noProgress || event.type !== 'timeupdate') rerender();
  });

  // The track is needed for the first render, since the sound may already be playing.
  useImmediateEffect(() => {
    const track = registerAudioTrack(message, handleEvent);
    trackRef.current = track;
    return track.destroy;
  }, [makeTrackId(message)]);

  const track = trackRef.current!;
  const { proxy } = track;
  const isPlaying = !proxy.paused;
  const duration = Number.isFinite(proxy.duration) ? proxy.duration : (getMessageMediaDuration(message) ?? 0);

  useDeferredEffect(() => {
    if (shouldPlay && url && proxy.paused && !proxy.src) track.play(url);
  }, [shouldPlay, url, track]);

  return {
    track,
    isPlaying,
    duration,
    playProgress: duration ? Math.min(proxy.currentTime / duration, 1) : 0,
    playPause() {
      if (isPlaying) track.pause();
      else if (url) track.play(url);
    },
  };
}
