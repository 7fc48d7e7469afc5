import { encodeJpeg, encodeScan, type Picture } from '../files/jpeg';
import type { PhotoVariant } from '../files/media';
import { drawOnce } from './drawOnce';

type Colour = [red: number, green: number, blue: number];

const QUALITY = 82;
const STRIPPED_QUALITY = 20;
const STRIPPED_SIDE = 40;

/** Sky from top to horizon, then the hills from far to near. */
const PALETTES: Colour[][] = [
  [
    [74, 128, 196],
    [226, 236, 240],
    [136, 163, 178],
    [88, 128, 120],
    [44, 88, 70],
  ],
  [
    [52, 38, 92],
    [250, 150, 92],
    [148, 76, 110],
    [90, 44, 84],
    [40, 22, 52],
  ],
  [
    [14, 22, 54],
    [72, 92, 140],
    [40, 56, 98],
    [24, 34, 66],
    [10, 14, 32],
  ],
  [
    [250, 206, 150],
    [255, 238, 214],
    [222, 172, 122],
    [186, 128, 86],
    [126, 80, 54],
  ],
  [
    [120, 184, 190],
    [240, 248, 236],
    [150, 190, 150],
    [94, 150, 100],
    [52, 100, 62],
  ],
  [
    [196, 206, 222],
    [248, 248, 252],
    [206, 216, 230],
    [166, 184, 206],
    [116, 138, 166],
  ],
];

/** The same number always gives the same place at the same hour. */
export function drawLandscape(number: number, width: number, height: number): Picture {
  const [top, horizon, ...hills] = PALETTES[number % PALETTES.length];
  const pixels = new Uint8Array(width * height * 3);
  const phase = number * 1.7;
  const sun = {
    x: 0.2 + ((number * 0.37) % 0.6),
    y: 0.22 + ((number * 0.13) % 0.2),
    radius: 0.05 + (number % 3) * 0.015,
  };

  const sky = Array.from({ length: height }, (_, py) => blend(top, horizon, Math.min(1, py / height / 0.55)));

  for (let px = 0; px < width; px++) {
    const x = px / width;
    const ridges = hills.map((_, i) => {
      const wave = Math.sin(x * (5 + i * 3) + phase * (i + 1)) + 0.5 * Math.sin(x * (13 + i * 5) + phase);
      return 0.5 + i * 0.14 + wave * (0.055 - i * 0.008);
    });
    for (let py = 0; py < height; py++) {
      const y = py / height;
      const nearest = ridges.findLastIndex((ridge) => y > ridge);
      const colour =
        nearest < 0
          ? shine(sky[py], Math.hypot(x - sun.x, ((y - sun.y) * height) / width) / sun.radius)
          : blend(hills[nearest], horizon, Math.max(0, 0.25 - (y - ridges[nearest]) * 1.5));
      pixels.set(colour, (py * width + px) * 3);
    }
  }
  return { width, height, pixels };
}

/** Coloured shapes on a coloured ground, for people and groups. */
function drawEmblem(number: number, side: number): Picture {
  const pixels = new Uint8Array(side * side * 3);
  const ground = hue(number * 67);
  const shape = hue(number * 67 + 150 + (number % 4) * 20);
  for (let py = 0; py < side; py++) {
    for (let px = 0; px < side; px++) {
      const [x, y] = [(px / side) * 2 - 1, (py / side) * 2 - 1];
      const angle = Math.atan2(y, x);
      const petals = 3 + (number % 5);
      const edge = 0.5 + 0.16 * Math.cos(angle * petals + number);
      const distance = Math.hypot(x, y);
      const base = blend(ground, [255, 255, 255], 0.12 * (1 - y));
      pixels.set(
        distance < edge ? blend(shape, [255, 255, 255], distance < edge * 0.4 ? 0.6 : 0) : base,
        (py * side + px) * 3,
      );
    }
  }
  return { width: side, height: side, pixels };
}

export function landscape(number: number) {
  return drawOnce(`landscape-${number}`, () => ({
    variants: [variant('m', drawLandscape(number, 320, 240)), variant('x', drawLandscape(number, 640, 480))],
    stripped: strip(drawLandscape(number, STRIPPED_SIDE, (STRIPPED_SIDE * 3) / 4)),
  }));
}

/** The same places, seen through an upright window, as stories show them. */
export function upright(number: number) {
  return drawOnce(`upright-${number}`, () => ({
    variants: [variant('m', drawLandscape(number, 180, 320)), variant('x', drawLandscape(number, 405, 720))],
    stripped: strip(drawLandscape(number, Math.round((STRIPPED_SIDE * 9) / 16), STRIPPED_SIDE)),
  }));
}

export function emblem(number: number) {
  return drawOnce(`emblem-${number}`, () => ({
    variants: [variant('a', drawEmblem(number, 160)), variant('c', drawEmblem(number, 320))],
    stripped: strip(drawEmblem(number, STRIPPED_SIDE)),
  }));
}

function variant(type: string, picture: Picture): PhotoVariant {
  return { type, width: picture.width, height: picture.height, bytes: encodeJpeg(picture, QUALITY) };
}

/** A thumbnail small enough to travel inside its message, without the header that all of them share. */
export function strip(picture: Picture): Buffer {
  return Buffer.concat([Buffer.from([1, picture.height, picture.width]), encodeScan(picture, STRIPPED_QUALITY)]);
}

function blend(a: Colour, b: Colour, share: number): Colour {
  return [a[0] + (b[0] - a[0]) * share, a[1] + (b[1] - a[1]) * share, a[2] + (b[2] - a[2]) * share];
}

/** The disc of the sun and the light around it, by distance in its own radius. */
function shine(sky: Colour, distance: number): Colour {
  if (distance > 5) return sky;
  return distance < 1 ? [255, 246, 220] : blend(sky, [255, 240, 205], (0.35 * (5 - distance)) / 4);
}

function hue(degrees: number): Colour {
  const part = (shift: number) => 130 + 90 * Math.cos(((degrees + shift) * Math.PI) / 180);
  return [part(0), part(-120), part(120)];
}
