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
  /** The step is the seconds from one still to the next. */
  onConfig: (config: VideoDecoderConfig, step: number) => void;
  onChunk: (chunk: EncodedVideoChunkInit) => void;
};

/** The indexes of samples that are decoded in a row. */
type Stretch = { first: number; last: number };

const ALIGNMENT = 1024;
const BLOCK_SIZE = 131_072;
/** More might not come in time over a slow line. */
const MAX_BLOCK_SIZE = 4 * BLOCK_SIZE;
const BOX_HEADER_SIZE = 8;
/** Some long videos have a single key frame, and would have to be loaded whole. */
const MAX_SECONDS_BEHIND_KEY = 120;

/**
 * Loads what a decoder needs to show evenly spread times of an MP4 file: the key frames next to them, and where these are
 * further apart than the times, also what follows. Each of the workers takes its share of the key frames.
 */
export class VideoPreviewDemuxer {
  status: 'loading' | 'ready' | 'closed' = 'loading';

  /** Came with the metadata, and often holds the beginning of the video, or all of it. */
  readonly #firstBlocks: MP4BoxBuffer[] = [];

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
    const duration = movie!.duration / movie!.timescale;
    const step = getStep(duration, this.options.maxFrames);
    const config = {
      // Some files name a profile or level that decoders refuse, though they can play them.
      codec: track.codec.startsWith('avc1') ? 'avc1.4d001f' : track.codec,
      codedWidth: width,
      codedHeight: height,
      description: new Uint8Array(stream.buffer, BOX_HEADER_SIZE, stream.getPosition() - BOX_HEADER_SIZE),
    };
    this.status = 'ready';
    this.options.onConfig(config, step);

    const { stepOffset, stepMultiplier } = this.options;
    const samples = file.getTrackSamplesInfo(track.id);
    for (const [index, stretch] of findStretches(samples, duration, step).entries()) {
      if (index % stepMultiplier === stepOffset) await this.#loadStretch(samples, stretch);
    }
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
      const block = await this.#requestBlock(position, BLOCK_SIZE);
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
    const firstBlock = Object.assign(block, { fileStart }) as MP4BoxBuffer;
    this.#firstBlocks.push(firstBlock);
    this.options.announceParsing?.(true);
    try {
      return file.appendBuffer(firstBlock);
    } finally {
      this.options.announceParsing?.(false);
    }
  }

  async #loadStretch(samples: readonly Sample[], { first, last }: Stretch) {
    let index = first;
    while (index <= last) {
      const { offset, size } = samples[index];
      const wantedSize = Math.min(getEnd(samples[last]) - offset, MAX_BLOCK_SIZE);
      const block = this.#findBlock(samples[index]) ?? (await this.#requestBlock(offset, Math.max(wantedSize, size)));
      if (!block || this.status === 'closed') return;

      const next = this.#passOn(samples, { first: index, last }, new Uint8Array(block));
      // The file ends too early.
      if (next === index) return;
      index = next;
    }
  }

  /** Hands over the samples that are wholly in the block, and returns the index of the one behind them. */
  #passOn(samples: readonly Sample[], { first, last }: Stretch, block: Uint8Array) {
    const blockStart = samples[first].offset;
    let index = first;
    for (; index <= last; index++) {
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

  #findBlock(sample: Sample) {
    const block = this.#firstBlocks.find(
      ({ fileStart, byteLength }) => fileStart <= sample.offset && getEnd(sample) <= fileStart + byteLength,
    );
    return block?.slice(sample.offset - block.fileStart);
  }

  /** Files are loaded from even positions only. Over a bad connection it tries until the preview is closed. */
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
 * A stretch begins with a key frame, since the others only tell what has changed, and ends where the last still before the
 * next key frame can be made. Small ones that are close together become one, which takes a single request.
 */
function findStretches(samples: readonly Sample[], duration: number, step: number) {
  const stretches: Stretch[] = [];
  for (let second = 0; second < duration; second += step) {
    const key = samples.findLastIndex((sample) => sample.is_sync && getStart(sample, samples) <= second);
    if (key < 0) continue;

    const secondsBehind = second - Math.floor(getStart(samples[key], samples));
    const isKeyEnough = secondsBehind < step || secondsBehind > MAX_SECONDS_BEHIND_KEY;
    const wanted = isKeyEnough ? key : samples.findIndex((sample) => getStart(sample, samples) >= second);
    const last = Math.max(key, wanted);

    const stretch = stretches.at(-1);
    const isNear = stretch && getEnd(samples[last]) - samples[stretch.first].offset <= BLOCK_SIZE;
    if (stretch && (isNear || key <= stretch.last)) stretch.last = Math.max(stretch.last, last);
    else stretches.push({ first: key, last });
  }
  return stretches;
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

function getEnd({ offset, size }: Sample) {
  return offset + size;
}

/** In seconds. Where frames refer to later ones, the first does not begin at zero. */
function getStart({ cts, timescale }: Sample, [first]: readonly Sample[]) {
  return (cts - first.cts) / timescale;
}

/** Seconds from one still to the next. A short video has one for each second. */
export function getStep(duration: number, maxFrames: number) {
  const step = Math.round((duration + maxFrames) / maxFrames);
  return step > 2 ? step : 1;
}
