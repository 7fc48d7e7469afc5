/*
 * Defines short films as functions from a time in seconds to a picture. A film is opened once for
 * a size and then asked for frames, each computed from its time alone, so frames can be drawn in
 * any order. Films with a fixed backdrop go through `onto`, which paints it once and copies it per
 * frame; the passing coast, the talking portrait and the night scene are painted anew each time.
 * Lengths are measured in picture heights, so y runs from 0 to 1 and x from 0 to width / height.
 * Within a frame, things are painted from back to front.
 */
import type { Picture } from '../../files/jpeg';
import { below, blend, type Colour, ellipse, fill, type Point, paper, polygon, stroke } from './painting';
import { drawPortrait, LOOKS } from './portraits';
import { boat, glitter, gull, lighthouse, seal } from './scenery';
import { drawBay } from './views';

/**
 * Splits the work in two: `open` may do what is needed once per size, and the function it returns
 * is called for each frame.
 */
export type Film = {
  size: [width: number, height: number];
  /** Frames per second. */
  rate: number;
  /**
   * Several films repeat this number inside `open`, as in `time / 7` or `coast(width, height, 90,
   * false)`. Change both together, or the movement no longer fits the length.
   */
  seconds: number;
  /** Prepares the film in a size with the same proportions. The result draws the frame of a given time. */
  open(width: number, height: number): (time: number) => Picture;
};

/**
 * The key in `LOOKS` of the face in the film `round`, the same number that `drawEmblem` would take
 * for it.
 */
const JUNE = 9;
const TURN = 2 * Math.PI;
const WHITE: Colour = [255, 255, 255];

/** Draws moving things over a still picture, which is painted only once. */
export function onto(still: Picture, move: (picture: Picture, time: number) => void) {
  return (time: number): Picture => {
    // The copy of the pixels is essential: `fill` paints into the picture it gets, so without
    // `slice` the things from earlier frames would stay behind as trails.
    const picture = { ...still, pixels: still.pixels.slice() };
    move(picture, time);
    return picture;
  };
}

/**
 * Paints the posts first, so that the deck hides their tops. The fixed counts suit a ratio of
 * 16:9: the last plank joint lies at about 1.81 and the right edge at 1.78. A wider picture would
 * need more of them.
 */
function pier(picture: Picture): void {
  const width = picture.width / picture.height;
  for (let i = 0; i < 6; i++)
    fill(picture, stroke([0.12 + i * 0.34, 0.86], [0.12 + i * 0.34, 1.1], 0.05), [92, 66, 54]);
  fill(
    picture,
    polygon([
      [0, 0.74],
      [width, 0.74],
      [width, 0.9],
      [0, 0.9],
    ]),
    [186, 146, 108],
  );
  for (let i = 0; i < 12; i++) {
    const x = i * 0.16 + 0.05;
    fill(picture, stroke([x + 0.02, 0.74], [x - 0.02, 0.9], 0.005), [128, 94, 70]);
  }
  fill(
    picture,
    polygon([
      [0, 0.9],
      [width, 0.9],
      [width, 0.93],
      [0, 0.93],
    ]),
    [128, 94, 70],
  );
}

/**
 * Sorted from far to near, as the boats are painted in this order. `start` is x at time 0, and
 * `speed` is in picture heights per second to the left: the nearest goes from 1.35 to 0.95 in 8
 * seconds.
 */
const FISHERS: { hull: Colour; size: number; y: number; start: number; speed: number }[] = [
  { hull: [150, 70, 80], size: 0.12, y: 0.62, start: 1.25, speed: 0.02 },
  { hull: [60, 80, 130], size: 0.17, y: 0.71, start: 0.72, speed: 0.03 },
  { hull: [196, 84, 62], size: 0.27, y: 0.87, start: 1.35, speed: 0.05 },
];

/** Changes all colours from day to evening. `dusk` rises from 0 to 1. */
type Daylight = { shade(colour: Colour, mist?: number): Colour; dusk: number };

/**
 * Three stages of the evening. `coast` blends from the first to the second in one half of the film
 * and on to the third in the other.
 */
const SKIES: [top: Colour, low: Colour][] = [
  [
    [92, 156, 214],
    [226, 240, 242],
  ],
  [
    [104, 136, 204],
    [255, 208, 140],
  ],
  [
    [52, 46, 112],
    [250, 130, 104],
  ],
];
const LAMP: Colour = [255, 226, 150];

