/*
 * Paints a sticker picture of 128 by 128 pixels from formulas and returns it as a PNG. One test
 * decides whether a pixel belongs to the body, and for those that do a second one chooses between
 * the face colour and the sticker's own colour. Both tests share coordinates from -1 to 1 in which
 * y grows downwards, so a negative y is up.
 */
import type { PhotoVariant } from '../../files/media';
import { encodePng } from '../../files/png';
import { blob, type Point } from '../drawing/painting';
import { drawOnce } from '../drawOnce';

export type Mood = 'smile' | 'sad' | 'wink' | 'surprised' | 'heart' | 'star' | 'sun' | 'drop' | 'flame' | 'hand';
/** Shares of red, green and blue, from 0 to 1. */
export type Colour = [red: number, green: number, blue: number];

const SIDE = 128;
const INK: Colour = [0.2, 0.15, 0.15];
const GLOW: Colour = [1, 0.85, 0.35];

/** Points of a flame's outline. The picture reaches from -1 to 1 in both directions. */
export const FLAME: Point[] = [
  [0.05, -0.85],
  [0.34, -0.36],
  [0.42, -0.2],
  [0.47, -0.34],
  [0.6, 0.2],
  [0.4, 0.62],
  [0, 0.78],
  [-0.4, 0.62],
  [-0.58, 0.2],
  [-0.36, -0.22],
  [-0.1, -0.48],
];
/** The bright middle of the flame. */
export const GLOWING: Point[] = FLAME.map(([x, y]) => [x / 2, y / 2 + 0.34]);
const [flame, glowing] = [blob(FLAME), blob(GLOWING)];

/** The still picture of a sticker, which is shown until its animation has loaded. Many stickers share one. */
export function drawSign(mood: Mood, colour: Colour): PhotoVariant {
  // The key has to name everything that draw depends on, or two different pictures would share one
  // key.
  return drawOnce(`sign-${mood}-${colour}`, () => draw(mood, colour));
}

function draw(mood: Mood, colour: Colour): PhotoVariant {
  const pixels = new Uint8Array(SIDE * SIDE * 4);
  for (let py = 0; py < SIDE; py++) {
    for (let px = 0; px < SIDE; px++) {
      // Takes the middle of the pixel, so px 0 gives about -0.996 and px 127 about 0.996, evenly
      // around zero.
      const x = ((px + 0.5) / SIDE) * 2 - 1;
      const y = ((py + 0.5) / SIDE) * 2 - 1;
      // Skipped pixels keep their four zeros and so stay fully transparent.
      if (!isInBody(mood, x, y)) continue;
      const [red, green, blue] = isInFace(mood, x, y) ? getFaceColour(mood) : colour;
      pixels.set([red * 255, green * 255, blue * 255, 255], (py * SIDE + px) * 4);
    }
  }
  return { type: 'm', width: SIDE, height: SIDE, bytes: encodePng(SIDE, SIDE, pixels) };
}

export function getFaceColour(mood: Mood): Colour {
  return mood === 'flame' ? GLOW : INK;
}

function isInBody(mood: Mood, x: number, y: number): boolean {
  const distance = Math.hypot(x, y);
  // Zero points straight up, so one tip of the star does too: its edge swings between 0.26 and
  // 0.78 from the centre.
  const angle = Math.atan2(x, -y);
  if (mood === 'heart') {
    const [u, v] = [x * 1.6, 0.15 - y * 1.6];
    return (u * u + v * v - 1) ** 3 - u * u * v ** 3 <= 0;
  }
  if (mood === 'star') return distance < 0.52 + 0.26 * Math.cos(angle * 5);
  if (mood === 'sun') return distance < 0.65 + 0.1 * Math.cos(angle * 12);
  // Above y = 0.15 the half-width shrinks evenly from 0.52 to nothing at y = -0.75, where the tip
  // is.
  if (mood === 'drop') return y > 0.15 ? Math.hypot(x, y - 0.15) < 0.52 : Math.abs(x) < (0.52 * (y + 0.75)) / 0.9;
  if (mood === 'flame') return flame.distance(x, y) < 0;
  if (mood === 'hand') {
    const isInFinger = [-0.35, -0.12, 0.12, 0.35].some(
      (centre) => Math.hypot((x - centre) / 0.11, (y + 0.36) / 0.43) < 1,
    );
    return (
      isInFinger || Math.hypot(x / 0.47, (y - 0.27) / 0.43) < 1 || Math.hypot((x - 0.5) / 0.25, (y - 0.16) / 0.12) < 1
    );
  }
  return distance < 0.7;
}

function isInFace(mood: Mood, x: number, y: number): boolean {
  if (mood === 'flame') return glowing.distance(x, y) < 0;
  if (['heart', 'star', 'sun', 'drop', 'hand'].includes(mood)) return false;
  const isInEye = (centre: number, height: number) => Math.hypot((x - centre) / 0.08, (y + 0.18) / height) < 1;
  if (isInEye(-0.25, 0.11) || isInEye(0.25, mood === 'wink' ? 0.035 : 0.11)) return true;
  if (mood === 'surprised') return Math.hypot(x / 0.12, (y - 0.27) / 0.16) < 1;
  // With y growing downwards, a negative bend lifts the corners: a smile ends at 0.32 - 0.17 =
  // 0.15, a sad mouth at 0.47.
  const bend = mood === 'sad' ? 0.15 : -0.17;
  return Math.abs(x) < 0.3 && Math.abs(y - 0.32 - bend * (x / 0.3) ** 2) < 0.035;
}
