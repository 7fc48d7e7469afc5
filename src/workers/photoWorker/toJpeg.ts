import { canReadPixels } from '../../shared/media/canReadPixels';
import type { AppDimensions } from '../../shared/types';

const MIME_TYPE = 'image/jpeg';
const QUALITY = 0.87;

/** Draws a picture in another size. Returns `undefined` if the browser hides from pages what they have drawn. */
export async function toJpeg(picture: ImageBitmapSource, { width, height }: AppDimensions) {
  if (!canReadPixels(new OffscreenCanvas(3, 1).getContext('2d')!)) return undefined;

  const bitmap = await createImageBitmap(picture, { resizeWidth: width, resizeHeight: height, resizeQuality: 'high' });
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d')!;
  // Transparent areas would otherwise become black.
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.drawImage(bitmap, 0, 0, width, height);
  bitmap.close();
  return canvas.convertToBlob({ type: MIME_TYPE, quality: QUALITY });
}
