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
  /** From where the sound comes, once that is known. */
  url?: string;
  /** Starts it as soon as it can. What the user has paused stays so. */
  shouldPlay?: boolean;
  /** For a view that does not show how far it has come. */
  noProgress?: boolean;
  onEvent?: (event: Event, track: AudioTrackController) => void;
};

/** Follows and steers the sound of a message, which all views of the message share. */
export function useAudioTrack({ message, url, shouldPlay, noProgress, onEvent }: Options) {
  const rerender = useRerender();
  const trackRef = usePersistentRef<AudioTrackController>();

  const handleEvent = useStableCallback((event: Event) => {
    onEvent?.(event, trackRef.current!);
    if (!noProgress || event.type !== 'timeupdate') rerender();
  });

  // Before the first view of it is drawn, it may play already.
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
