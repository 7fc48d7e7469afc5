/*
 * Checks that the two text fields keep only usable characters and yield a colour once the input is
 * complete, and that HSV conversion survives a round trip. Colours are compared as hex codes, so
 * each expectation also passes through `rgbToHex`.
 */
import { expect, test } from 'vitest';
import { getPatternColor, hexToRgb, rgbToHex } from '../../../shared/colors';
import { hsvToRgb, readHexField, readRgbField, rgbToHsv } from './colorFields';

test.each([
  ['#fdb76e', 'fdb76e', '#fdb76e'],
  ['FDB7', 'FDB7', undefined],
  ['0g1h2i3456789', '012345', '#012345'],
])('the field for hex codes turns "%s" into "%s"', (typed, text, hex) => {
  const field = readHexField(typed);
  expect([field.text, field.color && rgbToHex(field.color)]).toEqual([text, hex]);
});

// A channel above 255 is lowered in the colour but stays as typed in the text, so "999, 0, 0"
// gives #ff0000.
test.each([
  ['255, 0, 0', '255, 0, 0', '#ff0000'],
  ['1,2,3', '1,2,3', '#010203'],
  ['999, 0, 0', '999, 0, 0', '#ff0000'],
  ['255, 0', '255, 0', undefined],
  ['rgb(12, 34, 56)', '12, 34, 56', '#0c2238'],
  ['255, 255, 2555', '255, 255, 255', '#ffffff'],
])('the field for RGB values reads "%s"', (typed, text, hex) => {
  const field = readRgbField(typed);
  expect([field.text, field.color && rgbToHex(field.color)]).toEqual([text, hex]);
});

// #800080 covers a negative hue offset: (0 - 128) / 128 + 6 = 5 sectors, or 5/6. Black covers the
// division by zero that grey tones would cause.
test.each([
  ['#ff0000', 0, 1, 1],
  ['#00ff00', 1 / 3, 1, 1],
  ['#800080', 5 / 6, 1, 128 / 255],
  ['#000000', 0, 0, 0],
  ['#e6ebee', 0.5625, 8 / 238, 238 / 255],
])('%s is converted to HSV and back', (hex, hue, saturation, value) => {
  const color = rgbToHsv(hexToRgb(hex));
  expect(color.hue).toBeCloseTo(hue);
  expect(color.saturation).toBeCloseTo(saturation);
  expect(color.value).toBeCloseTo(value);
  expect(rgbToHex(hsvToRgb(color))).toBe(hex);
});

// The alpha is compared exactly, while the other channels may each be off by less than 4.
test('a pattern is darker than its background', () => {
  const { a, ...color } = hexToRgb(getPatternColor(hexToRgb('#99ba92')));
  expect(a).toBe(0x8c);
  for (const [channel, expected] of Object.entries({ r: 0x4a, g: 0x8e, b: 0x3a })) {
    expect(Math.abs(color[channel as keyof typeof color] - expected)).toBeLessThan(4);
  }
});
