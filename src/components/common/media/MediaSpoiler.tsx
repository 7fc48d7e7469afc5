import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import Vexel, {
  memo,
  queueMutateTask,
  setKeptStyles,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './MediaSpoiler.scss';

type OwnProps = {
  isVisible: boolean;
  /** The spoiler opens with a hole that grows from the point of the click, instead of fading out. */
  withAnimation?: boolean;
  thumbDataUri?: string;
  className?: string;
  /** In px. */
  width?: number;
  height?: number;
};

const CLOSE_DURATION_MS = 500;
const BLUR_RADIUS = 25;

/** Covers media that the sender has marked as a spoiler, until the user clicks on them. */
const MediaSpoiler = ({ isVisible, withAnimation, thumbDataUri, className, width, height }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    isVisible,
    undefined,
    true,
    withAnimation ? false : 'fast',
    false,
    CLOSE_DURATION_MS,
  );
  const canvasRef = useBlurredCanvas(thumbDataUri, !shouldRender, false, BLUR_RADIUS, width, height);

  const openFromPointer = useStableCallback((event: MouseEvent) => {
    const cover = ref.current!;
    const { left, top, width: coverWidth, height: coverHeight } = cover.getBoundingClientRect();
    const shiftX = event.clientX - (left + coverWidth / 2);
    const shiftY = event.clientY - (top + coverHeight / 2);
    queueMutateTask(() => {
      setKeptStyles(cover, { '--click-shift-x': `${shiftX}px`, '--click-shift-y': `${shiftY}px` });
    });
  });

  if (!shouldRender) return undefined;

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: with the keyboard, the spoiler opens from its middle
    <div
      ref={ref}
      className={joinClassNames(
        'MediaSpoiler',
        className,
        transitionClassNames,
        withAnimation && 'MediaSpoiler--animated',
      )}
      onClick={withAnimation ? openFromPointer : undefined}
    >
      <canvas ref={canvasRef} className="MediaSpoiler__picture" />
      <div className="MediaSpoiler__dots" />
    </div>
  );
};

export default memo(MediaSpoiler);