/** A view of the coast, as somebody sees it who passes by while it gets dark. Near things pass faster than far ones. */
function coast(width: number, height: number, seconds: number, hasQuay: boolean) {
  return (time: number): Picture => {
    // Runs from 0 to 1.998. The whole part picks the pair of skies and the rest is the blend
    // between them. The cap matters at the end: a share of 2 would ask for a fourth sky. At 60 of
    // 90 seconds it is 1.33, a third of the way from the second sky to the last.
    const share = Math.min(0.999, time / seconds) * 2;
    const [from, to] = [SKIES[Math.floor(share)], SKIES[Math.floor(share) + 1]];
    const [top, low] = [0, 1].map((i) => blend(from[i], to[i], share % 1));
    const dusk = share / 2;
    // Darkens towards violet first and then fades into the colour of the horizon, so that distant
    // things take on the sky of the moment.
    const shade = (colour: Colour, mist = 0) => blend(blend(colour, [44, 36, 84], dusk * 0.55), low, mist);
    const light = { shade, dusk };
    const ratio = width / height;
    // The distance that all layers share. Each multiplies it by its own factor, from 0.48 for the
    // farthest hills over 2.4 for the village and 3.6 for the boats to 7 for the quay.
    const passed = time * 0.055;

    const picture = paper(width, height, (_x, y) => blend(top, low, Math.min(1, y / 0.55)));
    // Sinks from 0.16 to about 0.5. The hills are painted after the sun, so it sets behind them.
    const sun: Point = [ratio * 0.7 - passed * 0.05, 0.16 + dusk * 0.34];
    fill(picture, ellipse(...sun, 0.2), [255, 240, 205], 0.5, 0.3);
    fill(picture, ellipse(...sun, 0.06), [255, 246, 222]);
    hills(picture, passed, light);
    village(picture, passed, light, time);
    const sea = shade([64, 128, 160]);
    const shore = below(() => 0.6, 0.6);
    // The sea starts at 0.6 and covers the feet of the houses, which reach down to 0.605.
    fill(picture, shore, (_x, y) => blend(blend(sea, low, 0.45), sea, (y - 0.6) / 0.3));
    glitter(picture, 0.6, time, blend(low, WHITE, 0.4), 46);
    fleet(picture, passed, light, time);
    for (const i of [0, 1, 2]) {
      // The remainder brings a gull back to the left. It leaves the picture at 1 and turns up
      // again after 1.2, so there is a pause in between.
      const x = ((i * 0.7 + time * 0.03) % 1.2) * ratio;
      gull(picture, x, 0.16 + i * 0.05, 0.022 + i * 0.006, time + i, shade(WHITE));
    }
    if (hasQuay) quay(picture, passed * 7, light);
    return picture;
  };
}

function hills(picture: Picture, passed: number, { shade }: Daylight): void {
  // From far to near: speed grows and mist shrinks. The nearest ridge moves at 0.6 * 4 = 2.4 times
  // `passed`, exactly as fast as the village, so the houses don't slide over their hill.
  const ridges: [speed: number, height: number, colour: Colour, mist: number][] = [
    [0.12, 0.4, [120, 150, 176], 0.45],
    [0.3, 0.47, [92, 136, 134], 0.25],
    [0.6, 0.53, [70, 122, 92], 0.08],
  ];
  for (const [i, [speed, level, colour, mist]] of ridges.entries()) {
    const line = (x: number) => {
      const at = x + passed * speed * 4;
      return level + 0.05 * Math.sin(at * (2.1 + i) + i * 2) + 0.025 * Math.sin(at * (5.3 + i * 2));
    };
    // The two waves lift a ridge by at most 0.05 + 0.025, which the margin of 0.08 covers.
    fill(picture, below(line, level - 0.08), shade(colour, mist));
  }
}

const WALLS: Colour[] = [
  [244, 236, 220],
  [232, 120, 96],
  [250, 206, 120],
  [150, 190, 204],
];

