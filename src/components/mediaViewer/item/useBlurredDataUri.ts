/*
 * Blurs thumbnails on a canvas and keeps the results in a map that is shared by all users of the
 * hook. A render first looks into the map, and only if the result is missing does an effect draw
 * it and render again.
 */
import { boxBlur } from '../../../app/media/boxBlur';
import { isCanvasReadable, useDeferredEffect, useRerender } from '../../../framework';

const BLUR_RADIUS = 2;
const BLUR_ITERATIONS = 2;
const MAX_CACHED = 1000;

const blurredByDataUri = new Map<string, string>();

/** Returns a smoothly blurred version of a thumbnail. Until that is ready, the thumbnail itself is returned. */
export function useBlurredDataUri(dataUri: string | undefined) {
  const rerender = useRerender();
  const blurred = dataUri && blurredByDataUri.get(dataUri);
  const isMissing = Boolean(dataUri && !blurred);

  useDeferredEffect(() => {
    if (!dataUri || !isMissing) return undefined;

    const image = new Image();
    image.onload = () => {
      // The whole map is emptied at the limit. A thumbnail that is still in use is blurred again
      // at its next render.
      if (blurredByDataUri.size >= MAX_CACHED) blurredByDataUri.clear();
      blurredByDataUri.set(dataUri, drawBlurred(image));
      rerender();
    };
    image.src = dataUri;
    return () => {
      image.onload = null;
    };
  }, [dataUri, isMissing]);

  return blurred ?? dataUri;
}

function drawBlurred(image: HTMLImageElement) {
  const { naturalWidth: width, naturalHeight: height } = image;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  // The unchanged image is cached like a blurred one, so the effect doesn't try again after each
  // render.
  if (!context || !width || !height || !isCanvasReadable()) return image.src;

  context.drawImage(image, 0, 0);
  boxBlur(context, 0, 0, width, height, BLUR_RADIUS, BLUR_ITERATIONS);
  return canvas.toDataURL();
}
