import {
  HAS_CANVAS_FILTER,
  queueMeasureTask,
  queueMutateTask,
  useMutatePhaseEffect,
  usePersistentRef,
} from '../../framework';
import { boxBlur } from '../media/boxBlur';

const BLUR_ITERATIONS = 2;

/**
 * Returns the ref for a canvas that shows a small preview with a blur. With `isDeferred`,
 * drawing waits for the next measure phase, so that it doesn't interrupt an animation.
 */
export function useBlurredCanvas(
  dataUri: string | undefined,
  isDisabled = false,
  isDeferred = false,
  radius = 2,
  width?: number,
  height?: number,
) {
  const ref = usePersistentRef<HTMLCanvasElement>();

  useMutatePhaseEffect(() => {
    const canvas = ref.current;
    if (!canvas || !dataUri || isDisabled) return undefined;

    let isSuperseded = false;
    const image = new Image();
    const draw = () =>
      queueMutateTask(() => {
        if (!isSuperseded) drawBlurred(canvas, image, radius, width, height);
      });
    image.onload = () => {
      if (isDeferred) queueMeasureTask(draw);
      else draw();
    };
    image.src = dataUri;

    return () => {
      isSuperseded = true;
    };
  }, [dataUri, isDisabled, isDeferred, radius, width, height]);

  return ref;
}

function drawBlurred(
  canvas: HTMLCanvasElement,
  image: HTMLImageElement,
  radius: number,
  width = image.naturalWidth,
  height = image.naturalHeight,
) {
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d', { alpha: false });
  if (!context) return;

  if (HAS_CANVAS_FILTER) context.filter = `blur(${radius}px)`;
  // The picture is drawn larger than the canvas, because its blurred edges would be partly transparent.
  context.drawImage(image, -2 * radius, -2 * radius, width + 4 * radius, height + 4 * radius);
  if (!HAS_CANVAS_FILTER) boxBlur(context, 0, 0, width, height, radius, BLUR_ITERATIONS);
}