/** Houses and trees, and a lighthouse now and then. */
function village(picture: Picture, passed: number, { shade, dusk }: Daylight, time: number): void {
  const ratio = picture.width / picture.height;
  for (let i = 0; i < 60; i++) {
    // The fractional part of i * 0.618 spaces the places unevenly but equally in each frame; real
    // randomness would make the houses jump. Sixty places reach to about 18. The 90 seconds of
    // `tour` need about 13.7, so a much longer film needs more places.
    const x = i * 0.31 + ((i * 0.618) % 1) * 0.2 - passed * 2.4;
    if (x < -0.2 || x > ratio + 0.2) continue;
    // Has to come before the test for trees, because places such as 7 and 40 satisfy both. The
    // beam gets an angle only after dusk.
    if (i % 11 === 7) {
      lighthouse(picture, [x, 0.6], 0.3, dusk > 0.6 ? time * 0.9 : undefined);
    } else if (i % 3 === 1) {
      fill(picture, stroke([x, 0.6], [x, 0.545], 0.008), shade([100, 74, 60]));
      fill(picture, ellipse(x, 0.525, 0.026, 0.036), shade([52, 104, 76]));
    } else {
      // Varies size by remainders. House 5, for example, has a half width of 0.047, its top at
      // 0.522 and the second wall colour.
      const [half, top] = [0.035 + (i % 3) * 0.006, 0.53 - (i % 4) * 0.008];
      const walls = polygon([
        [x - half, 0.605],
        [x - half, top],
        [x + half, top],
        [x + half, 0.605],
      ]);
      const roof = polygon([
        [x - half * 1.2, top],
        [x, top - 0.035],
        [x + half * 1.2, top],
      ]);
      fill(picture, walls, shade(WALLS[i % 4]));
      fill(picture, roof, shade([120, 70, 66]));
      // `LAMP` is not passed through `shade`, so lit windows stay bright while the walls darken.
      const pane = dusk > 0.55 ? LAMP : shade([100, 130, 150]);
      for (const side of [-0.5, 0.5]) fill(picture, ellipse(x + side * half, top + 0.028, 0.007, 0.01), pane);
    }
  }
}

const HULLS: Colour[] = [
  [206, 74, 62],
  [60, 92, 146],
  [70, 130, 120],
];

function fleet(picture: Picture, passed: number, { shade, dusk }: Daylight, time: number): void {
  const ratio = picture.width / picture.height;
  for (let i = 0; i < 14; i++) {
    // Works like the places in `village`, but with even spacing. The wider margin of 0.4 lets
    // whole boats leave the picture before they are skipped.
    const x = i * 1.15 + 0.8 - passed * 3.6;
    if (x < -0.4 || x > ratio + 0.4) continue;
    const sail = i % 2 ? undefined : shade([252, 246, 236]);
    const tilt = 0.05 * Math.sin(time * 1.4 + i);
    // Alternate boats carry no sail, and the lights go on at the same dusk as the lighthouse.
    const kind = { hull: shade(HULLS[i % 3]), sail, tilt, isLit: dusk > 0.6 };
    boat(picture, [x, 0.7 + (i % 3) * 0.035], 0.13 + (i % 3) * 0.02, kind);
  }
}

/** A quay with lamps, and with knitted sweaters on its bollards. */
function quay(picture: Picture, passed: number, { shade, dusk }: Daylight): void {
  const ratio = picture.width / picture.height;
  const stones = below(() => 0.86, 0.86);
  // One shape in two tones: the lighter top of the quay down to 0.885 and its darker front below.
  fill(picture, stones, (_x, y) => shade(y < 0.885 ? [214, 204, 190] : [176, 164, 152]));
  const sweaters: Colour[] = [
    [220, 80, 90],
    [250, 190, 80],
    [80, 150, 170],
    [150, 110, 180],
  ];
  for (let i = 0; i < 40; i++) {
    const x = i * 0.62 + 0.2 - passed;
    if (x < -0.3 || x > ratio + 0.3) continue;
    // Each third place is a lamp, the others are bollards. The glow is laid over the globe, so it
    // also tints the post.
    if (i % 3 === 2) {
      fill(picture, stroke([x, 0.9], [x, 0.34], 0.016), shade([50, 56, 70]));
      fill(picture, ellipse(x, 0.32, 0.032), dusk > 0.5 ? [255, 232, 170] : shade([236, 238, 240]));
      if (dusk > 0.5) fill(picture, ellipse(x, 0.32, 0.13), LAMP, 0.4, 0.22);
      continue;
    }
    const wool = shade(sweaters[i % 4]);
    fill(picture, stroke([x, 0.93], [x, 0.82], 0.07), wool);
    for (const y of [0.835, 0.875, 0.915])
      fill(picture, stroke([x - 0.03, y], [x + 0.03, y], 0.009), blend(wool, WHITE, 0.6));
    fill(picture, ellipse(x, 0.785, 0.045, 0.022), shade([60, 62, 74]));
  }
}

