/*
 * Paints square profile pictures: a name leads to one of the drawn signs, a number to a portrait
 * or, where `LOOKS` has no entry, to a flower. Each sign and the flower start from a fresh
 * background and lay shapes over it with `fill`, so later calls cover earlier ones and the order
 * of calls is the depth of the scene. Coordinates are shares of the side, with y growing
 * downwards, so the same numbers serve any size. The painters here use no randomness and keep
 * nothing between calls.
 */
import type { Picture } from '../../files/jpeg';
import { below, blend, type Colour, ellipse, fill, type Point, paper, polygon, stroke } from './painting';
import { drawPortrait, LOOKS } from './portraits';
import { boat, glitter, lighthouse } from './scenery';

const WHITE: Colour = [255, 255, 255];
const INK: Colour = [44, 52, 84];
/**
 * Serves both as backgrounds and as petal colours. `flower` picks by remainder, so adding or
 * moving an entry recolours flowers that already exist.
 */
const WALLS: Colour[] = [
  [255, 179, 92],
  [112, 190, 214],
  [240, 140, 150],
  [150, 196, 120],
  [164, 142, 222],
  [250, 206, 104],
  [98, 176, 160],
];

/**
 * Runs diagonally from a lighter tint at the top left to the plain colour, which is reached where
 * x + y is 1.5.
 */
const wall = (side: number, colour: Colour) =>
  paper(side, side, (x, y) => blend(blend(colour, WHITE, 0.3), colour, (x + y) / 1.5));

/**
 * The lower colour is reached at y = 1 / 1.4, about 0.71. The minimum holds it from there to the
 * bottom edge.
 */
const sky = (side: number, top: Colour, low: Colour) =>
  paper(side, side, (_x, y) => blend(top, low, Math.min(1, y * 1.4)));

/**
 * Derives the whole look from the number, so the same number gives the same flower. It must be a
 * whole number from 0 up, since a negative or broken one would miss the entries of `WALLS`. Number
 * 8, for example, gets wall 1, five petals and petal colour 26 % 7 = 5.
 */
function flower(number: number, side: number): Picture {
  const picture = wall(side, WALLS[number % WALLS.length]);
  const petals = 5 + (number % 4);
  const colour = WALLS[(number * 3 + 2) % WALLS.length];
  for (let i = 0; i < petals; i++) {
    // Adding the number, in radians, turns the whole flower, so that two flowers with equally many
    // petals still stand differently.
    const turn = (i / petals) * 2 * Math.PI + number;
    const shape = ellipse(0.5 + 0.17 * Math.cos(turn), 0.5 + 0.17 * Math.sin(turn), 0.16, 0.085, turn);
    // The strong share of white keeps petals visible even when both picks hit the same entry, as
    // for number 6.
    fill(picture, shape, blend(colour, WHITE, i % 2 ? 0.72 : 0.86));
  }
  fill(picture, ellipse(0.5, 0.5, 0.085), blend(colour, INK, 0.35));
  return picture;
}

