import type { AppDimensions } from '../shared/types';
import { LazyWorker } from './lazyWorker';
import { toJpeg } from './photoWorker/toJpeg';
import type { PhotoWorkerMethods } from './photoWorker/worker';
import workerUrl from './photoWorker/worker?worker&url';

const worker = new LazyWorker<PhotoWorkerMethods>(workerUrl);

/**
 * Returns a JPEG of this size, or `undefined` if the browser hides pictures from pages. The page isn't blocked
 * meanwhile. `image` shows the same photo as the file.
 */
export async function shrinkPhoto(file: Blob, image: ImageBitmapSource, size: AppDimensions) {
  const jpeg = await worker.request({ name: 'toJpeg', args: [file, size] }).catch(() => undefined);
  // Firefox can't scale the files of cameras that were turned, only what it shows of them.
  return jpeg ?? toJpeg(image, size);
}
