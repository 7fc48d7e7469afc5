/*
 * Draws an image onto a tiny canvas and averages the pixels there, each weighted by its alpha. The
 * browser must allow reading the canvas: `getImageData` throws for an image from another origin
 * loaded without CORS.
 */
import type { RgbColor } from '../../shared/colors';
import { loadImageElement } from './mediaFiles';

const SAMPLE_SIZE = 16;

/** Transparent parts of the image do not count. */
export async function getAverageColor(url: string): Promise<RgbColor> {
  const image = await loadImageElement(url);
  const canvas = document.createElement('canvas');
  canvas.width = SAMPLE_SIZE;
  canvas.height = SAMPLE_SIZE;
  const context = canvas.getContext('2d', { willReadFrequently: true })!;
  context.drawImage(image, 0, 0, SAMPLE_SIZE, SAMPLE_SIZE);

  const { data } = context.getImageData(0, 0, SAMPLE_SIZE, SAMPLE_SIZE);
  const sums = [0, 0, 0];
  let weight = 0;
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3];
    for (let channel = 0; channel < 3; channel++) sums[channel] += data[i + channel] * alpha;
    weight += alpha;
  }

  // A wholly transparent image has no weight; it gives black instead of `NaN`.
  const [r, g, b] = sums.map((sum) => (weight ? Math.round(sum / weight) : 0));
  return { r, g, b };
}
