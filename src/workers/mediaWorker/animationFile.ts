import { Gunzip } from 'fflate';

export type AnimationData = {
  /** Frames per second. */
  fr?: unknown;
};

/** A few kilobytes can unpack to gigabytes. The largest stickers need about one megabyte. */
const MAX_UNPACKED_BYTES = 16 * 1024 ** 2;
const UNPACK_STEP_BYTES = 16 * 1024;
/**
 * The most layers and shapes that an animation may have, counting repeated ones each
 * time. The largest stickers have some thousands.
 */
const MAX_DRAWN_PARTS = 50_000;
const GZIP_MARK = [0x1f, 0x8b];

export async function fetchAnimation(url: string) {
  const response = await fetch(new URL(url, import.meta.url));
  if (!response.ok) throw new Error(`The animation cannot be loaded: status ${response.status}`);
  return new Uint8Array(await response.arrayBuffer());
}

export function parseAnimation(file: Uint8Array): AnimationData {
  const isPacked = GZIP_MARK.every((byte, index) => file[index] === byte);
  const data: unknown = JSON.parse(new TextDecoder().decode(isPacked ? unpack(file) : file));
  if (!data || typeof data !== 'object') throw new Error('The file holds no animation');
  removeExpressions(data);
  if (!(countDrawnParts(data) <= MAX_DRAWN_PARTS)) throw new Error('The animation has too many parts');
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

/**
 * The renderer would run expressions, which are scripts inside the animation. Stickers may come from anybody, and an
 * endless loop would stop all animations.
 */
function removeExpressions(value: object) {
  const record = value as Record<string, unknown>;
  if (typeof record.x === 'string') delete record.x;
  for (const child of Object.values(record)) {
    if (child && typeof child === 'object') removeExpressions(child);
  }
}

/**
 * Counts the layers and shapes that would be drawn. Both can repeat others, so a small file
 * can contain more than a computer can ever draw.
 */
function countDrawnParts(animation: object) {
  const { assets } = animation as { assets?: unknown };
  const counts = new Map<string, number>();

  function countAsset(id: string) {
    const known = counts.get(id);
    if (known !== undefined) return known;

    // Stays infinite if the asset contains itself.
    counts.set(id, Number.POSITIVE_INFINITY);
    const found = Array.isArray(assets) ? assets.filter((asset) => String(asset?.id) === id) : [];
    const count = countParts(found);
    counts.set(id, count);
    return count;
  }

  function countParts(value: unknown): number {
    if (!value || typeof value !== 'object') return 0;

    const children = Object.values(value);
    const count = children.reduce((sum: number, child) => sum + countParts(child), 0);
    if (Array.isArray(value)) return children.reduce((product: number, child) => product * countCopies(child), count);

    const { ty, refId } = value as { ty?: unknown; refId?: unknown };
    return count + (ty === undefined ? 0 : 1) + (refId === undefined ? 0 : countAsset(String(refId)));
  }

  return countParts({ ...animation, assets: undefined });
}

function countCopies(shape: { ty?: unknown; c?: unknown } | null) {
  return shape?.ty === 'rp' ? Math.max(1, findLargestNumber(shape.c)) : 1;
}

function findLargestNumber(value: unknown): number {
  if (typeof value === 'number') return value;
  return value && typeof value === 'object' ? Math.max(0, ...Object.values(value).map(findLargestNumber)) : 0;
}
