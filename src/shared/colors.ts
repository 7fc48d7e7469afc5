import { interpolate } from './numbers';

export type RgbColor = { r: number; g: number; b: number; a?: number };

const SHORT_HEX = /^#([\da-f])([\da-f])([\da-f])$/i;
const RGB_VALUE = /^rgba?\((\d+),\s*(\d+),\s*(\d+)(?:,\s*(\d*\.?\d+))?\)$/;

/** Takes six or eight hexadecimal digits, with or without "#". */
export function hexToRgb(hex: string): RgbColor {
  const [r, g, b, a] = hex
    .replace('#', '')
    .match(/../g)!
    .map((digits) => Number.parseInt(digits, 16));
  return a === undefined ? { r, g, b } : { r, g, b, a };
}

export function lerpRgb(from: RgbColor, to: RgbColor, ratio: number): RgbColor {
  const mix = (start: number, end: number) => Math.round(interpolate(start, end, ratio));
  const color: RgbColor = { r: mix(from.r, to.r), g: mix(from.g, to.g), b: mix(from.b, to.b) };
  if (from.a !== undefined) color.a = mix(from.a, to.a ?? 255);
  return color;
}

/** How light people see the colour, from 0 to 255. */
export function getColorBrightness({ r, g, b }: RgbColor) {
  return Math.round(0.299 * r + 0.587 * g + 0.114 * b);
}

export function validateHexColor(text: string) {
  return /^#[\da-f]{6}$/i.test(text);
}

/** A colour property as #rrggbb, or #rrggbbaa when it is translucent. */
export function getPropertyHexColor(style: { getPropertyValue: (name: string) => string }, name: string) {
  // Release builds shorten what style sheets say.
  const value = style.getPropertyValue(name).trim().replace(SHORT_HEX, '#$1$1$2$2$3$3');
  if (!value || validateHexColor(value)) return value || undefined;

  const match = value.match(RGB_VALUE);
  if (!match) return undefined;

  const [, r, g, b, alpha] = match;
  const channels = [r, g, b].map(Number);
  if (alpha !== undefined) channels.push(Math.round(255 * Number(alpha)));
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
