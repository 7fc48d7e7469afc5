import { clampValue } from '../../../shared/numbers';

const SAMPLE_BITS = 5;
const LARGEST_SAMPLE = 2 ** SAMPLE_BITS - 1;
const MAX_FLAT_SAMPLES = 30;
/** From this duration in seconds, the waveform has its maximum length. */
const FULL_LENGTH_FROM = 10;

/** Returns the volume of a voice message over time. The server stores each value in five bits. */
export function decodeWaveform(bytes: readonly number[] | undefined, duration: number): number[] {
  if (!bytes?.length) return Array.from({ length: clampValue(duration, 1, MAX_FLAT_SAMPLES) }, () => 0);

  return Array.from({ length: Math.floor((8 * bytes.length) / SAMPLE_BITS) }, (_, index) => {
    const position = index * SAMPLE_BITS;
    const byte = position >> 3;
    const word = bytes[byte] + ((bytes[byte + 1] ?? 0) << 8);
    return (word >> (position & 7)) & LARGEST_SAMPLE;
  });
}

/**
 * Stretches or shrinks a waveform to the given number of samples. Each value is the mean of a sample and its
 * neighbours.
 */
export function resampleWaveform(samples: readonly number[], count: number) {
  const step = samples.length / count;
  const first = samples[0];
  const last = samples.at(-1)!;
  return Array.from({ length: count }, (_, index) => {
    const middle = Math.floor(index * step);
    return ((samples[middle - 1] ?? first) + samples[middle] + (samples[middle + 1] ?? last)) / 3;
  });
}

type Place = { isMobile: boolean; noAvatars: boolean; isNarrow: boolean; isMedium: boolean };

/** Returns the number of bars. Longer messages have more of them, as far as there is room. */
export function getSpikeCount(duration: number, { isMobile, noAvatars, isNarrow, isMedium }: Place) {
  const [min, max] = isMobile ? [isNarrow ? 16 : 20, isNarrow ? 35 : isMedium && !noAvatars ? 40 : 45] : [25, 75];
  return Math.round(min + (max - min) * Math.min(duration / FULL_LENGTH_FROM, 1));
}
