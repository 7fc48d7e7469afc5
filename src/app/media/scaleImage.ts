import { canvasToBlob, getAverageColor, loadImageElement } from '../../framework';
import { getColorBrightness } from '../../shared/colors';

const BRIGHT_FROM = 240;
const DEFAULT_TYPE = 'image/png';

type Picture = Blob | string;
type Size = { width: number; height: number };

/** Returns the address of the picture, scaled by the factor. */
export function scaleImage(picture: Picture, factor: number, mimeType = DEFAULT_TYPE) {
  return redraw(picture, ({ width, height }) => ({ width: width * factor, height: height * factor }), mimeType);
}

export function resizeImage(picture: Picture, width: number, height: number, mimeType = DEFAULT_TYPE) {
  return redraw(picture, () => ({ width, height }), mimeType);
}

async function redraw(picture: Picture, getSize: (size: Size) => Size, mimeType: string) {
  const url = typeof picture === 'string' ? picture : URL.createObjectURL(picture);
  try {
    const image = await loadImageElement(url);
    const size = getSize(image);
    const width = Math.max(1, Math.round(size.width));
    const height = Math.max(1, Math.round(size.height));
    const canvas = (await drawBitmap(image, width, height)) ?? drawInSteps(image, width, height);
    await fillBackground(canvas, url);

    const blob = await canvasToBlob(canvas, mimeType);
    if (!blob) throw new Error('Image resize failed!');
    return URL.createObjectURL(blob);
  } finally {
    if (typeof picture !== 'string') URL.revokeObjectURL(url);
  }
}

/** Gives the best quality, but some browsers fail or return a bitmap of the old size. */
async function drawBitmap(image: HTMLImageElement, width: number, height: number) {
  try {
    const bitmap = await createImageBitmap(image, { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' });
    if (bitmap.width === width && bitmap.height === height) return draw(bitmap, width, height);
  } catch {
    // `drawInSteps` is used instead.
  }
  return undefined;
}

/**
 * Halves the picture step by step, because a canvas skips pixels when it reduces a picture to less than
 * half its size.
 */
function drawInSteps(image: HTMLImageElement, width: number, height: number) {
  let source: HTMLImageElement | HTMLCanvasElement = image;
  while (source.width / 2 > width) {
    source = draw(source, Math.floor(source.width / 2), Math.max(1, Math.floor(source.height / 2)));
  }
  return draw(source, width, height);
}

function draw(source: CanvasImageSource, width: number, height: number) {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  canvas.getContext('2d')!.drawImage(source, 0, 0, width, height);
  return canvas;
}

/** Replaces transparency by a background that contrasts with the picture. */
async function fillBackground(canvas: HTMLCanvasElement, url: string) {
  const { r, g, b } = await getAverageColor(url);
  const context = canvas.getContext('2d')!;
  context.globalCompositeOperation = 'destination-over';
  context.fillStyle = getColorBrightness({ r, g, b }) < BRIGHT_FROM ? '#fff' : '#000';
  context.fillRect(0, 0, canvas.width, canvas.height);
}
