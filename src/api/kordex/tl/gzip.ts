import { Gunzip } from 'fflate';
import { concatBytes } from '../bytes';
import { InvalidDataError } from '../errors';
import type { ReadingLimits } from './reader';

// Small enough that one piece cannot unfold to more than some megabytes before the limit is checked.
const PIECE_SIZE = 4096;

/** What unpacking takes beside the data, however little that is. */
const WORKSPACE_MEMORY = 100_000;

/** Inflates gzip data as far as the limits allow. The size that the data states for itself is not trusted. */
export function inflateGzip(packed: Uint8Array, limits: ReadingLimits): Uint8Array<ArrayBuffer> {
  const chunks: Uint8Array[] = [];
  let isComplete = false;
  limits.claim(WORKSPACE_MEMORY);
  const stream = new Gunzip((chunk, isLast) => {
    // Once in its chunks and once in one piece.
    limits.claim(2 * chunk.length);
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

  return concatBytes(...chunks);
}
