/*
 * Checks the averaging at both ends and how evenly `resampleWaveform` spreads ten values over 63
 * places.
 */
import { expect, test } from 'vitest';
import { resampleWaveform } from './waveform';

test('each value is the mean of its neighbourhood', () => {
  expect(resampleWaveform([0, 3, 6], 3)).toEqual({ data: [1, 3, 5], peak: 5 });
});

test('a short waveform is stretched evenly', () => {
  const { data } = resampleWaveform([0, 1, 2, 3, 4, 5, 6, 7, 8, 9], 63);
  const runs = Array.from({ length: 9 }, (_, value) => data.filter((item) => Math.floor(item) === value).length);
  // The last run is 6 + 6, because the final mean, (8 + 9 + 9) / 3, also rounds down to 8.
  expect(runs).toEqual([7, 6, 6, 7, 6, 6, 7, 6, 12]);
});
