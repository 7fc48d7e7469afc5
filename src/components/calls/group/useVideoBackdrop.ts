import { boxBlur } from '../../../app/media/boxBlur';
import {
  HAS_CANVAS_FILTER,
  type Ref,
  useDeferredEffect,
  usePerElementIntersectionObserver,
  usePersistentRef,
  useState,
} from '../../../framework';

const STILL_INTERVAL_MS = 1000;
const BLUR_RADIUS = 2;
const BLUR_ITERATIONS = 2;

/** Fills the room beside a video with its own colours, and keeps its last picture for when it stops. */
export function useVideoBackdrop(tileRef: Ref<HTMLElement | undefined>, videoRef: Ref<HTMLVideoElement | undefined>) {
  const backdropRef = usePersistentRef<HTMLCanvasElement>();
  const stillRef = usePersistentRef<HTMLCanvasElement>();
  const [isVisible, setIsVisible] = useState(false);
  usePerElementIntersectionObserver(tileRef, ({ isIntersecting }) => setIsVisible(isIntersecting));

  useDeferredEffect(() => {
    if (!isVisible) return undefined;

    let frame = requestAnimationFrame(function draw() {
      drawBackdrop(videoRef.current, backdropRef.current);
      frame = requestAnimationFrame(draw);
    });
    const interval = setInterval(() => drawStill(videoRef.current, stillRef.current), STILL_INTERVAL_MS);
    return () => {
      cancelAnimationFrame(frame);
      clearInterval(interval);
    };
  }, [isVisible]);

  return { backdropRef, stillRef };
}

function drawBackdrop(video?: HTMLVideoElement, canvas?: HTMLCanvasElement) {
  const context = canvas?.getContext('2d', { willReadFrequently: !HAS_CANVAS_FILTER });
  if (!context || !video?.videoWidth) return;
  const { width, height } = context.canvas;
  if (HAS_CANVAS_FILTER) context.filter = `blur(${BLUR_RADIUS}px)`;
  context.drawImage(video, 0, 0, width, height);
  if (!HAS_CANVAS_FILTER) boxBlur(context, 0, 0, width, height, BLUR_RADIUS, BLUR_ITERATIONS);
}

function drawStill(video?: HTMLVideoElement, canvas?: HTMLCanvasElement) {
  if (!canvas || !video?.videoWidth) return;
  canvas.width = video.videoWidth;
  canvas.height = video.videoHeight;
  canvas.getContext('2d')?.drawImage(video, 0, 0);
}
