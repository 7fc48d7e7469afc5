/*
 * Gives components the loading state of media: how much of an element is buffered, and the URL or
 * text of a file fetched by hash. Buffering state is recomputed from the element itself on its
 * media events. The hash hook keeps no copy of the result: it reads memory on each render, fetches
 * in an effect on a miss, and rerenders when the fetch is done so that the next read finds it. A
 * further hook stops the loading of an element that goes away.
 */
import { ApiMediaFormat } from '../../../shared/constants';
import { valuesDeepEqual } from '../../../shared/equality';
import { queueMutateAfterMeasure } from '../../domPhases';
import { isSafariVideoPatchRunning } from '../../media/mediaPlayback';
import { services } from '../../services';
import { type Dependencies, type Ref, useDeferredEffect, useState } from '../../vexel/primitiveHooks';
import { useDebouncedFunction } from '../state/rateLimits';
import { useRerender } from '../state/useRerender';
import { useStableCallback } from '../state/useStableCallback';

export type BufferedRange = { start: number; end: number };
type MediaEventHandler = (event: Event) => void;

const MIN_DURATION_S = 0.1;
const BUFFERING_DELAY_MS = 200;

/** Follows how much of a media element has arrived. The ranges and the progress are fractions of its duration. */
export function useMediaBuffering(
  isInitiallyUnbuffered = false,
  onTimeUpdate?: MediaEventHandler,
  onBroken?: () => void,
) {
  const [isBuffered, setIsBuffered] = useState(!isInitiallyUnbuffered);
  const [isReady, setIsReady] = useState(false);
  const [bufferedRanges, setBufferedRanges] = useState<BufferedRange[]>([]);

  // Short interruptions are not worth a spinner.
  const setIsBufferedLater = useDebouncedFunction(setIsBuffered, [setIsBuffered], BUFFERING_DELAY_MS, true);

  const handleBuffering = useStableCallback((event: Event) => {
    // Forwarded before the checks below, so the caller gets time updates even while the Safari
    // patch runs or the media is too short.
    if (event.type === 'timeupdate') onTimeUpdate?.(event);

    const media = event.target as HTMLMediaElement;
    if (isSafariVideoPatchRunning(media)) return;

    // Before the metadata arrives the duration is NaN, the comparison is false, and the media does
    // not count as broken.
    if (media.duration < MIN_DURATION_S) {
      onBroken?.();
      return;
    }

    const ranges = readBufferedRanges(media);
    // Keeping the old array when nothing has changed spares a render on each time update.
    setBufferedRanges((current) => (valuesDeepEqual(current, ranges) ? current : ranges));
    // A position past 0 counts as buffered even if the data has run short since.
    setIsBufferedLater(media.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA || media.currentTime > 0);
    // Needs HAVE_ENOUGH_DATA, the one state above HAVE_FUTURE_DATA. Nothing here sets the flag
    // back.
    if (media.readyState > HTMLMediaElement.HAVE_FUTURE_DATA) setIsReady(true);
  });

  // Unlike the event handler, this ignores the position, so it can report a stall in the middle of
  // playback.
  const checkBuffering = useStableCallback((media: HTMLMediaElement) => {
    setIsBufferedLater(media.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA);
  });

  return {
    isReady,
    isBuffered,
    bufferedRanges,
    bufferedProgress: bufferedRanges.reduce((sum, { start, end }) => sum + end - start, 0),
    bufferingHandlers: {
      onLoadedData: handleBuffering,
      onPlaying: handleBuffering,
      onLoadStart: handleBuffering,
      onPause: handleBuffering,
      onTimeUpdate: handleBuffering,
      onProgress: handleBuffering,
    },
    checkBuffering,
  };
}

/**
 * With a duration of 20 s, a buffered stretch from 5 s to 10 s becomes 0.25 to 0.5 and adds 0.25
 * to the progress.
 */
function readBufferedRanges({ buffered, duration }: HTMLMediaElement): BufferedRange[] {
  return Array.from({ length: buffered.length }, (_, index) => ({
    start: buffered.start(index) / duration,
    end: buffered.end(index) / duration,
  }));
}

/**
 * Ends the loading of a media element when it leaves the page. Otherwise it would continue, and browsers allow only a
 * few such elements at a time.
 */
export function useMediaReleaseOnUnmount(ref: Ref<HTMLMediaElement | undefined>, dependencies: Dependencies) {
  useDeferredEffect(() => {
    // Kept in a variable because the ref may be empty by the time the cleanup runs.
    const media = ref.current;
    if (!media) return undefined;

    return () => {
      queueMutateAfterMeasure(() => {
        media.pause();
        media.src = '';
        // Changing the source does not suffice here: `load()` makes the element drop the fetch in
        // progress.
        media.load();
      });
    };
  }, dependencies);
}

/** Loads a media file and returns its URL, or its text. A `delay` lets an animation end before the picture appears. */
export function useMediaHashUrl(
  mediaHash: string | false | undefined,
  shouldSkip = false,
  format = ApiMediaFormat.BlobUrl,
  delay?: number,
) {
  const rerender = useRerender();
  const url = mediaHash ? services.getMediaFromMemory(mediaHash) : undefined;
  const isLoaded = Boolean(url);
  const shouldLoad = Boolean(mediaHash) && !shouldSkip && !isLoaded;

  useDeferredEffect(() => {
    // What `holdMedia` returns becomes the cleanup, which runs when the hash changes or the
    // component unmounts.
    if (mediaHash && isLoaded) return services.holdMedia(mediaHash);
    if (!shouldLoad || !mediaHash) return undefined;

    let isSuperseded = false;
    let waitingTimer: ReturnType<typeof setTimeout> | undefined;
    const startedAt = Date.now();
    services.fetchMedia(mediaHash, format).then(
      () => {
        // The delay counts from the start of the fetch. With a delay of 300 ms, a fetch of 120 ms
        // waits 180 ms more, and one of 400 ms rerenders at once.
        const remaining = delay ? startedAt + delay - Date.now() : 0;
        if (isSuperseded) return;
        if (remaining > 0) {
          waitingTimer = setTimeout(rerender, remaining);
        } else {
          rerender();
        }
      },
      // The media loader has already reported the failure.
      () => {},
    );

    return () => {
      // The fetch itself goes on; its result just no longer rerenders this component.
      isSuperseded = true;
      clearTimeout(waitingTimer);
    };
  }, [isLoaded, shouldLoad, mediaHash, format, delay]);

  return url;
}
