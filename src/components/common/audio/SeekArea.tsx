/*
 * Turns presses, drags and arrow keys into jumps within a sound. Both ways of input compute a time
 * in seconds and pass it to `seekTo`, which limits it before it reaches the track. The pointer
 * handlers share the flag `isSeeking`, so a drag counts only after a press that started a jump.
 * `isActive` switches the pointer handlers and the slider role for the keyboard together.
 */
import type { AudioTrackController } from '../../../app/audio';
import Vexel, {
  attachGestureCapture,
  type GestureEvent,
  PointerButton,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { clampValue } from '../../../shared/numbers';

type OwnProps = {
  className: string;
  track: AudioTrackController;
  /** In seconds. */
  duration: number;
  /** If the sound isn't playing, the area doesn't react. */
  isActive: boolean;
  children: VexelNode;
};

/**
 * Keeps the progress above zero after a jump to the start. At exactly 0, `getIsMidway` would be
 * false for a paused sound, and its seek line would disappear.
 */
const START_S = 0.001;
/** A jump to the very end would start the next sound. */
const END_MARGIN_S = 0.1;
const KEY_STEP_S = 5;

/** Jumps to the position in the sound that the user presses or drags to. */
const SeekArea = ({ className, track, duration, isActive, children }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();

  // For 200 seconds, the target stays between 0.001 and 199.9. The inner maximum keeps the upper
  // limit from falling below the lower one when the duration is 0 or very short.
  const seekTo = useStableCallback((seconds: number) =>
    track.setCurrentTime(clampValue(seconds, START_S, Math.max(START_S, duration - END_MARGIN_S))),
  );

  // `seek` closes over `duration`, so the handlers must be attached again when it changes.
  useDeferredEffect(() => {
    if (!isActive) return undefined;

    let isSeeking = false;
    function seek(event: GestureEvent) {
      if (!isSeeking) return;
      event.stopPropagation();
      const { left, width } = ref.current!.getBoundingClientRect();
      // With 200 seconds and an area 400 pixels wide, a press 100 pixels from its left edge gives
      // 50 seconds.
      seekTo((duration * (event.pageX - left)) / width);
    }
    const stop = () => {
      isSeeking = false;
    };
    return attachGestureCapture(ref.current!, {
      onCapture(event) {
        // Touch events have no `button` and count as a normal press. The secondary button leaves
        // the flag false, so `seek` ignores its drag and lets the events pass.
        isSeeking = !('button' in event && event.button === PointerButton.Secondary);
        seek(event);
      },
      onDrag: seek,
      onRelease: stop,
      onClick: stop,
    });
  }, [isActive, duration]);

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = { ArrowLeft: -KEY_STEP_S, ArrowRight: KEY_STEP_S }[event.key];
    // Other keys return before `preventDefault`, so Tab, for example, still moves the focus.
    if (!step) return;
    event.preventDefault();
    event.stopPropagation();
    seekTo(track.proxy.currentTime + step);
  });

  const position = Math.floor(track.proxy.currentTime);
  const sliderProps = isActive && {
    role: 'slider',
    tabIndex: 0,
    'aria-label': translate('Position'),
    'aria-valuemin': 0,
    'aria-valuemax': Math.floor(duration),
    'aria-valuenow': position,
    'aria-valuetext': formatMediaDuration(position, duration),
    onKeyDown: handleKeyDown,
  };
  return (
    <div ref={ref} className={className} dir="ltr" draggable={false} {...sliderProps}>
      {children}
    </div>
  );
};

export default SeekArea;