const SIGNS = {
  hikers(side: number) {
    const picture = sky(side, [96, 160, 220], [250, 226, 190]);
    // Draws a triangle that stands on the bottom edge, then its snow. `half` is half the width at
    // the base.
    const peak = (x: number, y: number, half: number, colour: Colour) => {
      fill(
        picture,
        polygon([
          [x - half, 1],
          [x, y],
          [x + half, 1],
        ]),
        colour,
      );
      // At 30% of the way down a slope the triangle has 30% of its width, so the outer corners of
      // the cap lie exactly on the slopes. For the peak at (0.38, 0.26) the left corner is (0.224,
      // 0.482). The last two points make the jagged lower edge.
      const part = 0.3;
      const cap: Point[] = [
        [x - half * part, y + (1 - y) * part],
        [x, y],
        [x + half * part, y + (1 - y) * part],
        [x + half * 0.1, y + (1 - y) * 0.22],
        [x - half * 0.08, y + (1 - y) * 0.34],
      ];
      fill(picture, polygon(cap), WHITE);
    };
    fill(picture, ellipse(0.74, 0.27, 0.09), [255, 244, 214]);
    peak(0.68, 0.4, 0.5, [116, 146, 176]);
    peak(0.38, 0.26, 0.52, [74, 104, 140]);
    fill(
      picture,
      below((x) => 0.8 - 0.05 * Math.sin(x * 5), 0.7),
      [72, 132, 98],
    );
    return picture;
  },
  news(side: number) {
    const picture = sky(side, [86, 170, 214], [224, 242, 240]);
    fill(
      picture,
      below(() => 0.74, 0.7),
      [46, 118, 150],
    );
    glitter(picture, 0.74, 2, WHITE, 14);
    lighthouse(picture, [0.5, 0.8], 0.62);
    // Comes after the lighthouse because the rock, whose top is at 0.76, has to hide the tower's
    // foot at 0.8.
    fill(picture, ellipse(0.5, 0.86, 0.27, 0.1), [70, 84, 96]);
    return picture;
  },
  newsTalk(side: number) {
    const picture = sky(side, [250, 190, 130], [255, 232, 200]);
    boat(picture, [0.5, 0.72], 0.42, { hull: [206, 74, 62], sail: WHITE });
    // Painted over the boat, so that the hull seems to lie in the water. The second argument of
    // `below` stays above the highest point of the line, here 0.68 against 0.70.
    fill(
      picture,
      below((x) => 0.72 + 0.02 * Math.sin(x * 18), 0.68),
      [60, 130, 156],
    );
    return picture;
  },
  garden(side: number) {
    const picture = sky(side, [150, 214, 226], [214, 238, 190]);
    fill(picture, stroke([0.5, 0.5], [0.5, 1.1], 0.045), [72, 140, 82]);
    for (const to of [-1, 1]) fill(picture, ellipse(0.5 + to * 0.15, 0.82, 0.14, 0.06, to * -0.5), [92, 164, 92]);
    for (let i = 0; i < 16; i++) {
      const turn = (i / 16) * 2 * Math.PI;
      // Each petal is turned by its own angle and so points outwards. It reaches from 0.11 to 0.33
      // from the centre, and the brown disc of 0.145 drawn later hides the inner ends and the top
      // of the stem.
      fill(
        picture,
        ellipse(0.5 + 0.22 * Math.cos(turn), 0.42 + 0.22 * Math.sin(turn), 0.11, 0.048, turn),
        i % 2 ? [255, 196, 60] : [255, 214, 96],
      );
    }
    fill(picture, ellipse(0.5, 0.42, 0.145), [112, 70, 46]);
    fill(picture, ellipse(0.5, 0.42, 0.085), [140, 92, 60]);
    return picture;
  },
  books(side: number) {
    const picture = wall(side, [196, 110, 120]);
    for (const to of [-1, 1]) {
      // Gives the corners of one page, mirrored by `to`. A negative inset makes it larger, so
      // `page(-0.03)` is the cover that shows around the paper. The spine stays at x = 0.5.
      const page = (inset: number): Point[] => [
        [0.5, 0.34 + inset],
        [0.5 + to * (0.34 - inset), 0.28 + inset],
        [0.5 + to * (0.34 - inset), 0.68 - inset],
        [0.5, 0.74 - inset],
      ];
      fill(picture, polygon(page(-0.03)), [96, 44, 66]);
      fill(picture, polygon(page(0)), to < 0 ? [255, 250, 238] : [244, 234, 216]);
      // Four lines of text that rise away from the spine like the page. The last is shorter and
      // therefore rises less, 0.015 instead of 0.035.
      for (let i = 0; i < 4; i++) {
        const y = 0.41 + i * 0.075;
        fill(
          picture,
          stroke(
            [0.5 + to * 0.055, y],
            [0.5 + to * (i === 3 ? 0.18 : 0.28), y - 0.02 - (i === 3 ? -0.005 : 0.015)],
            0.014,
          ),
          [206, 190, 176],
        );
      }
    }
    return picture;
  },
  weather(side: number) {
    const picture = sky(side, [74, 150, 226], [170, 214, 246]);
    fill(picture, ellipse(0.62, 0.38, 0.3), [255, 236, 170], 0.4, 0.2);
    fill(picture, ellipse(0.62, 0.38, 0.17), [255, 212, 92]);
    for (const [x, y, radius] of [
      [0.32, 0.62, 0.12],
      [0.48, 0.54, 0.155],
      [0.64, 0.62, 0.12],
    ])
      fill(picture, ellipse(x, y, radius), WHITE);
    // Fills the gaps beneath the three discs and gives the cloud one common underside.
    fill(picture, stroke([0.32, 0.675], [0.65, 0.675], 0.13), WHITE);
    return picture;
  },
  service(side: number) {
    const picture = paper(side, side, (x, y) => blend([61, 159, 245], [138, 99, 238], (x + y) / 2));
    fill(picture, ellipse(0.51, 0.475, 0.3, 0.27), WHITE);
    fill(
      picture,
      polygon([
        [0.24, 0.55],
        [0.2, 0.76],
        [0.48, 0.7],
      ]),
      WHITE,
    );
    const blue: Colour = [92, 130, 242];
    // Both strokes share the point (0.51, 0.565), which closes the corner of the mark.
    fill(picture, stroke([0.405, 0.4], [0.51, 0.565], 0.07), blue);
    fill(picture, stroke([0.51, 0.565], [0.615, 0.4], 0.07), blue);
    return picture;
  },
  shop(side: number) {
    const picture = wall(side, [240, 130, 120]);
    const handle = ellipse(0.5, 0.38, 0.12, 0.15);
    // Taking the absolute distance turns the filled ellipse into a ring that extends 0.018 to
    // either side of its edge. The bag is painted next and covers the ring below 0.38, which
    // leaves a handle.
    fill(picture, { ...handle, distance: (x, y) => Math.abs(handle.distance(x, y)) - 0.018 }, [120, 60, 66]);
    fill(
      picture,
      polygon([
        [0.27, 0.38],
        [0.73, 0.38],
        [0.78, 0.8],
        [0.22, 0.8],
      ]),
      [255, 246, 230],
    );
    for (const to of [-1, 1]) fill(picture, ellipse(0.5 + to * 0.05, 0.56, 0.062), [226, 84, 84]);
    fill(
      picture,
      polygon([
        [0.397, 0.588],
        [0.603, 0.588],
        [0.5, 0.7],
      ]),
      [226, 84, 84],
    );
    return picture;
  },
  tables(side: number) {
    const picture = wall(side, [98, 160, 170]);
    for (const i of [-1, 0, 1]) {
      fill(picture, stroke([0.46 + i * 0.1, 0.33], [0.48 + i * 0.1, 0.22], 0.025), WHITE, 0.7);
    }
    const handle = ellipse(0.68, 0.5, 0.085, 0.075);
    // A ring again. Its left part runs into the cup, which has the same white, so no seam shows.
    fill(picture, { ...handle, distance: (x, y) => Math.abs(handle.distance(x, y)) - 0.02 }, WHITE);
    fill(
      picture,
      polygon([
        [0.27, 0.4],
        [0.67, 0.4],
        [0.6, 0.66],
        [0.34, 0.66],
      ]),
      WHITE,
    );
    fill(picture, stroke([0.22, 0.72], [0.74, 0.72], 0.045), [255, 226, 170]);
    return picture;
  },
  market(side: number) {
    const picture = sky(side, [36, 34, 86], [130, 84, 150]);
    // Without the cast, TypeScript would infer arrays of mixed numbers and lists, and `colour`
    // would not be a `Colour`.
    for (const [x, y, radius, colour] of [
      [0.5, 0.5, 0.17, [255, 150, 80]],
      [0.2, 0.36, 0.1, [255, 206, 110]],
      [0.81, 0.34, 0.1, [240, 110, 120]],
    ] as [number, number, number, Colour][]) {
      // Glow, cord, body and bright middle go from back to front. The cord runs down to the
      // lantern's centre, and the body then hides its lower end.
      fill(picture, ellipse(x, y, radius * 1.7), colour, 0.35, 0.2);
      fill(picture, stroke([x, 0], [x, y], 0.012), [24, 22, 50]);
      fill(picture, ellipse(x, y, radius, radius * 0.86), colour);
      fill(picture, ellipse(x, y, radius * 0.45, radius * 0.84), blend(colour, WHITE, 0.45));
    }
    return picture;
  },
  ferry(side: number) {
    const picture = sky(side, [110, 190, 214], [232, 246, 240]);
    boat(picture, [0.47, 0.72], 0.46, { hull: [52, 92, 150] });
    fill(
      picture,
      below((x) => 0.7 + 0.02 * Math.sin(x * 18), 0.66),
      [44, 118, 146],
    );
    return picture;
  },
};

/**
 * The subject of a profile photo: a person, by number, or the sign of a group or bot, by name. All other numbers stand
 * for flowers.
 */
export type Emblem = number | keyof typeof SIGNS;

/**
 * Names and numbers take separate paths. A number without an entry in `LOOKS` is no error but
 * falls through to `flower`.
 */
export function drawEmblem(emblem: Emblem, side: number): Picture {
  if (typeof emblem === 'string') return SIGNS[emblem](side);
  return LOOKS[emblem] ? drawPortrait(LOOKS[emblem], side) : flower(emblem, side);
}
