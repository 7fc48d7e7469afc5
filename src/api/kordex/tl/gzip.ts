import { Gunzip } from 'fflate';
import { concatBytes } from '../bytes';
import { InvalidDataError } from '../errors';
import type { ReadingLimits } from './reader';

// A piece this small unpacks to a few megabytes at most before the limits are checked again.
const PIECE_SIZE = 4096;

/** The memory that unpacking needs beside the data. */
const WORKSPACE_MEMORY = 100_000;

/** Unpacks gzip data within the limits. The size that the data states for itself is ignored, since it may be wrong. */
export function inflateGzip(packed: Uint8Array, limits: ReadingLimits): Uint8Array<ArrayBuffer> {
  const chunks: Uint8Array[] = [];
  let isComplete = false;
  limits.claim(WORKSPACE_MEMORY);
  const stream = new Gunzip((chunk, isLast) => {
    // Counted twice: for the chunk and for its copy in the result.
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
