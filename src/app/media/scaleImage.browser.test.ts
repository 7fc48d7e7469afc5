/*
 * Scales and resizes a half-transparent picture with the browser's real canvas, then decodes the
 * resulting URL to check its size and colour.
 */
import { expect, test } from 'vitest';
import { getAverageColor, loadImageElement } from '../../framework';
import { resizeImage, scaleImage } from '.';

/** Draws a picture whose left half is transparent. */
function draw(color: string) {
  const canvas = document.createElement('canvas');
  Object.assign(canvas, { width: 40, height: 20 });
  const context = canvas.getContext('2d')!;
  context.fillStyle = color;
  context.fillRect(20, 0, 20, 20);
  return canvas.toDataURL();
}

test.each([
  ['#000000', 128],
  ['#ffffff', 128],
])('a picture in %s contrasts with the background that replaces its transparency', async (color, mean) => {
  const url = await scaleImage(draw(color), 2.5);
  const { width, height } = await loadImageElement(url);
  expect([width, height]).toEqual([100, 50]);
  // A precision of -2 allows a difference below 50. Black on white or white on black averages near
  // 128, while a background in the picture's own colour would give about 0 or 255.
  expect((await getAverageColor(url)).r).toBeCloseTo(mean, -2);
});

test('a picture can be resized to other proportions', async () => {
  const { width, height } = await loadImageElement(await resizeImage(draw('red'), 9, 9));
  expect([width, height]).toEqual([9, 9]);
});
