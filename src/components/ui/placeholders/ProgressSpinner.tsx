import Vexel, {
  memo,
  queueMutateTask,
  runAnimationLoop,
  timingFunctions,
  useDeferredEffect,
  useLatestValueRef,
  usePersistentRef,
  usePixelRatio,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { clampValue, interpolate } from '../../../shared/numbers';
import { makePressKeyHandler } from '../helpers/pressKey';
import './ProgressSpinner.scss';

type OwnProps = {
  /** The progress from 0 to 1. */
  progress?: number;
  size?: keyof typeof RING_SIZES_PX;
  /** Shows a stop sign in place of a cross. */
  square?: boolean;
  transparent?: boolean;
  noCross?: boolean;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

/** The animation of the arc from its old length to the latest progress. */
type Growth = { from: number; target: number | undefined; startedAt: number };

const RING_SIZES_PX = { s: 42, m: 48, l: 54, xl: 52 };
const MIN_PROGRESS = 0.05;
const GROWTH_DURATION_MS = 600;
const TURN_DURATION_MS = 2000;
const FULL_CIRCLE = 2 * Math.PI;

const ProgressSpinner = ({ progress = 0, size = 'l', square, transparent, noCross, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
  const pixelRatio = usePixelRatio();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const progressRef = useLatestValueRef(progress);
  const growthRef = usePersistentRef<Growth>({ from: MIN_PROGRESS, target: undefined, startedAt: 0 });
  const ringSize = RING_SIZES_PX[size];
  const isFull = progress >= 1;

  // The animation loop ends when the ring is full, and starts again if the progress decreases.
  useDeferredEffect(() => {
    const canvas = canvasRef.current!;
    const context = canvas.getContext('2d')!;
    const side = ringSize * pixelRatio;
    const lineWidth = (size === 'xl' ? 3 : 2) * pixelRatio;
    const radius = (side - lineWidth) / 2 - 2 * pixelRatio;
    let isFirstStep = true;
    let isStopped = false;

    function step() {
      if (isStopped) return false;

      if (isFirstStep) {
        isFirstStep = false;
        canvas.width = side;
        canvas.height = side;
        context.lineCap = 'round';
        context.strokeStyle = 'white';
        context.lineWidth = lineWidth;
      }

      const now = performance.now();
      const share = grow(growthRef.current, progressRef.current, now);
      const startAngle = FULL_CIRCLE * ((now % TURN_DURATION_MS) / TURN_DURATION_MS);
      context.clearRect(0, 0, side, side);
      context.beginPath();
      context.arc(side / 2, side / 2, radius, startAngle, startAngle + FULL_CIRCLE * share);
      context.stroke();
      // When the progress decreases from 1, the arc is still full in the first frame.
      return share < 1 || progressRef.current < 1;
    }

    runAnimationLoop(step, queueMutateTask);
    return () => {
      isStopped = true;
    };
  }, [size, pixelRatio, isFull]);

  const accessibleProps = onClick
    ? {
        role: 'button',
        tabIndex: 0,
        'aria-label': translate('Cancel'),
        onClick,
        onKeyDown: makePressKeyHandler(onClick),
      }
    : { role: 'progressbar', 'aria-label': translate('Loading'), 'aria-valuenow': Math.round(progress * 100) };

  return (
    <div
      className={joinClassNames(
        'ProgressSpinner',
        `size-${size}`,
        transparent && 'transparent',
        square && 'square',
        noCross && 'no-cross',
      )}
      {...accessibleProps}
    >
      <canvas
        ref={canvasRef}
        className="ProgressSpinner_canvas"
        style={`width: ${ringSize}px; height: ${ringSize}px`}
      />
    </div>
  );
};

/**
 * Returns the visible part of the ring. When the progress has changed, the animation starts again from the last target.
 */
function grow(growth: Growth, progress: number, now: number) {
  if (progress !== growth.target) {
    growth.from = clampValue(growth.target ?? 0, MIN_PROGRESS, 1);
    growth.target = progress;
    growth.startedAt = now;
  }

  const time = Math.min(1, (now - growth.startedAt) / GROWTH_DURATION_MS);
  return interpolate(growth.from, clampValue(progress, MIN_PROGRESS, 1), timingFunctions.easeOutQuad(time));
}

export default memo(ProgressSpinner);
