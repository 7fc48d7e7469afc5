import { queueMutateTask } from '../../framework';

type Painter = () => void;
type SharedCanvas = { painters: Set<Painter>; size: { width: number; height: number }; isRepaintQueued: boolean };

const canvases = new WeakMap<HTMLCanvasElement, SharedCanvas>();

/** Makes room on a canvas that many small animations share. Returns the way out. */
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

/** Gives the canvas as many pixels as it needs at its present size on the page. A change makes all paint anew. */
export function fitSharedCanvas(canvas: HTMLCanvasElement, pixelRatio: number) {
  const shared = canvases.get(canvas)!;
  const width = Math.round(canvas.offsetWidth * pixelRatio);
  const height = Math.round(canvas.offsetHeight * pixelRatio);
  if (width === shared.size.width && height === shared.size.height) return;
  shared.size = { width, height };
  repaintSharedCanvas(canvas);
}

/** Clears the canvas once, however many animations have moved on it, and lets each paint at its new place. */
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
