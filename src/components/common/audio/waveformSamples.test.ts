/*
 * Checks how packed voice samples are decoded, resampled to a number of bars, and how many bars
 * fit.
 */
import { expect, test } from 'vitest';
import { decodeWaveform, getSpikeCount, resampleWaveform } from './waveformSamples';

// Samples start at the lowest bit and can cross bytes: the second one takes three bits from the
// first byte and two from the next. In 63 bytes, 504 bits give 100 samples, and the last four bits
// are dropped.
test.each([
  [
    'eight samples in five bytes',
    [0b01000001, 0b00001100, 0b01010010, 0b11001100, 0b01000001],
    [1, 2, 3, 4, 5, 6, 7, 8],
  ],
  ['all complete samples', Array.from({ length: 63 }, () => 255), Array.from({ length: 100 }, () => 31)],
  ['a flat line if there are no samples', undefined, Array.from({ length: 12 }, () => 0)],
])('unpacks %s', (_, bytes, samples) => {
  expect(decodeWaveform(bytes, 12)).toEqual(samples);
});

// Even a duration of 0 must give one sample, or the means would be `NaN`.
test('a message without duration and waveform has a flat line, too', () => {
  expect(resampleWaveform(decodeWaveform(undefined, 0), 25)).toEqual(Array.from({ length: 25 }, () => 0));
});

// Three seconds are 0.3 of the full length: 25 + 50 × 0.3 = 40.
test.each([
  ['computer', 3, {}, 40],
  ['computer', 60, {}, 75],
  ['phone', 60, { isMobile: true }, 45],
  ['phone', 60, { isMobile: true, isMedium: true }, 40],
  ['small phone', 60, { isMobile: true, isMedium: true, isNarrow: true }, 35],
])('on a %s, the number of bars fits a message of %i seconds', (_, duration, place, count) => {
  const everywhere = { isMobile: false, noAvatars: false, isNarrow: false, isMedium: false };
  expect(getSpikeCount(duration, { ...everywhere, ...place })).toBe(count);
});