const night = (width: number, height: number) =>
  paper(width, height, (x, y) => {
    const sky = blend([16, 20, 58], [92, 84, 150], Math.min(1, y / 0.62));
    // Gives each cell of a grid, 48 to a picture height, a number that looks random but depends on
    // the cell alone. Stars therefore stay in place from frame to frame. Cells whose fraction
    // exceeds 0.965 hold one, roughly one in 29.
    const star = Math.sin(Math.floor(x * 48) * 127.1 + Math.floor(y * 48) * 311.7) * 43758.5453;
    const [fx, fy] = [((x * 48) % 1) - 0.5, ((y * 48) % 1) - 0.5];
    const isStar = star - Math.floor(star) > 0.965 && y < 0.55;
    // Brightness falls from the middle of the cell to zero at a sixth of its width, which makes
    // round dots instead of squares.
    return isStar ? blend(sky, WHITE, Math.max(0, 1 - Math.hypot(fx, fy) * 6)) : sky;
  });

export function drawLighthouseAtNight(width: number, height: number, angle: number): Picture {
  const picture = night(width, height);
  const ratio = width / height;
  // Highest under the tower and falling away on both sides until the drop reaches 0.16, about 0.27
  // from it. Painted last, the rocks hide the tower's foot at 0.715.
  const rocks = (x: number) => 0.7 + Math.min(0.16, Math.abs(x - ratio * 0.62) * 0.6) + 0.01 * Math.sin(x * 31);
  fill(
    picture,
    below(() => 0.76, 0.76),
    (_x, y) => blend([70, 72, 136], [14, 18, 48], (y - 0.76) / 0.24),
  );
  glitter(picture, 0.76, angle * 3, [250, 220, 160], 30);
  lighthouse(picture, [ratio * 0.62, 0.715], 0.5, angle);
  fill(picture, below(rocks, 0.68), [14, 14, 36]);
  return picture;
}

