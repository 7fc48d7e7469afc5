import { interpolate } from './numbers';

export type RgbColor = { r: number; g: number; b: number; a?: number };

/** The contrast that accessibility guidelines require for text of normal size. */
const READABLE_CONTRAST = 4.5;
const LIGHTNESS_STEP = 0.01;
const SHORT_HEX = /^#([\da-f])([\da-f])([\da-f])$/i;
const RGB_VALUE = /^rgba?\((\d+),\s*(\d+),\s*(\d+)(?:,\s*(\d*\.?\d+))?\)$/;

/** Accepts six or eight hexadecimal digits, with or without "#". */
export function hexToRgb(hex: string): RgbColor {
  const [r, g, b, a] = hex
    .replace('#', '')
    .match(/../g)!
    .map((digits) => Number.parseInt(digits, 16));
  return a === undefined ? { r, g, b } : { r, g, b, a };
}

export function rgbToHex({ r, g, b }: RgbColor) {
  return joinHex([r, g, b]);
}

/** Returns the colour for a pattern on a plain background: the same hue, darker and translucent. */
export function getPatternColor(background: RgbColor) {
  const { hue, saturation, lightness } = toHsl(background);
  return `${rgbToHex(hslToRgb(hue, Math.min(saturation * 1.85, 1), lightness * 0.6))}8c`;
}

export function lerpRgb(from: RgbColor, to: RgbColor, ratio: number): RgbColor {
  const mix = (start: number, end: number) => Math.round(interpolate(start, end, ratio));
  const color: RgbColor = { r: mix(from.r, to.r), g: mix(from.g, to.g), b: mix(from.b, to.b) };
  if (from.a !== undefined) color.a = mix(from.a, to.a ?? 255);
  return color;
}

/** Returns the brightness that people see, from 0 to 255. */
export function getColorBrightness({ r, g, b }: RgbColor) {
  return Math.round(0.299 * r + 0.587 * g + 0.114 * b);
}

export function validateHexColor(text: string): text is `#${string}` {
  return /^#[\da-f]{6}$/i.test(text);
}

/** Returns a CSS colour property as #rrggbb, or as #rrggbbaa if it is translucent. */
export function getPropertyHexColor(style: { getPropertyValue: (name: string) => string }, name: string) {
  // In release builds, colours in style sheets are shortened, as in #fff.
  const value = style.getPropertyValue(name).trim().replace(SHORT_HEX, '#$1$1$2$2$3$3');
  if (!value || validateHexColor(value)) return value || undefined;

  const match = value.match(RGB_VALUE);
  if (!match) return undefined;

  const [, r, g, b, alpha] = match;
  const channels = [r, g, b].map(Number);
  if (alpha !== undefined) channels.push(Math.round(255 * Number(alpha)));
  return joinHex(channels);
}

/**
 * Makes the colour darker or lighter until a text in it is readable on the background. Both colours need six digits.
 */
export function makeReadableColor(hex: string, backgroundHex: string) {
  const background = getLuminance(hexToRgb(backgroundHex));
  const step = background > 0.5 ? -LIGHTNESS_STEP : LIGHTNESS_STEP;

  let color = hexToRgb(hex);
  const { hue, saturation, lightness } = toHsl(color);
  for (let light = lightness; light >= 0 && light <= 1; light += step) {
    color = hslToRgb(hue, saturation, light);
    if (getContrast(getLuminance(color), background) >= READABLE_CONTRAST) break;
  }
  return joinHex([color.r, color.g, color.b]);
}

function getContrast(luminance: number, other: number) {
  return (Math.max(luminance, other) + 0.05) / (Math.min(luminance, other) + 0.05);
}

/** Returns the luminance of the colour, as the accessibility guidelines define it, from 0 to 1. */
function getLuminance({ r, g, b }: RgbColor) {
  const [red, green, blue] = [r, g, b].map((channel) => {
    const share = channel / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function toHsl({ r, g, b }: RgbColor) {
  const max = Math.max(r, g, b);
  const range = max - Math.min(r, g, b);
  const lightness = (2 * max - range) / 510;
  if (!range) return { hue: 0, saturation: 0, lightness };

  const sector = max === r ? (g - b) / range + 6 : max === g ? (b - r) / range + 2 : (r - g) / range + 4;
  return { hue: (sector % 6) * 60, saturation: range / 255 / (1 - Math.abs(2 * lightness - 1)), lightness };
}

function hslToRgb(hue: number, saturation: number, lightness: number): RgbColor {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  const [r, g, b] = [0, 8, 4].map((offset) => {
    const place = (offset + hue / 30) % 12;
    return Math.round(255 * (lightness - reach * Math.max(-1, Math.min(place - 3, 9 - place, 1))));
  });
  return { r, g, b };
}

function joinHex(channels: number[]) {
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`;
}
