import type { ISOFile, Movie, MP4BoxBuffer, Sample } from 'mp4box';
import type { MediaPartParams } from '../../shared/media/mediaParts';

type Options = {
  url: string;
  /** How many stills all workers make together. */
  maxFrames: number;
  /** Which of the workers this is, and how many share the work. */
  stepOffset: number;
  stepMultiplier: number;
  requestPart: (params: MediaPartParams) => Promise<ArrayBuffer | undefined>;
  /** Strangers may have made the tables of the file endless. */
  announceParsing?: (isParsing: boolean) => void;
  onConfig: (config: VideoDecoderConfig) => void;
  onChunk: (chunk: EncodedVideoChunkInit) => void;
};

type Stretch = { step: number; duration: number; blockSize: number };

const ALIGNMENT = 1024;
const METADATA_BLOCK_SIZE = 131_072;
const BOX_HEADER_SIZE = 8;

/**
 * Finds the key frames next to evenly spread times in an MP4 file, and loads little more than these. Each of the workers
 * takes its share of the times.
 */
export class VideoPreviewDemuxer {
  status: 'loading' | 'ready' | 'closed' = 'loading';

  constructor(private readonly options: Options) {}

  async load() {
    // Most people never need it, and each of the workers would carry it.
    const { createFile, DataStream, Endianness } = await import('mp4box');
    const file = createFile();
    const movie = await this.#loadMetadata(file);
    const track = movie?.videoTracks[0];
    if (!track?.video || this.status === 'closed') return;

    const { width, height } = track.video;
    const stream = new DataStream(undefined, 0, Endianness.BIG_ENDIAN);
    findCodecBox(file, track.id).write(stream);
    this.status = 'ready';
    this.options.onConfig({
      // Some files name a profile or level that decoders refuse, though they can play them.
      codec: track.codec.startsWith('avc1') ? 'avc1.4d001f' : track.codec,
      codedWidth: width,
      codedHeight: height,
      description: new Uint8Array(stream.buffer, BOX_HEADER_SIZE, stream.getPosition() - BOX_HEADER_SIZE),
    });

    const duration = movie!.duration / movie!.timescale;
    await this.#loadFrames(file.getTrackSamplesInfo(track.id), {
      duration,
      step: getStep(duration, this.options.maxFrames),
      blockSize: getFrameBlockSize(track.bitrate),
    });
  }

  close() {
    this.status = 'closed';
  }

  async #loadMetadata(file: ISOFile) {
    let movie: Movie | undefined;
    file.onReady = (info) => {
      movie = info;
    };

    let position = 0;
    while (!movie) {
      const block = await this.#requestBlock(position, METADATA_BLOCK_SIZE);
      if (!block?.byteLength) return undefined;

      const next = this.#parse(file, block, position);
      // A damaged file leads nowhere, or back.
      if (!movie && !(next > position)) return undefined;
      position = next;
    }
    return movie;
  }

  /** Returns the position from which the file wants to be read next. */
  #parse(file: ISOFile, block: ArrayBuffer, fileStart: number) {
    this.options.announceParsing?.(true);
    try {
      return file.appendBuffer(Object.assign(block, { fileStart }) as MP4BoxBuffer);
    } finally {
      this.options.announceParsing?.(false);
    }
  }

  async #loadFrames(samples: readonly Sample[], { step, duration, blockSize }: Stretch) {
    const { stepOffset, stepMultiplier } = this.options;
    /** The first that the decoder has not had yet. */
    let nextIndex = 0;
    for (let time = step * stepOffset; time < duration; time += step * stepMultiplier) {
      const keyIndex = samples.findLastIndex((sample) => sample.is_sync && getStart(sample, samples) <= time);
      const first = samples[Math.max(keyIndex, nextIndex)];
      // An earlier block may have reached beyond this time.
      if (!first || (nextIndex > keyIndex && getStart(first, samples) > time)) continue;

      const block = await this.#requestBlock(first.offset, Math.max(blockSize, first.size + ALIGNMENT));
      if (this.status === 'closed') return;
      if (block) nextIndex = this.#passOn(samples, samples.indexOf(first), new Uint8Array(block));
    }
  }

  /** Hands over all samples that are wholly in the block, and returns the index of the one behind them. */
  #passOn(samples: readonly Sample[], firstIndex: number, block: Uint8Array) {
    const blockStart = samples[firstIndex].offset;
    let index = firstIndex;
    for (; index < samples.length; index++) {
      const { offset, size, duration, timescale, is_sync } = samples[index];
      const start = offset - blockStart;
      if (start < 0 || start + size > block.length) break;

      this.options.onChunk({
        type: is_sync ? 'key' : 'delta',
        timestamp: Math.round(getStart(samples[index], samples) * 1_000_000),
        duration: Math.round((duration / timescale) * 1_000_000),
        data: block.subarray(start, start + size),
      });
    }
    return index;
  }

  /** Files are loaded from even positions only. Over a bad connection it tries until the preview is closed. */
  async #requestBlock(position: number, size: number) {
    const misalignment = position % ALIGNMENT;
    const start = position - misalignment;
    while (this.status !== 'closed') {
      try {
        const part = await this.options.requestPart({ url: this.options.url, start, end: start + size - 1 });
        return part?.slice(misalignment);
      } catch (error) {
        console.warn('[Video Preview]', error);
      }
    }
    return undefined;
  }
}

function findCodecBox(file: ISOFile, trackId: number) {
  for (const entry of file.getTrackById(trackId).mdia.minf.stbl.stsd.entries) {
    const { avcC, hvcC, av1C } = entry as { avcC?: CodecBox; hvcC?: CodecBox; av1C?: CodecBox };
    const box = avcC ?? hvcC ?? av1C;
    if (box) return box;
  }
  throw new Error('avcC, hvcC or av1C not found');
}
type CodecBox = { write(stream: unknown): void };

/** In seconds. Where frames refer to later ones, the first does not begin at zero. */
function getStart({ cts, timescale }: Sample, [first]: readonly Sample[]) {
  return (cts - first.cts) / timescale;
}

/** Seconds from one still to the next. */
export function getStep(duration: number, maxFrames: number) {
  return Math.round((duration + maxFrames) / maxFrames);
}

/** Two thirds of a second of the video. */
export function getFrameBlockSize(bitrate: number) {
  return ALIGNMENT * (Math.floor((bitrate || 0) / 12 / ALIGNMENT) + 1);
}
