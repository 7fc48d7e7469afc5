/*
 * Draws the timeline of a video and turns pointer and key input into seeks. A press stores a
 * target position that follows the pointer, and only the release hands it to onSeek; until then
 * the played part is held at the target instead of the real time. Without a press, a mouse only
 * moves the preview with its still image. The current time comes from a signal and is written
 * straight to the DOM and to a browser animation, so playback doesn't need a render for it.
 */
import Vexel, {
  type BufferedRange,
  memo,
  PLATFORM_IS_MOBILE,
  PointerButton,
  queueMutateTask,
  useDeferredEffect,
  usePersistentRef,
  useSignalEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { clampValue } from '../../../shared/numbers';
import type { AppDimensions } from '../../../shared/types';
import { getCurrentTime, getIsWaiting } from './videoControls';
import { VideoPreview } from './videoPreview';
import './SeekLine.scss';

type OwnProps = {
  url?: string;
  /** The duration in seconds. */
  duration: number;
  /**
   * Start and end are fractions of the duration. A range from 0.25 to 0.75 is drawn with 25% free
   * on the left and 25% on the right.
   */
  bufferedRanges: BufferedRange[];
  posterSize: AppDimensions;
  playbackRate: number;
  isReady: boolean;
  isPlaying: boolean;
  isPreviewDisabled?: boolean;
  onSeek: (seconds: number) => void;
  onSeekStart: () => void;
};

const PREVIEW_SCALE = PLATFORM_IS_MOBILE ? 0.3 : 0.25;
const MAX_PREVIEW_SIDE = 200;
/**
 * So many pixels may the preview stick out beyond either end of the line.
 */
const PREVIEW_OVERHANG = 4;
const KEY_STEP_S = 5;

/** The timeline of a video. It shows the played and the loaded part, and seeks when it is pressed. */
const SeekLine = ({
  url,
  duration,
  bufferedRanges,
  posterSize,
  playbackRate,
  isReady,
  isPlaying,
  isPreviewDisabled,
  onSeek,
  onSeekStart,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const playedRef = usePersistentRef<HTMLDivElement>();
  const previewRef = usePersistentRef<HTMLDivElement>();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const timeRef = usePersistentRef<HTMLSpanElement>();
  const stillsRef = usePersistentRef<VideoPreview>();
  /** The position in seconds at which the video continues when the pointer is released. */
  const targetRef = usePersistentRef<number>();
  const previewSize = getPreviewSize(posterSize);
  // The canvas is only rendered under this condition, so the effect below can rely on its ref.
  const withPreview = Boolean(url) && isReady && !isPreviewDisabled;

  const { showTime, release } = usePlayedPart(playedRef, { duration, playbackRate, isPlaying });

  useDeferredEffect(() => {
    if (!withPreview) return undefined;
    const stills = new VideoPreview(url!, canvasRef.current!);
    stillsRef.current = stills;
    // The ref is emptied first, so that a pointer move can't ask a destroyed preview for a still.
    return () => {
      stillsRef.current = undefined;
      stills.destroy();
    };
  }, [withPreview, url]);

  // Centres the preview on the pointer but keeps it near the line. With a line of 600 px and a
  // preview of 160 px, an offset of 300 gives 220, while 50 would give -30 and is raised to -4.
  // The largest value is 600 - 160 + 4 = 444.
  function showPreview(offset: number, width: number, seconds: number) {
    // Whole seconds are enough here: moves within the same second ask for the same still.
    stillsRef.current?.render(Math.floor(seconds));
    const furthest = width - previewSize.width + PREVIEW_OVERHANG;
    const left = clampValue(offset - previewSize.width / 2, -PREVIEW_OVERHANG, furthest);
    queueMutateTask(() => {
      // The preview may have been removed between the call and this queued change.
      if (!previewRef.current) return;
      previewRef.current.style.transform = `translateX(${left}px)`;
      previewRef.current.classList.add('shown');
      timeRef.current!.textContent = formatMediaDuration(seconds);
    });
  }

  const hidePreview = useStableCallback(() => {
    queueMutateTask(() => previewRef.current?.classList.remove('shown'));
  });

  /** Shows the preview above the pointer, and returns the pointer's position in the video, in seconds. */
  const point = useStableCallback((pageX: number) => {
    const { left, width } = ref.current!.getBoundingClientRect();
    const offset = pageX - left;
    // If the line starts at 100 and is 600 px wide, a pointer at 250 in a video of 120 seconds
    // means 150 / 600 * 120 = 30 seconds. A captured pointer can be far outside the line, so the
    // result is limited to the video.
    const seconds = clampValue((offset / width) * duration, 0, duration);
    if (withPreview) showPreview(offset, width, seconds);
    return seconds;
  });

  const follow = useStableCallback(({ pageX }: PointerEvent) => {
    targetRef.current = point(pageX);
    showTime(targetRef.current);
  });

  const handlePointerDown = useStableCallback((event: PointerEvent) => {
    // Without a known duration, a position can't be converted to seconds.
    if (!duration || event.button !== PointerButton.Main) return;
    // The line keeps receiving the moves and the release when the pointer leaves it.
    ref.current!.setPointerCapture(event.pointerId);
    onSeekStart();
    follow(event);
  });

  const handlePointerMove = useStableCallback((event: PointerEvent) => {
    // A target exists only between press and release. It is compared with undefined because 0, the
    // start of the video, is a valid target. Touches get no preview without a press, as they can't
    // hover.
    if (targetRef.current !== undefined) follow(event);
    else if (withPreview && event.pointerType === 'mouse') point(event.pageX);
  });

  // Also runs when the browser cancels the pointer, so the played part can't stay held. A release
  // without an earlier press has no target and does nothing.
  const finishSeeking = useStableCallback(() => {
    const target = targetRef.current;
    if (target === undefined) return;
    targetRef.current = undefined;
    hidePreview();
    // The seek comes before the release, because release() reads the current time again. In the
    // other order it would still find the time from before the seek.
    onSeek(target);
    release();
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = { ArrowLeft: -KEY_STEP_S, ArrowRight: KEY_STEP_S }[event.key];
    // Other keys give undefined and pass through untouched. An arrow key is stopped here, so that
    // handlers further up don't act on it too.
    if (!step) return;
    event.preventDefault();
    event.stopPropagation();
    // At 3 seconds, the left arrow would lead to -2 and is limited to 0.
    onSeek(clampValue(getCurrentTime() + step, 0, duration));
  });

  // The attributes for screen readers change every second, so they are written without a render.
  useSignalEffect(() => {
    const seconds = Math.floor(getCurrentTime());
    queueMutateTask(() => {
      ref.current?.setAttribute('aria-valuenow', String(seconds));
      ref.current?.setAttribute('aria-valuetext', formatMediaDuration(seconds, duration));
    });
  }, [getCurrentTime]);

  return (
    <div
      ref={ref}
      className="SeekLine"
      role="slider"
      tabIndex={0}
      aria-label={translate('Position')}
      aria-valuemin={0}
      aria-valuemax={Math.floor(duration)}
      aria-valuenow={0}
      onKeyDown={handleKeyDown}
      // A press doesn't move the focus here. So the arrow keys still lead to other pictures.
      onMouseDown={preventDefault}
      onPointerDown={handlePointerDown}
      onPointerMove={handlePointerMove}
      onPointerUp={finishSeeking}
      onPointerCancel={finishSeeking}
      onPointerLeave={hidePreview}
    >
      {withPreview && (
        <div ref={previewRef} className="seek-preview" style={`width: ${previewSize.width}px`}>
          <canvas ref={canvasRef} style={`width: ${previewSize.width}px; height: ${previewSize.height}px`} />
          <span ref={timeRef} className="seek-preview-time" />
        </div>
      )}
      <div className="seek-track">
        <div ref={playedRef} className="seek-played" />
        {bufferedRanges.map(({ start, end }) => (
          <div className="seek-buffered" style={`left: ${start * 100}%; right: ${100 - end * 100}%`} />
        ))}
      </div>
    </div>
  );
};

/**
 * The played part moves by a browser animation with the length of the video. It is only
 * corrected from time to time, so that a playing video causes no work in each frame.
 */
function usePlayedPart(
  ref: { readonly current?: HTMLElement },
  { duration, playbackRate, isPlaying }: { duration: number; playbackRate: number; isPlaying: boolean },
) {
  const animationRef = usePersistentRef<Animation>();
  // While this is true, sync() does nothing. Otherwise each change of the time would pull the
  // played part away from the pointer.
  const isHeldRef = usePersistentRef(false);

  // Aligns the animation with the video: first its position, then whether it runs. A video that
  // waits for data counts as standing still, although isPlaying is true.
  const sync = useStableCallback(() => {
    const animation = animationRef.current;
    if (!animation || isHeldRef.current) return;
    const seconds = getCurrentTime();
    animation.currentTime = seconds * 1000;
    const isMoving = isPlaying && !getIsWaiting();
    if (!isMoving) animation.pause();
    else if (animation.playState !== 'running') animation.play();
  });

  // The bar has its full width and is shifted into view from the left. In a video of 60 seconds,
  // 15 seconds are 25%, so it stands at translateX(-75%). The fill mode keeps it in place at the
  // end.
  useDeferredEffect(() => {
    if (!duration) return undefined;
    const frames = { transform: ['translateX(-100%)', 'translateX(0)'] };
    const animation = ref.current!.animate(frames, { duration: duration * 1000, fill: 'both' });
    animationRef.current = animation;
    return () => animation.cancel();
  }, [duration]);

  // The duration is listed because a new one creates a new animation, which starts at once and at
  // normal speed. This effect has to stay below the one that creates it, so that it corrects the
  // new animation and not the cancelled one.
  useDeferredEffect(() => {
    if (animationRef.current) animationRef.current.playbackRate = playbackRate;
    sync();
  }, [duration, playbackRate, isPlaying]);
  useSignalEffect(sync, [getCurrentTime, getIsWaiting]);

  return {
    /** Keeps the played part at a position while the user is seeking. */
    showTime: useStableCallback((seconds: number) => {
      isHeldRef.current = true;
      animationRef.current?.pause();
      if (animationRef.current) animationRef.current.currentTime = seconds * 1000;
    }),
    release: useStableCallback(() => {
      isHeldRef.current = false;
      sync();
    }),
  };
}

function preventDefault(event: Event) {
  event.preventDefault();
}

function getPreviewSize({ width, height }: AppDimensions): AppDimensions {
  // The longer side never exceeds the limit. On a desktop, 640 × 360 is scaled by 0.25 to 160 ×
  // 90, and 1000 × 500 by 0.2 to 200 × 100.
  const scale = Math.min(PREVIEW_SCALE, MAX_PREVIEW_SIDE / Math.max(width, height));
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}

export default memo(SeekLine);
