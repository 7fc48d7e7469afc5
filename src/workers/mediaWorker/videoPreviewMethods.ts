import { makePartAsker } from '../../shared/media/askForParts';
import type { MediaPartParams } from '../../shared/media/mediaParts';
import { VideoPreviewDemuxer } from './videoPreviewDemuxer';

declare const self: DedicatedWorkerGlobalScope;

type OnStill = (second: number, still: ImageBitmap) => void;

const PART_TIMEOUT_MS = 30_000;
/** In pixels. Stills are shown very small, while a full frame of a large video needs 8 MB. */
const MAX_STILL_SIDE = 400;

const parts = makePartAsker<ArrayBuffer>(PART_TIMEOUT_MS);
self.addEventListener('message', ({ data }) => parts.handleMessage(data));

let closePreview: (() => void) | undefined;

export const videoPreviewMethods = {
  /** Makes stills of a video until the preview is destroyed. */
  async 'video-preview:init'(
    url: string,
    maxFrames: number,
    stepOffset: number,
    stepMultiplier: number,
    onFrame: OnStill,
  ) {
    const isDestroyed = new Promise<void>((resolve) => {
      closePreview = resolve;
    });
    if (!('VideoDecoder' in self)) {
      console.warn('[Video Preview] WebCodecs not supported');
      return isDestroyed;
    }

    let step = 1;
    const decoder = new VideoDecoder({
      output: makeStillTaker(
        onFrame,
        () => step,
        () => decoder.state === 'closed',
      ),
      error: (error) => console.warn('[Video Preview] error', error),
    });
    const demuxer = new VideoPreviewDemuxer({
      url,
      maxFrames,
      stepOffset,
      stepMultiplier,
      requestPart: (params) => (url.startsWith('blob:') ? readPart(params) : parts.ask(self, params)),
      onConfig(config, secondsBetweenStills) {
        step = secondsBetweenStills;
        decoder.configure(config);
      },
      onChunk(chunk) {
        if (decoder.state === 'configured') decoder.decode(new EncodedVideoChunk(chunk));
      },
    });

    async function makeStills() {
      try {
        await demuxer.load();
        // The decoder holds the last frames back until it is told that no more will follow.
        if (decoder.state === 'configured') await decoder.flush();
      } catch (error) {
        if (demuxer.status !== 'closed') console.warn('[Video Preview] error', error);
      }
    }
    void makeStills();

    await isDestroyed;
    demuxer.close();
    if (decoder.state !== 'closed') decoder.close();
  },

  'video-preview:destroy'() {
    closePreview?.();
    closePreview = undefined;
  },
};

/** Without a service worker, `url` is a blob URL with the whole video, of which the browser returns parts. */
function readPart({ url, start, end }: MediaPartParams) {
  const response = fetch(url, { headers: { Range: `bytes=${start}-${end}` } });
  // The request fails if the part lies behind the end of the file.
  return response.then((part) => part.arrayBuffer()).catch(() => undefined);
}

/**
 * Returns a handler for decoded frames, which passes on one frame for each still. In long videos, the distances between
 * the stills vary a little, because most of them are key frames.
 */
function makeStillTaker(onFrame: OnStill, getStep: () => number, isClosed: () => boolean) {
  let nextSecond = 0;
  return async (frame: VideoFrame) => {
    const second = Math.floor(frame.timestamp / 1_000_000);
    try {
      if (second < nextSecond) return;
      nextSecond = second + Math.ceil(getStep() / 2);
      const still = await shrink(frame);
      if (isClosed()) still.close();
      else onFrame(second, still);
    } finally {
      frame.close();
    }
  };
}

function shrink(frame: VideoFrame) {
  const { displayWidth, displayHeight } = frame;
  const scale = Math.min(1, MAX_STILL_SIDE / Math.max(displayWidth, displayHeight));
  return createImageBitmap(frame, {
    resizeWidth: Math.max(1, Math.round(displayWidth * scale)),
    resizeHeight: Math.max(1, Math.round(displayHeight * scale)),
    resizeQuality: 'medium',
  });
}
