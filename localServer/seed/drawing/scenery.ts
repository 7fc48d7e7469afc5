/*
 * Holds the painters for water sparkles, gulls, boats, a lighthouse and a seal, which are laid
 * over a picture that already has its background. Each one changes the given picture directly, so
 * callers choose what covers what by the order of their calls. Figures are described in small
 * local coordinates, which a helper inside the painter moves and scales to the picture. Movement
 * comes from the time or angle passed in and nothing is remembered between calls, so a still
 * picture just passes a fixed value.
 */
import type { Picture } from '../../files/jpeg';
import { blend, blob, type Colour, ellipse, fill, type Point, polygon, stroke } from './painting';

const WHITE: Colour = [255, 255, 255];
const LAMP: Colour = [255, 226, 150];

/** Sparkles on the water, which drift slowly and are smaller near the horizon. */
export function glitter(picture: Picture, horizon: number, time: number, colour: Colour, count = 40): void {
  const width = picture.width / picture.height;
  for (let i = 0; i < count; i++) {
    // Steps of 0.618 scatter the sparkles without a visible pattern, and the power crowds them
    // towards the horizon: 0.618 becomes about 0.49 and 0.236 about 0.11.
    const depth = ((i * 0.618) % 1) ** 1.5;
    // The path begins 0.1 left of the picture and ends beyond its right edge, so a sparkle starts
    // over mostly out of sight. Near ones drift faster than far ones.
    const x = ((i * 0.37 + time * (0.008 + depth * 0.02)) % 1.1) * (width + 0.2) - 0.1;
    const y = horizon + 0.012 + depth * (0.97 - horizon);
    const length = 0.02 + depth * 0.09;
    const opacity = 0.35 * (0.5 + 0.5 * Math.sin(time * 1.3 + i * 2.1));
    fill(picture, ellipse(x, y, length, 0.002 + depth * 0.004), colour, opacity);
  }
}

/**
 * Draws two mirrored wings of two strokes each, where `size` is the reach of one wing. The tip
 * swings further than the elbow: with the wings fully raised they are 0.27 and 0.445 sizes above
 * the body, and fully lowered the tip is 0.27 below it while the elbow is about level. One beat
 * takes about 1.26 units of time.
 */
export function gull(picture: Picture, x: number, y: number, size: number, time: number, colour = WHITE): void {
  const lift = Math.sin(time * 5) * 0.45;
  for (const to of [-1, 1]) {
    const elbow: Point = [x + to * size * 0.5, y - size * (0.22 + lift * 0.5)];
    fill(picture, stroke([x, y], elbow, size * 0.13), colour);
    fill(picture, stroke(elbow, [x + to * size, y - size * lift * 0.6], size * 0.09), colour);
  }
}

type BoatKind = {
  hull: Colour;
  /** The colour of the sail. Boats without one have a cabin. */
  sail?: Colour;
  /**
   * This wins over `sail`: an open boat gets benches, but no mast, cabin or lamp.
   */
  isOpen?: boolean;
  isLit?: boolean;
  /**
   * In radians. A positive tilt lowers the right side of the picture, whichever way the boat
   * points.
   */
  tilt?: number;
  /** The direction: 1 is right, -1 is left. */
  to?: 1 | -1;
};

