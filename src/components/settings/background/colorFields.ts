/*
 * Converts colours between RGB and HSV, and turns what is typed into the hex and RGB fields into a
 * cleaned text plus a colour.
 */
import { hexToRgb, type RgbColor } from '../../../shared/colors';
import { clampValue } from '../../../shared/numbers';

/** All values are between 0 and 1. */
export type HsvColor = { hue: number; saturation: number; value: number };

const HEX_LENGTH = 6;
const MAX_RGB_LENGTH = 13;
const RGB_TEXT = /^\s*(\d{1,3}),\s?(\d{1,3}),\s?(\d{1,3})\s*$/;

export function rgbToHsv({ r, g, b }: RgbColor): HsvColor {
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  if (!range) return { hue: 0, saturation: 0, value: max / 255 };

  // The 6 added for red keeps the sector positive, and `% 6` below turns a full circle back into
  // 0. For #e6ebee, blue is highest: (230 - 235) / 8 + 4 = 3.375, so the hue is 0.5625.
  const sector = max === r ? (g - b) / range + 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return { hue: (sector % 6) / 6, saturation: range / max, value: max / 255 };
}

export function hsvToRgb({ hue, saturation, value }: HsvColor): RgbColor {
  // The offsets belong to red, green and blue. With a hue of 1/3, the places are 1, 5 and 3, which
  // clamp to 1, 0 and 1, so only green stays lit.
  const [r, g, b] = [5, 3, 1].map((offset) => {
    const place = (offset + hue * 6) % 6;
    return Math.round(255 * value * (1 - saturation * clampValue(Math.min(place, 4 - place), 0, 1)));
  });
  return { r, g, b };
}

/** Returns the valid part of the text, and the colour if the text is complete. */
export function readHexField(typed: string) {
  const text = typed.replace(/[^\da-f]/gi, '').slice(0, HEX_LENGTH);
  return { text, color: text.length === HEX_LENGTH ? hexToRgb(text) : undefined };
}

export function readRgbField(typed: string): { text: string; color?: RgbColor } {
  // The longest complete text, "255, 255, 255", has 13 characters.
  const text = typed.replace(/[^\d, ]/g, '').slice(0, MAX_RGB_LENGTH);
  const match = text.match(RGB_TEXT);
  if (!match) return { text };
  const [r, g, b] = match.slice(1).map((channel) => Math.min(Number(channel), 255));
  return { text, color: { r, g, b } };
}
