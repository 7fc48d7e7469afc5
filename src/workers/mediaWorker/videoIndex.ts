/** A compressed frame. Its times are in seconds, and the first frame of a video begins at 0. */
export type Frame = { offset: number; size: number; start: number; duration: number; isKey: boolean };

type Box = { type: string; content: DataView<ArrayBuffer> };

/** Enough for 18 hours. */
const MAX_FRAMES = 2_000_000;
/** The sizes of what comes before the first box in the box `stsd`, and in each description there. */
const DESCRIPTIONS_HEADER_SIZE = 8;
const DESCRIPTION_HEADER_SIZE = 78;
const EMPTY = new DataView(new ArrayBuffer(0));

/** The boxes with which decoders are configured, and how the codec's name is made of them. */
const CODEC_NAMES: Partial<Record<string, (config: DataView) => string>> = {
  // Some files state a profile or level that decoders refuse, although they can play the video.
  avcC: () => 'avc1.4d001f',
  hvcC: nameHevcCodec,
  av1C: nameAv1Codec,
};

/**
 * Reads the contents of the box `moov`, the index of an MP4 file. The file may be damaged on purpose, so no list is
 * longer than the bytes that are there for it, whatever the file says.
 */
export function readVideoIndex(index: DataView<ArrayBuffer>) {
  for (const { type, content: track } of readBoxes(index)) {
    const tables = type === 'trak' ? findBox(track, 'mdia', 'minf', 'stbl') : EMPTY;
    const config = readConfig(findBox(tables, 'stsd'));
    if (!config) continue;

    const { timescale } = readTimes(findBox(track, 'mdia', 'mdhd'));
    const times = readTimes(findBox(index, 'mvhd'));
    return { config, duration: times.duration / times.timescale, frames: readFrames(tables, timescale) };
  }
  throw new Error('avcC, hvcC or av1C not found');
}

/** Reads where the contents of a box begin and end. Before them come the length of the box and its type. */
export function readBoxHeader(bytes: DataView, position = 0) {
  const shortSize = bytes.getUint32(position);
  const type = String.fromCharCode(...[4, 5, 6, 7].map((offset) => bytes.getUint8(position + offset)));
  const isLong = shortSize === 1;
  const start = position + (isLong ? 16 : 8);
  // The last box may leave its length out.
  const size = isLong ? Number(bytes.getBigUint64(position + 8)) : shortSize || Number.POSITIVE_INFINITY;
  return { type, start, end: Math.max(start, position + size) };
}

function* readBoxes(parent: DataView<ArrayBuffer>, start = 0): Generator<Box> {
  let position = start;
  while (position + 8 <= parent.byteLength) {
    const { type, start: contentStart, end } = readBoxHeader(parent, position);
    position = Math.min(end, parent.byteLength);
    yield { type, content: new DataView(parent.buffer, parent.byteOffset + contentStart, position - contentStart) };
  }
}

/** Finds a box inside others. A missing one counts as empty. */
function findBox(parent: DataView<ArrayBuffer>, type: string, ...path: string[]): DataView<ArrayBuffer> {
  for (const box of readBoxes(parent)) {
    if (box.type === type) return path.length ? findBox(box.content, path[0], ...path.slice(1)) : box.content;
  }
  return EMPTY;
}

function readConfig(descriptions: DataView<ArrayBuffer>): VideoDecoderConfig | undefined {
  for (const { content: description } of readBoxes(descriptions, DESCRIPTIONS_HEADER_SIZE)) {
    for (const { type, content } of readBoxes(description, DESCRIPTION_HEADER_SIZE)) {
      const codec = CODEC_NAMES[type]?.(content);
      if (!codec) continue;
      return {
        codec,
        codedWidth: description.getUint16(24),
        codedHeight: description.getUint16(26),
        description: content,
      };
    }
  }
  return undefined;
}

function readTimes(header: DataView) {
  const isLong = header.getUint8(0) === 1;
  return isLong
    ? { timescale: header.getUint32(20), duration: Number(header.getBigUint64(24)) }
    : { timescale: header.getUint32(12), duration: header.getUint32(16) };
}

