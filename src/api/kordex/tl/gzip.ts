import { Gunzip } from 'fflate';
import { InvalidDataError } from '../errors';

// Small enough that one piece cannot unfold to more than some megabytes before the limit is checked.
const PIECE_SIZE = 4096;

/** Inflates gzip data as far as the limit allows. The size that the data states for itself is not trusted. */
export function inflateGzip(packed: Uint8Array, limits: { inflatedBytes: number }): Uint8Array<ArrayBuffer> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  let isComplete = false;
  const stream = new Gunzip((chunk, isLast) => {
    size += chunk.length;
    limits.inflatedBytes -= chunk.length;
    if (limits.inflatedBytes < 0) throw new InvalidDataError('Packed data unfolds to more than a packet may hold');
    if (chunk.length) chunks.push(chunk);
    isComplete ||= isLast;
  });

  try {
    for (let start = 0; start < packed.length; start += PIECE_SIZE) {
      const end = start + PIECE_SIZE;
      stream.push(packed.subarray(start, end), end >= packed.length);
    }
  } catch (error) {
    throw error instanceof InvalidDataError ? error : new InvalidDataError('Damaged gzip data', { cause: error });
  }
  if (!isComplete) throw new InvalidDataError('Incomplete gzip data');

  const inflated = new Uint8Array(size);
  let offset = 0;
  for (const chunk of chunks) {
    inflated.set(chunk, offset);
    offset += chunk.length;
  }
  return inflated;
}
