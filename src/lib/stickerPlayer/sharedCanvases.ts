import { queueMutateTask } from '../../framework';

type Painter = () => void;
type SharedCanvas = { painters: Set<Painter>; size: { width: number; height: number }; isRepaintQueued: boolean };

const canvases = new WeakMap<HTMLCanvasElement, SharedCanvas>();

/** Adds an animation to a canvas that several small animations share. Returns a function that removes it. */
export function joinSharedCanvas(canvas: HTMLCanvasElement, paint: Painter) {
  let shared = canvases.get(canvas);
  if (!shared) {
    const { width, height } = canvas;
    shared = { painters: new Set(), size: { width, height }, isRepaintQueued: false };
    canvases.set(canvas, shared);
  }

  const { painters } = shared;
  painters.add(paint);
  return () => void painters.delete(paint);
}

/** Sets the resolution of the canvas to its present size on the page. If it changes, all animations are repainted. */
export function fitSharedCanvas(canvas: HTMLCanvasElement, pixelRatio: number) {
  const shared = canvases.get(canvas)!;
  const width = Math.round(canvas.offsetWidth * pixelRatio);
  const height = Math.round(canvas.offsetHeight * pixelRatio);
  if (width === shared.size.width && height === shared.size.height) return;
  shared.size = { width, height };
  repaintSharedCanvas(canvas);
}

/** Clears the canvas and paints all its animations, at most once a frame. */
export function repaintSharedCanvas(canvas: HTMLCanvasElement) {
  const shared = canvases.get(canvas)!;
  if (shared.isRepaintQueued) return;
  shared.isRepaintQueued = true;
  queueMutateTask(() => {
    shared.isRepaintQueued = false;
    // Setting a size clears a canvas, also when it is the same.
    canvas.width = shared.size.width;
    canvas.height = shared.size.height;
    for (const paint of shared.painters) paint();
  });
}
