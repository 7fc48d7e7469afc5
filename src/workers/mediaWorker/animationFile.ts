import { Gunzip } from 'fflate';

export type AnimationData = {
  /** Frames a second. */
  fr?: unknown;
};

/** A few kilobytes can unpack to gigabytes. The largest stickers need about one megabyte. */
const MAX_UNPACKED_BYTES = 16 * 1024 ** 2;
const UNPACK_STEP_BYTES = 16 * 1024;
const GZIP_MARK = [0x1f, 0x8b];

export async function loadAnimation(url: string): Promise<AnimationData> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`The animation cannot be loaded: status ${response.status}`);
  return parseAnimation(new Uint8Array(await response.arrayBuffer()));
}

export function parseAnimation(file: Uint8Array): AnimationData {
  const isPacked = GZIP_MARK.every((byte, index) => file[index] === byte);
  const data: unknown = JSON.parse(new TextDecoder().decode(isPacked ? unpack(file) : file));
  if (!data || typeof data !== 'object') throw new Error('The file holds no animation');
  removeExpressions(data);
  return data;
}

function unpack(file: Uint8Array) {
  const pieces: Uint8Array[] = [];
  let size = 0;
  const gunzip = new Gunzip((piece) => {
    size += piece.length;
    if (size > MAX_UNPACKED_BYTES) throw new Error('The animation is too large');
    pieces.push(piece);
  });
  for (let start = 0; start < file.length; start += UNPACK_STEP_BYTES) {
    const end = start + UNPACK_STEP_BYTES;
    gunzip.push(file.subarray(start, end), end >= file.length);
  }

  const unpacked = new Uint8Array(size);
  let position = 0;
  for (const piece of pieces) {
    unpacked.set(piece, position);
    position += piece.length;
  }
  return unpacked;
}

/** The renderer would run them, and stickers come from strangers: an endless loop is enough to stop all animations. */
function removeExpressions(value: object) {
  const record = value as Record<string, unknown>;
  if (typeof record.x === 'string') delete record.x;
  for (const child of Object.values(record)) {
    if (child && typeof child === 'object') removeExpressions(child);
  }
}
