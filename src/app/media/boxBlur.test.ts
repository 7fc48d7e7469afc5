/*
 * Runs `boxBlur` on a picture of three by three pixels held in a plain array, so no real canvas is
 * needed. The expected numbers are rounded means, with the edge pixels repeated beyond the border.
 */
import { expect, test } from 'vitest';
import { boxBlur } from './boxBlur';

const WIDTH = 3;
const HEIGHT = 3;

// With radius 1, the box of the first pixel holds 90 four times, 60 and 80 twice and 50 once: 690
// / 9 = 76.7, stored as 77.
test.each([
  ['each pixel becomes the mean of those around it', 1, 1, [77, 57, 37, 70, 50, 30, 63, 43, 23]],
  ['also where the box is larger than the picture', 9, 1, [54, 51, 48, 53, 50, 47, 52, 49, 46]],
  ['at least one pass', 1, 0, [77, 57, 37, 70, 50, 30, 63, 43, 23]],
  ['nothing without a radius', 0.5, 1, [90, 60, 30, 80, 50, 20, 70, 40, 10]],
  ['nothing for no number', Number.NaN, 1, [90, 60, 30, 80, 50, 20, 70, 40, 10]],
])('%s', (_, radius, iterations, expected) => {
  const canvas = makeCanvas([90, 60, 30, 80, 50, 20, 70, 40, 10]);
  boxBlur(canvas.context, 0, 0, WIDTH, HEIGHT, radius, iterations);
  expect(canvas.read(0)).toEqual(expected);
  expect(canvas.read(3)).toEqual([90, 60, 30, 80, 50, 20, 70, 40, 10]);
});

test("a plain colour doesn't change, even with a large box", () => {
  const canvas = makeCanvas(Array(WIDTH * HEIGHT).fill(255));
  boxBlur(canvas.context, 0, 0, WIDTH, HEIGHT, 256, 5);
  expect(new Set(canvas.read(0))).toEqual(new Set([255]));
});

/** Returns pixels whose colour and opacity have the same value. */
function makeCanvas(pixels: number[]) {
  // The blur writes straight into this object, so `read` sees the result although `putImageData`
  // does nothing.
  const image = { data: new Uint8ClampedArray(pixels.flatMap((value) => [value, value, value, value])) } as ImageData;
  return {
    context: { getImageData: () => image, putImageData: () => {} },
    read: (channel: number) => Array.from(image.data).filter((_, index) => index % 4 === channel),
  };
}
