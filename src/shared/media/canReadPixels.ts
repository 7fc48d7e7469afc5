type Context = {
  fillStyle: unknown;
  fillRect(x: number, y: number, width: number, height: number): void;
  getImageData(x: number, y: number, width: number, height: number): { data: ArrayLike<number> };
};

const COLORS = [
  [255, 0, 0],
  [0, 160, 0],
  [0, 0, 96],
];
/** Some browsers change colours by one or two, which nobody sees. */
const MAX_DIFFERENCE = 8;

/**
 * Whether the browser returns what was drawn on a canvas. To keep pages from recognizing their visitors, it may return
 * white or random pixels, without any error. Draws a few pixels.
 */
export function canReadPixels(context: Context) {
  for (const [x, color] of COLORS.entries()) {
    context.fillStyle = `rgb(${color})`;
    context.fillRect(x, 0, 1, 1);
  }
  const { data } = context.getImageData(0, 0, COLORS.length, 1);
  return COLORS.every((color, x) =>
    color.every((value, channel) => Math.abs(data[x * 4 + channel] - value) <= MAX_DIFFERENCE),
  );
}
