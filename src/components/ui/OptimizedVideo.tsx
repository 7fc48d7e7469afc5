import Vexel, {
  type ElementEvent,
  getIsForegroundPlayback,
  type HtmlProps,
  memo,
  type Ref,
  useDeferredEffect,
  useEffectWithPrevious,
  useForegroundPlaybackCheck,
  useLatestValueRef,
  useMediaBuffering,
  useMediaReleaseOnUnmount,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../framework';
import { IS_DEBUG } from '../../shared/constants';
import { isPageBusy, usePageBusyCallbacks } from './helpers/pageBusy';

type VideoProps = Omit<HtmlProps<HTMLVideoElement>, 'ref' | 'children'>;
type MediaEvent = ElementEvent<HTMLVideoElement>;

type OwnProps = VideoProps & {
  ref?: Ref<HTMLVideoElement | undefined>;
  /** Starts the video even while the page is busy with an animation. */
  isPriority?: boolean;
  /** The video has sound, so it keeps playing during animations and in a window without focus. */
  isHeard?: boolean;
  canPlay: boolean;
  /** The `<source>` elements. */
  children?: VexelNode;
  /** Called once, when the first frame can be shown. */
  onReady?: () => void;
  onBroken?: () => void;
};

/**
 * A video that plays by itself. It pauses while the user can't watch it or while an animation needs the page's time.
 */
const OptimizedVideo = (props: OwnProps) => {
  const { ref, isPriority, isHeard = false, canPlay, children, onReady, onBroken, ...videoProps } = props;
  const ownRef = usePersistentRef<HTMLVideoElement>();
  const videoRef = ref ?? ownRef;
  const canPlayRef = useLatestValueRef(canPlay);
  const isReadyReportedRef = usePersistentRef(false);
  const { play, pause } = useSafePlayback(videoRef);

  const isInterrupted = isHeard ? getIsForegroundPlayback : isPageBusy;
  const isAllowedNow = () => canPlayRef.current && (isPriority || !isInterrupted());
  const resume = useStableCallback(() => {
    if (isAllowedNow()) play();
  });

  usePageBusyCallbacks(pause, resume, !canPlay || isHeard);
  useForegroundPlaybackCheck(pause, resume, !canPlay || !isHeard);
  useMediaReleaseOnUnmount(videoRef, []);

  // This effect must run after `usePageBusyCallbacks`, whose callbacks pause
  // the video at once if the page is busy. Priority videos start anyway.
  useDeferredEffect(() => {
    if (canPlay) resume();
    else pause();
  }, [canPlay, isPriority, isHeard]);

  const reportReady = useStableCallback(() => {
    if (isReadyReportedRef.current) return;
    isReadyReportedRef.current = true;
    onReady?.();
  });

  const { isBuffered, bufferingHandlers } = useMediaBuffering(true, undefined, onBroken);
  useEffectWithPrevious(
    ([wasBuffered]) => {
      if (wasBuffered !== undefined) reportReady();
    },
    [isBuffered],
  );

  const handlePlaying = useStableCallback((event: MediaEvent) => {
    // The browser may have started the video by itself, at a time when it must not play.
    if (!isAllowedNow()) pause();
    bufferingHandlers.onPlaying(event);
    reportReady();
    videoProps.onPlaying?.(event);
  });

  return (
    <video
      ref={videoRef}
      autoPlay
      {...videoProps}
      onLoadedData={useMergedHandler(videoProps.onLoadedData, bufferingHandlers.onLoadedData)}
      onLoadStart={useMergedHandler(videoProps.onLoadStart, bufferingHandlers.onLoadStart)}
      onPause={useMergedHandler(videoProps.onPause, bufferingHandlers.onPause)}
      onProgress={useMergedHandler(videoProps.onProgress, bufferingHandlers.onProgress)}
      onTimeUpdate={useMergedHandler(videoProps.onTimeUpdate, bufferingHandlers.onTimeUpdate)}
      onPlaying={handlePlaying}
    >
      {children}
    </video>
  );
};

function useMergedHandler(callerHandler: VideoProps['onPause'], handler: (event: Event) => void) {
  return useStableCallback((event: MediaEvent) => {
    callerHandler?.(event);
    handler(event);
  });
}

/** Browsers reject a `play()` call that is interrupted by `pause()`. So a pause waits until the video has started. */
function useSafePlayback(videoRef: Ref<HTMLVideoElement | undefined>) {
  const isStartingRef = usePersistentRef(false);
  const shouldPauseRef = usePersistentRef(false);

  const play = useStableCallback(() => {
    const video = videoRef.current;
    shouldPauseRef.current = false;
    if (!video || isStartingRef.current || !video.isConnected) return;

    isStartingRef.current = true;
    video.play().then(
      () => {
        isStartingRef.current = false;
        if (shouldPauseRef.current) video.pause();
        shouldPauseRef.current = false;
      },
      (error) => {
        isStartingRef.current = false;
        shouldPauseRef.current = false;
        if (IS_DEBUG) console.warn(error, video);
      },
    );
  });

  const pause = useStableCallback(() => {
    if (isStartingRef.current) shouldPauseRef.current = true;
    else videoRef.current?.pause();
  });

  return { play, pause };
}

export default memo(OptimizedVideo);
