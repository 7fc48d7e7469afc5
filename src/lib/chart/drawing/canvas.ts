export const AXIS_FONT = '300 10px Helvetica, Arial, sans-serif';

/** A canvas as sharp as the display, measured in pixels of the page. */
export function addCanvas(parent: HTMLElement, width: number, height: number) {
  const canvas = parent.appendChild(document.createElement('canvas'));
  const ratio = window.devicePixelRatio || 1;
  canvas.width = width * ratio;
  canvas.height = height * ratio;
  canvas.style.width = `${width}px`;
  canvas.style.height = `${height}px`;

  const context = canvas.getContext('2d')!;
  context.scale(ratio, ratio);
  return context;
}

export function clearCanvas(context: CanvasRenderingContext2D) {
  context.clearRect(0, 0, context.canvas.width, context.canvas.height);
}
