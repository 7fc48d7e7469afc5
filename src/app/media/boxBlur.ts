/**
 * Blurs by replacing each colour value with the mean of the square around it, in one to three
 * passes. A pass has two steps per channel: `addUpRows` puts the sums along the rows into a shared
 * buffer, then `averageColumns` adds those up vertically and writes the means into the pixels.
 * Both move a running sum along, so a step costs one addition and one subtraction whatever the
 * radius.
 */
const MAX_ITERATIONS = 3;
const MAX_RADIUS = 256;

type Context = Pick<CanvasRenderingContext2D, 'getImageData' | 'putImageData'>;

/** Blurs a part of a canvas in place, for browsers without canvas filters. The opacity doesn't change. */
export function boxBlur(
  context: Context,
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  iterations: number,
) {
  if (Number.isNaN(radius) || radius < 1) return;

  const wholeRadius = Math.min(Math.trunc(radius), MAX_RADIUS);
  const count = Number.isNaN(iterations) ? 1 : Math.min(Math.max(Math.trunc(iterations), 1), MAX_ITERATIONS);
  const image = context.getImageData(x, y, width, height);
  // At the largest radius, a row sum reaches 513 * 255 = 130815, too much for 16 bits.
  const sums = new Uint32Array(width * height);
  for (let i = 0; i < count; i++) {
    for (let channel = 0; channel < 3; channel++) {
      addUpRows(image.data, sums, channel, width, height, wholeRadius);
      averageColumns(image.data, sums, channel, width, height, wholeRadius);
    }
  }
  context.putImageData(image, x, y);
}

/** Returns the sums of each pixel and its neighbours in the row. Beyond the edges, the last pixel is repeated. */
function addUpRows(
  data: Uint8ClampedArray,
  sums: Uint32Array,
  channel: number,
  width: number,
  height: number,
  radius: number,
) {
  for (let row = 0; row < height; row++) {
    const start = row * width;
    const read = (column: number) => data[(start + Math.min(Math.max(column, 0), width - 1)) * 4 + channel];

    let sum = 0;
    for (let column = -radius; column <= radius; column++) sum += read(column);
    for (let column = 0; column < width; column++) {
      sums[start + column] = sum;
      // With radius 1, the move from column 0 to 1 adds column 2 and drops column -1, which reads
      // as column 0.
      sum += read(column + radius + 1) - read(column - radius);
    }
  }
}

function averageColumns(
  data: Uint8ClampedArray,
  sums: Uint32Array,
  channel: number,
  width: number,
  height: number,
  radius: number,
) {
  const share = 1 / (2 * radius + 1) ** 2;
  for (let column = 0; column < width; column++) {
    const read = (row: number) => sums[Math.min(Math.max(row, 0), height - 1) * width + column];

    let sum = 0;
    for (let row = -radius; row <= radius; row++) sum += read(row);
    for (let row = 0; row < height; row++) {
      // The clamped array rounds here, once per pass. Overwriting pixels is possible because this
      // step reads only `sums`.
      data[(row * width + column) * 4 + channel] = sum * share;
      sum += read(row + radius + 1) - read(row - radius);
    }
  }
}
