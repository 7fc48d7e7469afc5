import type { ISOFile, Movie, MP4BoxBuffer, Sample } from 'mp4box';
import type { MediaPartParams } from '../../shared/media/mediaParts';

type Options = {
  url: string;
  /** How many stills all workers make together. */
  maxFrames: number;
  /** The index of this worker, and the number of workers that share the file. */
  stepOffset: number;
  stepMultiplier: number;
  requestPart: (params: MediaPartParams) => Promise<ArrayBuffer | undefined>;
  /** Tells that the file's index is being parsed. A damaged one may keep the worker busy for ever. */
  announceParsing?: (isParsing: boolean) => void;
  /** `step` is the time between two stills in seconds. */
  onConfig: (config: VideoDecoderConfig, step: number) => void;
  onChunk: (chunk: EncodedVideoChunkInit) => void;
};

/** The indexes of samples that have to be decoded one after the other. */
type Stretch = { first: number; last: number };

const ALIGNMENT = 1024;
const BLOCK_SIZE = 131_072;
/** On a slow connection, larger blocks could time out. */
const MAX_BLOCK_SIZE = 4 * BLOCK_SIZE;
const BOX_HEADER_SIZE = 8;
/** Some long videos have only one key frame. Stills far behind it are left out: they would need the whole video. */
const MAX_SECONDS_BEHIND_KEY = 120;

/**
 * Loads the parts of an MP4 file that are needed for evenly spaced stills: the closest key frames, and the frames that
 * follow if key frames are too far apart. Each worker loads its share.
 */
export class VideoPreviewDemuxer {
  status: 'loading' | 'ready' | 'closed' = 'loading';

  /** The blocks that were loaded with the metadata. They often contain the beginning of the video, or all of it. */
  readonly #firstBlocks: MP4BoxBuffer[] = [];

  constructor(private readonly options: Options) {}

  async load() {
    // Loaded late, since most users never need it.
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
      // Some files state a profile or level that decoders refuse, although they can play the video.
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
      // In a damaged file, the next position may be missing or lie before the current one.
      if (!movie && !(next > position)) return undefined;
      position = next;
    }
    return movie;
  }

  /** Returns the position at which the file has to be read next. */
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
      // The file ends earlier than its index says.
      if (next === index) return;
      index = next;
    }
  }

  /** Passes on the samples that the block contains completely. Returns the index of the next sample. */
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
 * Finds the samples for the stills. A stretch begins with a key frame, because other frames only contain
 * changes. It ends with the last still before the next key frame. Small stretches close to each other
 * are joined, so that they need only one request.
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

/** Returns the time of a frame in seconds. The first frame may begin later than 0 if frames refer to later ones. */
function getStart({ cts, timescale }: Sample, [first]: readonly Sample[]) {
  return (cts - first.cts) / timescale;
}

/** Returns the seconds between two stills. Short videos have one for each second. */
export function getStep(duration: number, maxFrames: number) {
  const step = Math.round((duration + maxFrames) / maxFrames);
  return step > 2 ? step : 1;
}
