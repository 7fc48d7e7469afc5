/*
 * Checks the calculated box sizes with plain numbers, without rendering anything. The expected
 * values rest on a minimum of 192 by 80 px, or a width of 320 with a long text.
 */
import { expect, test } from 'vitest';
import { makeMessage } from '../../../../test/makers';
import type { AppMessage } from '../../../shared/types';
import { getMediaBoxSize, getMinMediaWidth } from './mediaBoxSize';

const showPhoto = (width: number, height: number, fields: Partial<AppMessage> = {}) =>
  makeMessage({ content: { photo: { id: '1', sizes: [{ type: 'x', width, height }] } }, ...fields });

// Lengths less than 12 px short are enlarged: 185 becomes 192, and 140 * 192 / 185 gives 145. A
// width of 180 is exactly 12 short, so it stays.
test.each([
  ['a large one is as wide as the bubble', 1600, 800, 464, 232, false],
  ['a tall one is as high as the window allows', 1000, 4000, 108, 432, true],
  ['a little too narrow: as wide as the bubble', 185, 140, 192, 145, false],
  ['a little too narrow and too flat: as high as the bubble', 181, 70, 207, 80, false],
  ['much too narrow: with its own size', 180, 100, 180, 100, true],
])('photos: %s', (_what, width, height, boxWidth, boxHeight, isSmall) => {
  expect(getMediaBoxSize(showPhoto(width, height))).toEqual({ width: boxWidth, height: boxHeight, isSmall });
});

test('with a long text below, more pictures count as small', () => {
  // One character above the limit of 40. The width of 250 lies between both minimums.
  const text = 'x'.repeat(41);
  const { photo } = showPhoto(250, 250).content;
  expect(getMediaBoxSize(makeMessage({ content: { photo, text: { text } } })).isSmall).toBe(true);
  expect([getMinMediaWidth(text), getMinMediaWidth('x'.repeat(40)), getMinMediaWidth('', true)]).toEqual([
    320, 192, 320,
  ]);
});