/** Draws a boat with its keel at the given point. */
export function boat(
  picture: Picture,
  [x, y]: Point,
  size: number,
  { hull, sail, isOpen, isLit, tilt = 0, to = 1 }: BoatKind,
): void {
  // Local points have the keel at 0, 0 and y pointing down, so heights are negative. The mirroring
  // by `to` comes before the turn, which keeps the meaning of `tilt` the same for both directions.
  const place = ([dx, dy]: Point): Point => [
    x + size * (to * dx * Math.cos(tilt) - dy * Math.sin(tilt)),
    y + size * (dy * Math.cos(tilt) + to * dx * Math.sin(tilt)),
  ];
  const lay = (points: Point[], colour: Colour) => fill(picture, polygon(points.map(place)), colour);
  if (isOpen) {
    // The hull is painted later and covers the lower part of this, so only the far inside of the
    // boat stays visible.
    const inside: Point[] = [
      [-0.72, -0.2],
      [-0.3, -0.33],
      [0.35, -0.36],
      [0.78, -0.24],
      [0.35, -0.16],
      [-0.3, -0.14],
    ];
    fill(picture, blob(inside.map(place)), blend(hull, [40, 24, 30], 0.6));
    for (const dx of [-0.25, 0.25])
      fill(picture, stroke(place([dx, -0.3]), place([dx + 0.04, -0.2]), size * 0.1), [196, 150, 104]);
  } else if (sail) {
    fill(picture, stroke(place([0, -0.1]), place([0, -1.25]), size * 0.035), blend(hull, [0, 0, 0], 0.3));
    lay(
      [
        [0.04, -1.2],
        [0.62, -0.28],
        [0.04, -0.24],
      ],
      sail,
    );
    lay(
      [
        [-0.04, -1.05],
        [-0.42, -0.28],
        [-0.04, -0.24],
      ],
      blend(sail, [60, 60, 100], 0.16),
    );
  } else {
    fill(picture, stroke(place([-0.15, -0.2]), place([-0.15, -0.95]), size * 0.03), blend(hull, [0, 0, 0], 0.3));
    lay(
      [
        [-0.05, -0.18],
        [-0.05, -0.58],
        [0.36, -0.58],
        [0.4, -0.18],
      ],
      [238, 232, 220],
    );
    lay(
      [
        [-0.1, -0.56],
        [-0.1, -0.63],
        [0.44, -0.63],
        [0.44, -0.56],
      ],
      hull,
    );
    for (const left of [0.03, 0.2]) {
      lay(
        [
          [left, -0.5],
          [left + 0.12, -0.5],
          [left + 0.12, -0.34],
          [left, -0.34],
        ],
        isLit ? LAMP : [110, 150, 170],
      );
    }
  }
  // The hull comes after the mast, cabin and benches because it hides their lower ends.
  lay(
    [
      [-0.72, -0.22],
      [0.78, -0.26],
      [0.56, 0.06],
      [-0.54, 0.06],
    ],
    hull,
  );
  lay(
    [
      [-0.72, -0.22],
      [0.78, -0.26],
      [0.74, -0.19],
      [-0.69, -0.155],
    ],
    WHITE,
  );
  if (!isLit || isOpen) return;
  // These are the upper ends of the two masts above. If a mast changes, its lamp has to move with
  // it.
  const [lampX, lampY] = place(sail ? [0, -1.25] : [-0.15, -0.95]);
  fill(picture, ellipse(lampX, lampY, size * 0.35), LAMP, 0.35, size * 0.6);
  fill(picture, ellipse(lampX, lampY, size * 0.045), [255, 250, 226]);
}

/** Draws a lighthouse. `angle` is the direction of its light at night. Without an angle, it is day. */
export function lighthouse(picture: Picture, [x, y]: Point, height: number, angle?: number): void {
  // Here `dy` counts upwards from the foot, with the tip of the roof at 1.03, unlike in the boat
  // and the seal.
  const at = (dx: number, dy: number): Point => [x + dx * height, y - dy * height];
  // An angle of 0 is a valid direction at night, so the test must be for undefined and not for a
  // falsy value.
  const isNight = angle !== undefined;
  const shade = (colour: Colour) => (isNight ? blend(colour, [24, 30, 66], 0.45) : colour);
  const lampY = y - height * 0.895;
  if (isNight) {
    // Two opposite beams are painted before the tower, so that they seem to come from behind it.
    // The cosine shortens and dims them as they turn towards or away from the viewer: at angle 0
    // they reach 2.2 to each side, and at a quarter turn they vanish.
    for (const turn of [angle, angle + Math.PI]) {
      const [reach, open] = [Math.cos(turn) * 2.2, 0.05 + 0.16 * Math.abs(Math.cos(turn))];
      const beam = polygon([
        [x, lampY - 0.004],
        [x + reach, lampY - open],
        [x + reach, lampY + open * 0.7],
        [x, lampY + 0.004],
      ]);
      const light = 0.5 * Math.abs(Math.cos(turn)) ** 0.5;
      fill(
        picture,
        { ...beam, distance: (px, py) => beam.distance(px, py) + Math.abs(px - x) * 0.012 },
        LAMP,
        light,
        0.03,
      );
    }
  }
  const tower = (from: number, until: number, colour: Colour) => {
    const half = (part: number) => 0.105 - 0.045 * part;
    fill(
      picture,
      polygon([at(-half(from), from), at(-half(until), until), at(half(until), until), at(half(from), from)]),
      shade(colour),
    );
  };
  // Five bands of 0.16 end at 0.8, where the gallery starts. Each reaches 0.002 into the next, so
  // no gap shows between them.
  for (let i = 0; i < 5; i++) tower(i * 0.16, (i + 1) * 0.16 + 0.002, i % 2 ? [250, 246, 238] : [206, 66, 58]);
  fill(picture, polygon([at(-0.09, 0.8), at(-0.09, 0.83), at(0.09, 0.83), at(0.09, 0.8)]), shade([60, 64, 80]));
  fill(
    picture,
    polygon([at(-0.05, 0.83), at(-0.05, 0.94), at(0.05, 0.94), at(0.05, 0.83)]),
    isNight ? [255, 240, 190] : [190, 220, 230],
  );
  fill(picture, polygon([at(-0.07, 0.935), at(0, 1.03), at(0.07, 0.935)]), shade([206, 66, 58]));
  fill(picture, polygon([at(-0.018, 0), at(-0.018, 0.08), at(0.018, 0.08), at(0.018, 0)]), shade([90, 60, 50]));
  if (isNight) fill(picture, ellipse(x, lampY, 0.1), LAMP, 0.5, 0.16);
}

