/**
 * Creates, sizes and clears the canvas, so that drawing code can work in CSS pixels on displays of
 * any density.
 */
export const AXIS_FONT = '300 10px Helvetica, Arial, sans-serif';

export function addCanvas(parent: HTMLElement, width: number, height: number) {
  const context = parent.appendChild(document.createElement('canvas')).getContext('2d')!;
  resizeCanvas(context, width, height);
  return context;
}

/** Clears the canvas and sets it to the display's resolution. Coordinates are CSS pixels. */
export function resizeCanvas(context: CanvasRenderingContext2D, width: number, height: number) {
  const { canvas } = context;
  const ratio = window.devicePixelRatio || 1;
  // Setting the size also resets the transformation, so repeated calls don't multiply the scale.
  // At a ratio of 2, a width of 400 becomes 800 pixels.
  canvas.width = width * ratio;
  canvas.height = height * ratio;
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;
  context.scale(ratio, ratio);
}

export function clearCanvas(context: CanvasRenderingContext2D) {
  context.clearRect(0, 0, context.canvas.width, context.canvas.height);
}
