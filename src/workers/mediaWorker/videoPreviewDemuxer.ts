import type { MediaPartParams } from '../../shared/media/mediaParts';
import { type Frame, readBoxHeader, readVideoIndex } from './videoIndex';

type Options = {
  url: string;
  /** How many stills all workers make together. */
  maxFrames: number;
  /** The index of this worker, and the number of workers that share the file. */
  stepOffset: number;
  stepMultiplier: number;
  requestPart: (params: MediaPartParams) => Promise<ArrayBuffer | undefined>;
  /** `step` is the time between two stills in seconds. */
  onConfig: (config: VideoDecoderConfig, step: number) => void;
  onChunk: (chunk: EncodedVideoChunkInit) => void;
};

/** Bytes of the file, and where they begin there. */
type Block = { start: number; bytes: Uint8Array<ArrayBuffer> };

/** The numbers of frames that have to be decoded one after the other. */
type Stretch = { first: number; last: number };

const ALIGNMENT = 1024;
const BLOCK_SIZE = 131_072;
/** On a slow connection, larger blocks could time out. */
const MAX_BLOCK_SIZE = 4 * BLOCK_SIZE;
const MAX_BOX_HEADER_SIZE = 16;
/** The index of a video of ten hours has about 20 MB. */
const MAX_INDEX_SIZE = 32 * 1024 ** 2;
/** Some long videos have only one key frame. Stills far behind it are left out: they would need the whole video. */
const MAX_SECONDS_BEHIND_KEY = 120;

/**
 * Loads the parts of an MP4 file that are needed for evenly spaced stills: the closest key frames, and the frames that
 * follow if key frames are too far apart. Each worker loads its share.
 */
export class VideoPreviewDemuxer {
  status: 'loading' | 'ready' | 'closed' = 'loading';

  /** The blocks that were loaded for the index. They often contain the beginning of the video, or all of it. */
  readonly #firstBlocks: Block[] = [];

  constructor(private readonly options: Options) {}

  async load() {
    const index = await this.#loadIndex();
    if (!index || this.status === 'closed') return;

    const { config, duration, frames } = readVideoIndex(index);
    const step = getStep(duration, this.options.maxFrames);
    this.status = 'ready';
    this.options.onConfig(config, step);

    const { stepOffset, stepMultiplier } = this.options;
    for (const [number, stretch] of findStretches(frames, duration, step).entries()) {
      if (number % stepMultiplier === stepOffset) await this.#loadStretch(frames, stretch);
    }
  }

  close() {
    this.status = 'closed';
  }

  /** Finds the box with the index, which comes before or behind the frames. */
  async #loadIndex() {
    let position = 0;
    while (position < Number.POSITIVE_INFINITY) {
      const { buffer, byteOffset, length } = await this.#readFrom(position, MAX_BOX_HEADER_SIZE);
      if (length < MAX_BOX_HEADER_SIZE) return undefined;

      const { type, start, end } = readBoxHeader(new DataView(buffer, byteOffset));
      if (type === 'moov') return this.#readPart(position + start, position + end);
      position += end;
    }
    return undefined;
  }

  async #readPart(start: number, end: number) {
    if (end - start > MAX_INDEX_SIZE) throw new Error('The index of the video is too large');
    const part = new Uint8Array(end - start);
    let size = 0;
    while (size < part.length) {
      const bytes = await this.#readFrom(start + size);
      if (!bytes.length) return undefined;
      part.set(bytes.subarray(0, part.length - size), size);
      size += bytes.length;
    }
    return new DataView(part.buffer);
  }

  /** Returns the bytes from a position on, as many as a block has. Near the end of the file, these may be too few. */
  async #readFrom(position: number, minSize = 1) {
    const known = this.#findBytes(position, minSize);
    if (known) return known;
    const bytes = new Uint8Array((await this.#requestBlock(position, BLOCK_SIZE)) ?? []);
    this.#firstBlocks.push({ start: position, bytes });
    return bytes;
  }

  #findBytes(position: number, size: number) {
    const block = this.#firstBlocks.find(
      ({ start, bytes }) => start <= position && position + size <= start + bytes.length,
    );
    return block?.bytes.subarray(position - block.start);
  }

  async #loadStretch(frames: readonly Frame[], { first, last }: Stretch) {
    let number = first;
    while (number <= last) {
      const { offset, size } = frames[number];
      const wantedSize = Math.min(getEnd(frames[last]) - offset, MAX_BLOCK_SIZE);
      const known = this.#findBytes(offset, size);
      const bytes = known ?? (await this.#requestBlock(offset, Math.max(wantedSize, size)));
      if (!bytes || this.status === 'closed') return;

      const next = this.#passOn(frames, { first: number, last }, new Uint8Array(bytes));
      // The file ends earlier than its index says.
      if (next === number) return;
      number = next;
    }
  }

  /** Passes on the frames that the block contains completely. Returns the number of the next frame. */
  #passOn(frames: readonly Frame[], { first, last }: Stretch, block: Uint8Array<ArrayBuffer>) {
    const blockStart = frames[first].offset;
    let number = first;
    for (; number <= last; number++) {
      const { offset, size, start, duration, isKey } = frames[number];
      const position = offset - blockStart;
      if (position < 0 || position + size > block.length) break;

      this.options.onChunk({
        type: isKey ? 'key' : 'delta',
        timestamp: Math.round(start * 1_000_000),
        duration: Math.round(duration * 1_000_000),
        data: block.subarray(position, position + size),
      });
    }
    return number;
  }

  /**
   * Loads a block, beginning at a multiple of `ALIGNMENT`, as the server requires. Repeats
   * this until it succeeds or the preview is closed.
   */
  async #requestBlock(position: number, size: number) {
    const misalignment = position % ALIGNMENT;
    const start = position - misalignment;
    while (this.status !== 'closed') {
      try {
        const part = await this.options.requestPart({ url: this.options.url, start, end: position + size - 1 });
        return part?.slice(misalignment);
      } catch (error) {
        console.warn('[Video Preview]', error);
      }
    }
    return undefined;
  }
}

/**
 * Finds the frames for the stills. A stretch begins with a key frame, because other frames only contain
 * changes. It ends with the last still before the next key frame. Small stretches close to each other
 * are joined, so that they need only one request.
 */
function findStretches(frames: readonly Frame[], duration: number, step: number) {
  const stretches: Stretch[] = [];
  for (let second = 0; second < duration; second += step) {
    const key = frames.findLastIndex(({ isKey, start }) => isKey && start <= second);
    if (key < 0) continue;

    const secondsBehind = second - Math.floor(frames[key].start);
    const isKeyEnough = secondsBehind < step || secondsBehind > MAX_SECONDS_BEHIND_KEY;
    const wanted = isKeyEnough ? key : frames.findIndex(({ start }) => start >= second);
    const last = Math.max(key, wanted);

    const stretch = stretches.at(-1);
    const isNear = stretch && getEnd(frames[last]) - frames[stretch.first].offset <= BLOCK_SIZE;
    if (stretch && (isNear || key <= stretch.last)) stretch.last = Math.max(stretch.last, last);
    else stretches.push({ first: key, last });
  }
  return stretches;
}

function getEnd({ offset, size }: Frame) {
  return offset + size;
}

/** Returns the seconds between two stills. Short videos have one for each second. */
export function getStep(duration: number, maxFrames: number) {
  const step = Math.round((duration + maxFrames) / maxFrames);
  return step > 2 ? step : 1;
}
