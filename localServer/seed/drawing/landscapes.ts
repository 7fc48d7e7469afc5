/*
 * Builds a landscape from a single number, which picks the palette and sets the place and size of
 * the sun and the waves of the hills. The sky with its halo is painted first, then the sun, then
 * the hills from far to near, so a hill can hide the sun.
 */
import type { Picture } from '../../files/jpeg';
import { below, blend, type Colour, ellipse, fill, paper } from './painting';

/** The colours of a landscape: the sky from top to horizon, then the hills from far to near. */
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

/** Draws a landscape. The same number always gives the same one. */
export function drawLandscape(number: number, width: number, height: number): Picture {
  // Numbers past the last palette start again from the first. The number must be a whole number
  // from 0 up, as a negative one can find no palette and fail here.
  const [top, horizon, ...hills] = PALETTES[number % PALETTES.length];
  const ratio = width / height;
  const phase = number * 1.7;
  const [sunX, sunY] = [(0.2 + ((number * 0.37) % 0.6)) * ratio, 0.22 + ((number * 0.13) % 0.2)];
  const radius = (0.05 + (number % 3) * 0.015) * ratio;

  const picture = paper(width, height, (x, y) => {
    const sky = blend(top, horizon, Math.min(1, y / 0.55));
    const distance = Math.hypot(x - sunX, y - sunY) / radius;
    // The halo has a strength of 0.35 at the rim of the sun and fades to nothing at five radii.
    return distance > 5 ? sky : blend(sky, [255, 240, 205], Math.min(0.35, (0.35 * (5 - distance)) / 4));
  });
  fill(picture, ellipse(sunX, sunY, radius), [255, 246, 220]);
  for (const [i, hill] of hills.entries()) {
    const ridge = Float64Array.from({ length: width }, (_, px) => {
      const x = px / width;
      const wave = Math.sin(x * (5 + i * 3) + phase * (i + 1)) + 0.5 * Math.sin(x * (13 + i * 5) + phase);
      // The wave stays within 1.5 either way, so the highest possible ridge is 0.5 - 1.5 * 0.055 =
      // 0.4175. This must stay below the box top of 0.4 used further down, or peaks would be cut
      // off.
      return 0.5 + i * 0.14 + wave * (0.055 - i * 0.008);
    });
    const line = (x: number) => ridge[Math.floor(x * height)];
    fill(picture, below(line, 0.4), (x, y) => blend(hill, horizon, Math.max(0, 0.25 - (y - line(x)) * 1.5)));
  }
  return picture;
}
