import {
  cancelMediaProgress,
  fetchMedia,
  getMediaFromMemory,
  holdMedia,
  type MediaProgressCallback,
  removeMediaProgressCallback,
} from '../../../app/media';
import {
  PROGRESSIVE_MEDIA_SUPPORTED,
  useDeferredEffect,
  useInstanceUniqueId,
  useLatestValueRef,
  useRerender,
  useState,
} from '../../../framework';
import { ApiMediaFormat } from '../../../shared/constants';
import { type NoneToVoid, throttle } from '../../../shared/schedulers';

const PROGRESS_INTERVAL_MS = 500;
/** The progress of a stream is unknown. If a stream takes longer to start, this value is shown instead. */
const STREAM_PROGRESS_DELAY_MS = 1500;
const STREAM_PROGRESS = 0.75;

/**
 * Loads a media file and returns its progress, from 0 to 1. With `minDelay`, the result appears after this time at the
 * earliest. If `noLoad` becomes true, the download is cancelled. When the component is removed, the download continues.
 */
export function useMediaLoadProgress(
  mediaHash: string | undefined,
  noLoad = false,
  mediaFormat = ApiMediaFormat.BlobUrl,
  minDelay = 0,
  /** Called when the media can't be loaded. */
  onFailure?: NoneToVoid,
) {
  const mediaData = mediaHash ? getMediaFromMemory(mediaHash) : undefined;
  const isLoaded = Boolean(mediaData);
  const isStreamed = PROGRESSIVE_MEDIA_SUPPORTED && mediaFormat === ApiMediaFormat.Progressive;

  const [loadProgress, setLoadProgress] = useState(isLoaded && !isStreamed ? 1 : 0);
  const rerender = useRerender();
  const callbackId = useInstanceUniqueId();
  const noLoadRef = useLatestValueRef(noLoad);

  useDeferredEffect(() => (mediaHash && isLoaded ? holdMedia(mediaHash) : undefined), [mediaHash, isLoaded]);

  useDeferredEffect(() => {
    if (!mediaHash || noLoad) return undefined;

    if (isLoaded) {
      if (!isStreamed) {
        setLoadProgress(1);
        return undefined;
      }
      const timer = setTimeout(() => setLoadProgress(STREAM_PROGRESS), STREAM_PROGRESS_DELAY_MS);
      return () => clearTimeout(timer);
    }

    const visibleFrom = Date.now() + minDelay;
    let isSuperseded = false;
    let waitingTimer: ReturnType<typeof setTimeout> | undefined;

    const onProgress: MediaProgressCallback = throttle((progress: number) => {
      if (!isSuperseded && Date.now() >= visibleFrom) setLoadProgress(progress);
    }, PROGRESS_INTERVAL_MS);

    setLoadProgress(0);
    void fetchMedia(mediaHash, mediaFormat, onProgress, callbackId).then((media) => {
      if (isSuperseded) return;
      if (!media) onFailure?.();
      const remaining = visibleFrom - Date.now();
      if (remaining > 0) waitingTimer = setTimeout(rerender, remaining);
      else rerender();
    });

    return () => {
      isSuperseded = true;
      clearTimeout(waitingTimer);
      if (noLoadRef.current) {
        cancelMediaProgress(onProgress);
        setLoadProgress(0);
      } else {
        removeMediaProgressCallback(mediaHash, callbackId);
      }
    };
  }, [mediaHash, noLoad, isLoaded, isStreamed, mediaFormat, minDelay]);

  return { mediaData, loadProgress };
}
