/*
 * Builds small JPEG photos with different camera notes put into them, and checks the size that
 * pictureSize reports for each.
 */
import { expect, test } from 'vitest';
import { encodeJpeg } from './jpeg';
import { pictureSize } from './media';

const photo = Buffer.from(encodeJpeg({ width: 60, height: 40, pixels: new Uint8Array(60 * 40 * 3) }));

test.each([
  ['without a note', '', 60, 40],
  ['held upright', 'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000', 40, 60],
  [
    'held upright, by another camera',
    'ffe1002245786966000049492a0008000000010012010300010000000800000000000000',
    40,
    60,
  ],
  ['held upside down', 'ffe100224578696600004d4d002a00000008000101120003000000010003000000000000', 60, 40],
  ['with a cut note', 'ffe100124578696600004d4d002a00000008ffff', 60, 40],
])('a photo taken %s has the size at which it is shown', (_, note, width, height) => {
  // The note goes right after the two bytes that open a JPEG, ahead of its other segments, so it's
  // read before the frame header.
  const file = Buffer.concat([photo.subarray(0, 2), Buffer.from(note, 'hex'), photo.subarray(2)]);
  expect(pictureSize(file)).toEqual({ width, height });
});