export const FILMS = {
  seal: {
    size: [640, 360],
    rate: 24,
    seconds: 8,
    open: (width, height) =>
      onto(drawBay(width, height, 0, 0.56, [46, 112, 140], [150, 200, 210]), (picture, time) => {
        glitter(picture, 0.56, time * 1.5, WHITE, 46);
        boat(picture, [0.36 + time * 0.008, 0.61], 0.075, {
          hull: [206, 74, 62],
          sail: [252, 246, 236],
          tilt: 0.05 * Math.sin(time * 1.5),
        });
        // Goes between the boat and the seal: the pier covers the water, and the seal sits on the
        // pier.
        pier(picture);
        seal(picture, [0.98, 0.83], 0.62, time);
        gull(picture, 0.2 + time * 0.1, 0.2 - 0.02 * Math.sin(time), 0.045, time);
      }),
  },
  clip: {
    size: [640, 360],
    rate: 24,
    seconds: 8,
    open: (width, height) =>
      onto(drawBay(width, height, 1, 0.56, [44, 28, 66], [226, 132, 110]), (picture, time) => {
        glitter(picture, 0.56, time * 1.5, [255, 206, 150], 60);
        for (const { hull, size, y, start, speed } of FISHERS) {
          const x = start - time * speed;
          const lift = 0.008 * Math.sin(time * 1.7 + start * 5);
          // The dark patch on the water ignores `lift`, so the boat bobs above it.
          fill(picture, ellipse(x, y + size * 0.1, size * 0.85, size * 0.07), [24, 14, 40], 0.4, 0.03);
          boat(picture, [x, y + lift], size, { hull, isLit: true, to: -1, tilt: 0.035 * Math.sin(time * 1.4 + start) });
        }
        for (const i of [0, 1, 2])
          gull(picture, 1.5 - time * 0.09 + i * 0.1, 0.24 + i * 0.045, 0.03, time + i * 0.4, [70, 40, 80]);
      }),
  },
  animation: {
    size: [320, 240],
    rate: 15,
    seconds: 3,
    open: (width, height) =>
      onto(drawBay(width, height, 4, 0.6, [40, 120, 130], [150, 206, 196]), (picture, time) => {
        // One full turn in 3 seconds. Everything that moves uses whole multiples of it, so the
        // film can repeat without a jump.
        const phase = (time / 3) * TURN;
        const wave = (x: number) => 0.76 + 0.022 * Math.sin(x * 9 - phase);
        boat(picture, [0.66, 0.77 + 0.022 * Math.sin(phase)], 0.42, {
          hull: [88, 160, 84],
          sail: [255, 244, 214],
          tilt: 0.13 * Math.cos(phase),
        });
        fill(picture, below(wave, 0.72), (_x, y) => blend([72, 156, 160], [30, 100, 116], (y - 0.74) / 0.26));
        for (const i of [0, 1, 2]) {
          const crest = (x: number) => 0.82 + i * 0.06 + 0.012 * Math.sin(x * 11 + phase * (i % 2 ? 1 : -1) + i * 2);
          // A line as a shape: points within 0.004 of the crest count as inside. The crests stay
          // between 0.80 and 0.96, within the box.
          fill(picture, { box: [0, 0.78, 2, 1], distance: (x, y) => Math.abs(y - crest(x)) - 0.004 }, WHITE, 0.35);
        }
      }),
  },
  round: {
    size: [400, 400],
    rate: 24,
    seconds: 4,
    // Takes the width alone, as the picture is square. Sway and nod complete one and two periods
    // in 4 seconds, and eyes and mouth rest at both ends, so the film closes smoothly.
    open: (side) => (time) => {
      const isBlinking = [0.9, 2.6, 2.85].some((start) => time > start && time < start + 0.14);
      const isTalking = time > 0.4 && time < 3.3;
      // Two sines of different speed give an uneven rhythm. Negative sums become 0, a closed
      // mouth.
      const mouth = isTalking ? Math.max(0, Math.sin(time * 13) * 0.7 + Math.sin(time * 7.3) * 0.5) : 0;
      return drawPortrait(LOOKS[JUNE], side, {
        x: 0.02 * Math.sin((time / 4) * TURN),
        y: 0.012 * Math.sin((time / 2) * TURN),
        eyes: isBlinking ? 0 : 1,
        mouth,
      });
    },
  },
  tour: { size: [960, 540], rate: 10, seconds: 90, open: (width, height) => coast(width, height, 90, false) },
  stroll: { size: [640, 360], rate: 10, seconds: 31, open: (width, height) => coast(width, height, 31, true) },
  evening: {
    size: [360, 640],
    rate: 15,
    seconds: 7,
    open: (width, height) => (time) => drawLighthouseAtNight(width, height, (time / 7) * TURN),
  },
  tide: {
    size: [360, 640],
    rate: 15,
    seconds: 9,
    open: (width, height) =>
      onto(drawBay(width, height, 3, 0.5, [70, 146, 160], [196, 220, 210]), (picture, time) => {
        glitter(picture, 0.5, time, WHITE, 40);
        const reach = 0.84 + 0.05 * Math.sin((time / 4.5) * TURN);
        // The line where the sand begins, with ripples on the slow swell of 4.5 seconds. White is
        // painted from 0.035 and again from 0.012 above it, then sand from the line itself, which
        // leaves a thin and a dense band of foam.
        const edge = (x: number) => reach + 0.014 * Math.sin(x * 16 + time) + 0.008 * Math.sin(x * 37);
        fill(
          picture,
          below((x) => edge(x) - 0.035, 0.65),
          WHITE,
          0.45,
        );
        fill(
          picture,
          below((x) => edge(x) - 0.012, 0.65),
          WHITE,
          0.9,
        );
        fill(picture, below(edge, 0.65), (_x, y) => blend([214, 178, 132], [240, 214, 170], (y - 0.8) * 4));
      }),
  },
  // These two are still pictures, far wider or taller than a window.
  panorama: {
    size: [2560, 520],
    rate: 1,
    seconds: 1,
    // Ignores the time and takes the view 12 seconds into a passage of 90, still in early
    // daylight.
    open: (width, height) => () => coast(width, height, 90, false)(12),
  },
  tower: {
    size: [520, 2560],
    rate: 1,
    seconds: 1,
    open: (width, height) => () => {
      // The picture is only about 0.2 heights wide, so x = 0.1 is the middle and the waves need a
      // factor as high as 60.
      const picture = drawBay(width, height, 4, 0.86, [40, 112, 132], [150, 206, 200]);
      glitter(picture, 0.86, 5, WHITE, 20);
      lighthouse(picture, [0.1, 0.95], 0.8);
      fill(
        picture,
        below((x) => 0.945 + 0.004 * Math.sin(x * 60), 0.93),
        [84, 98, 100],
      );
      for (const i of [0, 1, 2]) gull(picture, 0.035 + i * 0.055, 0.07 + i * 0.02, 0.011, i);
      return picture;
    },
  },
} satisfies Record<string, Film>;