/** Draws a seal that sleeps on its belly, with its nose to the left. */
export function seal(picture: Picture, [x, y]: Point, size: number, time: number): void {
  // Only two points on the back and the spots use this, so the back rises and sinks while head and
  // belly lie still.
  const breath = 0.012 * Math.sin(time * 1.6);
  const at = (dx: number, dy: number): Point => [x + dx * size, y + dy * size];
  const lay = (points: Point[], colour: Colour) => fill(picture, blob(points.map(([dx, dy]) => at(dx, dy))), colour);
  const coat: Colour = [112, 122, 138];
  const dark = blend(coat, [30, 36, 56], 0.4);
  fill(picture, ellipse(...at(0.05, 0.02), size * 0.72, size * 0.045), [40, 40, 60], 0.28, 0.02);
  // The tail is laid before the body, which covers the place where they join.
  lay(
    [
      [0.6, -0.1],
      [0.78, -0.2],
      [0.86, -0.17],
      [0.76, -0.06],
      [0.84, 0],
      [0.7, 0.02],
    ],
    dark,
  );
  lay(
    [
      [-0.62, -0.13],
      [-0.56, -0.26],
      [-0.4, -0.31],
      [-0.24, -0.27],
      [-0.02, -0.33 - breath],
      [0.3, -0.27 - breath],
      [0.58, -0.14],
      [0.68, -0.05],
      [0.5, 0],
      [0, 0.015],
      [-0.42, 0.005],
      [-0.58, -0.05],
    ],
    coat,
  );
  lay(
    [
      [-0.5, -0.03],
      [-0.2, -0.08],
      [0.2, -0.06],
      [0.46, -0.02],
      [0, 0.012],
      [-0.4, 0.002],
    ],
    blend(coat, WHITE, 0.35),
  );
  for (const [dx, dy, radius] of [
    [0.06, -0.24, 0.03],
    [0.2, -0.2, 0.022],
    [-0.06, -0.18, 0.018],
    [0.34, -0.19, 0.026],
    [0.44, -0.12, 0.016],
  ]) {
    fill(picture, ellipse(...at(dx, dy - breath), radius * size, radius * size * 0.7), dark, 0.45);
  }
  lay(
    [
      [-0.16, -0.11],
      [-0.02, -0.06],
      [0.06, 0.03],
      [-0.08, 0.035],
      [-0.2, -0.02],
    ],
    dark,
  );
  // The face of the seal: closed eyes, nose and whiskers.
  lay(
    [
      [-0.66, -0.12],
      [-0.6, -0.17],
      [-0.52, -0.14],
      [-0.52, -0.07],
      [-0.6, -0.055],
    ],
    blend(coat, WHITE, 0.4),
  );
  fill(picture, ellipse(...at(-0.645, -0.135), size * 0.024, size * 0.018), [34, 34, 48]);
  fill(picture, stroke(at(-0.53, -0.205), at(-0.5, -0.192), size * 0.014), [34, 34, 48]);
  fill(picture, stroke(at(-0.5, -0.192), at(-0.465, -0.2), size * 0.014), [34, 34, 48]);
  for (const dy of [-0.12, -0.095, -0.07]) {
    fill(picture, stroke(at(-0.57, -0.1), at(-0.45, dy + 0.005), size * 0.005), WHITE, 0.8);
  }
  for (let i = 0; i < 3; i++) {
    // Three letters share a cycle of 4 units of time, each a third of it apart. The age runs from
    // 0 to 1 while a letter rises, drifts left and grows.
    const age = (time / 4 + i / 3) % 1;
    const [zx, zy] = at(-0.52 - age * 0.22 + 0.03 * Math.sin(age * 9), -0.36 - age * 0.5);
    const half = size * (0.018 + age * 0.028);
    const corners: Point[] = [
      [zx - half, zy - half],
      [zx + half, zy - half],
      [zx - half, zy + half],
      [zx + half, zy + half],
    ];
    // Joining the corners in their listed order, across, diagonally back and across again, draws a
    // Z. The opacity is 0 at both ends of the cycle, so the jump back to the start is not seen.
    for (const j of [0, 1, 2])
      fill(picture, stroke(corners[j], corners[j + 1], half * 0.42), WHITE, Math.sin(age * Math.PI) * 0.9);
  }
}
