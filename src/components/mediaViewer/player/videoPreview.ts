import { answerMediaParts } from '../../../app/media';
import { PLATFORM_IS_MOBILE, queueMutateTask } from '../../../framework';
import { memoizeByArgs } from '../../../shared/memoize';
import { getMediaWorkerPool, type MediaWorkerPoolEntry } from '../../../workers/mediaWorkerPool';

const MAX_FRAMES = PLATFORM_IS_MOBILE ? 40 : 80;

/** Draws previews of a video on a canvas. Workers create them in advance, for one video at a time. */
export class VideoPreview {
  readonly #frames = new Map<number, ImageBitmap>();

  #currentSecond = 0;

  #isDestroyed = false;

  constructor(
    url: string,
    private readonly canvas: HTMLCanvasElement,
  ) {
    const pool = getPool();
    for (const [index, { connector }] of pool.entries()) {
      const onFrame = (second: number, bitmap: ImageBitmap) => this.#addFrame(second, bitmap);
      // The request is only answered when the preview is destroyed.
      void connector.request({ name: 'video-preview:init', args: [url, MAX_FRAMES, index, pool.length, onFrame] });
    }
  }

  /** Draws the last preview up to that second. Returns whether there is one. */
  render(second: number) {
    this.#currentSecond = second;
    if (!this.#findStill()) return false;

    queueMutateTask(() => {
      // The search is repeated, because the user may have moved on, or a closer preview may have arrived.
      const bitmap = this.#findStill();
      if (!bitmap) return;
      const { canvas } = this;
      canvas.width = bitmap.width;
      canvas.height = bitmap.height;
      canvas.getContext('2d')!.drawImage(bitmap, 0, 0);
    });
    return true;
  }

  clearCache() {
    for (const bitmap of this.#frames.values()) bitmap.close();
    this.#frames.clear();
  }

  destroy() {
    this.#isDestroyed = true;
    this.clearCache();
    for (const { connector } of getPool()) void connector.request({ name: 'video-preview:destroy', args: [] });
  }

  #addFrame(second: number, bitmap: ImageBitmap) {
    if (this.#isDestroyed) {
      bitmap.close();
      return;
    }
    this.#frames.get(second)?.close();
    this.#frames.set(second, bitmap);
    if (second <= this.#currentSecond) this.render(this.#currentSecond);
  }

  #findStill() {
    let second = this.#currentSecond;
    while (second > 0 && !this.#frames.has(second)) second--;
    return this.#frames.get(second);
  }
}

/** The workers have no connection to the server, so the page loads the parts of the video for them. */
const getPool = memoizeByArgs((): MediaWorkerPoolEntry[] => {
  const pool = getMediaWorkerPool();
  for (const { worker } of pool) {
    answerMediaParts(
      worker,
      () => worker,
      ({ arrayBuffer }) => arrayBuffer,
    );
  }
  return pool;
});
