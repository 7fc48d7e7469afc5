/*
 * Checks reading a colour from a style property, blending two colours and adjusting a text colour
 * to its background.
 */
import { expect, test } from 'vitest';
import { getPropertyHexColor, lerpRgb, makeReadableColor } from './colors';

test.each([
  ['#3390EC', '#3390EC'],
  ['#fff', '#ffffff'],
  [' rgb(51,144,236)', '#3390ec'],
  ['rgba(0, 0, 0, 0.251)', '#00000040'],
  ['', undefined],
])('the colour property "%s" is %s', (value, color) => {
  expect(getPropertyHexColor({ getPropertyValue: () => value }, '--color')).toBe(color);
});

test('half way between two colours, each channel is half way', () => {
  // Blue lies at 127.5 and is rounded up to 128.
  expect(lerpRgb({ r: 0, g: 10, b: 255, a: 0 }, { r: 100, g: 10, b: 0, a: 128 }, 0.5)).toEqual({
    r: 50,
    g: 10,
    b: 128,
    a: 64,
  });
});

test.each([
  ['#faa774', '#ffffff', '#c95107'],
  ['#8774e1', '#212121', '#8b78e2'],
  ['#123456', '#ffffff', '#123456'],
  ['#000000', '#212121', '#8a8a8a'],
])('readable text in the colour %s on %s is %s', (color, background, letters) => {
  // Black on the dark background gets lighter in steps of 0.01 up to lightness 0.54, which gives
  // 138, or 8a, per channel.
  expect(makeReadableColor(color, background)).toBe(letters);
});
