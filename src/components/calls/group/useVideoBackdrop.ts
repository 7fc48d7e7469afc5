import { boxBlur } from '../../../app/media/boxBlur';
import {
  HAS_CANVAS_FILTER,
  queueMutateTask,
  type Ref,
  useDeferredEffect,
  usePerElementIntersectionObserver,
  usePersistentRef,
  useState,
} from '../../../framework';

const DRAW_INTERVAL_MS = 1000;
const BLUR_RADIUS = 2;
const BLUR_ITERATIONS = 2;

/**
 * Draws two canvases: the last frame of a video, which remains when it
 * stops, and a blurred version that fills the room beside the video.
 */
export function useVideoBackdrop(tileRef: Ref<HTMLElement | undefined>, videoRef: Ref<HTMLVideoElement | undefined>) {
  const backdropRef = usePersistentRef<HTMLCanvasElement>();
  const stillRef = usePersistentRef<HTMLCanvasElement>();
  const [isVisible, setIsVisible] = useState(false);
  usePerElementIntersectionObserver(tileRef, ({ isIntersecting }) => setIsVisible(isIntersecting));

  useDeferredEffect(() => {
    if (!isVisible) return undefined;

    // Copying a large frame takes several milliseconds, so it is only done once a second.
    const draw = () => {
      drawStill(videoRef.current, stillRef.current);
      drawBackdrop(stillRef.current, backdropRef.current);
    };
    queueMutateTask(draw);
    const interval = setInterval(() => queueMutateTask(draw), DRAW_INTERVAL_MS);
    return () => clearInterval(interval);
  }, [isVisible]);

  return { backdropRef, stillRef };
}

function drawBackdrop(still?: HTMLCanvasElement, canvas?: HTMLCanvasElement) {
  const context = canvas?.getContext('2d', { willReadFrequently: !HAS_CANVAS_FILTER });
  if (!context || !still) return;
  const { width, height } = context.canvas;
  if (HAS_CANVAS_FILTER) context.filter = `blur(${BLUR_RADIUS}px)`;
  context.drawImage(still, 0, 0, width, height);
  if (!HAS_CANVAS_FILTER) boxBlur(context, 0, 0, width, height, BLUR_RADIUS, BLUR_ITERATIONS);
}

function drawStill(video?: HTMLVideoElement, canvas?: HTMLCanvasElement) {
  if (!canvas || !video?.videoWidth) return;
  canvas.width = video.videoWidth;
  canvas.height = video.videoHeight;
  canvas.getContext('2d')?.drawImage(video, 0, 0);
}