function readFrames(tables: DataView<ArrayBuffer>, timescale: number) {
  const sizes = readTable(findBox(tables, 'stsz'), 1, 3);
  if (sizes.length > MAX_FRAMES) throw new Error('The video has too many frames');

  const keys = readTable(findBox(tables, 'stss'), 1);
  const takeDuration = followRuns(readTable(findBox(tables, 'stts'), 2));
  const takeDelay = followRuns(readTable(findBox(tables, 'ctts'), 2));
  const chunkRuns = readTable(findBox(tables, 'stsc'), 3);
  const frames: Frame[] = [];
  let keysCount = 0;
  let time = 0;
  let firstStart: number | undefined;
  let run = 0;
  for (const [chunk, chunkOffset] of readChunkOffsets(tables).entries()) {
    if (chunk + 1 >= chunkRuns[run + 3]) run += 3;
    let offset = chunkOffset;
    const end = Math.min(frames.length + chunkRuns[run + 1], sizes.length);
    while (frames.length < end) {
      const size = sizes[frames.length];
      const isKey = !keys.length || keys[keysCount] === frames.length + 1;
      const duration = takeDuration();
      const start = time + takeDelay();
      firstStart ??= start;
      frames.push({
        offset,
        size,
        start: (start - firstStart) / timescale,
        duration: duration / timescale,
        isKey,
      });
      if (isKey) keysCount++;
      offset += size;
      time += duration;
    }
  }
  return frames;
}

/** Returns where each group of frames begins in the file. */
function readChunkOffsets(tables: DataView<ArrayBuffer>) {
  const offsets = readTable(findBox(tables, 'stco'), 1);
  if (offsets.length) return Float64Array.from(offsets);
  const halves = readTable(findBox(tables, 'co64'), 2);
  return Float64Array.from({ length: halves.length / 2 }, (_, row) => halves[2 * row] * 2 ** 32 + halves[2 * row + 1]);
}

/** Reads a table of numbers with 32 bits. The last number of its header tells how many rows there are. */
function readTable(box: DataView, columnsCount: number, headerLength = 2) {
  const numbers = new Uint32Array(box.byteLength >> 2);
  for (let index = 0; index < numbers.length; index++) numbers[index] = box.getUint32(4 * index);
  return numbers.subarray(headerLength, headerLength + numbers[headerLength - 1] * columnsCount);
}

/** Returns a function for the value of each next frame. The table tells how many frames in a row have the same one. */
function followRuns(runs: Uint32Array) {
  let position = 0;
  let count = 0;
  return () => {
    while (count >= runs[position]) {
      position += 2;
      count = 0;
    }
    count++;
    return runs[position + 1] | 0;
  };
}

function nameHevcCodec(config: DataView) {
  const profile = config.getUint8(1);
  const space = ['', 'A', 'B', 'C'][profile >> 6];
  const compatibility = Array.from({ length: 32 }, (_, bit) => (config.getUint32(2) >>> bit) & 1).join('');
  const constraints = Array.from({ length: 6 }, (_, index) => config.getUint8(6 + index).toString(16));
  while (constraints.at(-1) === '0') constraints.pop();
  const tier = profile & 0x20 ? 'H' : 'L';
  const parts = [
    'hvc1',
    `${space}${profile & 0x1f}`,
    Number.parseInt(compatibility, 2).toString(16),
    `${tier}${config.getUint8(12)}`,
    ...constraints,
  ];
  return parts.join('.');
}

function nameAv1Codec(config: DataView) {
  const [profileAndLevel, details] = [config.getUint8(1), config.getUint8(2)];
  const level = String(profileAndLevel & 0x1f).padStart(2, '0');
  const bitDepth = details & 0x40 ? (details & 0x20 ? '12' : '10') : '08';
  return `av01.${profileAndLevel >> 5}.${level}${details & 0x80 ? 'H' : 'M'}.${bitDepth}`;
}
