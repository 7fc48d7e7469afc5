/*
 * Paints small animations that repeat without a visible jump. Most are built by `loop`, which
 * paints a backdrop once through `onto` and hands each frame an angle that makes one full turn
 * over the length. A movement closes if it returns to its start after that turn, or if things
 * leave or enter unseen when they wrap around. The shapes and figures at the top are helpers for
 * those movements. With 240 by 180 pixels, x runs from 0 to 1.333, which is why 0.667 appears so
 * often as the middle.
 */
import type { Picture } from '../../files/jpeg';
import { drawLighthouseAtNight, type Film, onto } from './films';
import { drawLandscape } from './landscapes';
import {
  below,
  blend,
  blob,
  type Colour,
  ellipse,
  fill,
  type Point,
  paper,
  polygon,
  type Shape,
  stroke,
} from './painting';
import { boat, glitter, gull } from './scenery';

/**
 * The length of each animation here. The angle is derived from it, so a change alters the speed
 * but doesn't break the repeat.
 */
const SECONDS = 2;
const TURN = 2 * Math.PI;
const WHITE: Colour = [255, 255, 255];
const INK: Colour = [52, 46, 74];
const RED: Colour = [222, 74, 72];
const YELLOW: Colour = [255, 204, 84];
const GREEN: Colour = [86, 168, 112];
const BLUE: Colour = [72, 140, 206];
const VIOLET: Colour = [146, 104, 196];

/**
 * Paints the backdrop for a size. `loop` calls it when a film is opened, not for each frame.
 */
type Still = (width: number, height: number) => Picture;

/** A film that can be repeated without a jump: `angle` makes one full turn. */
function loop(still: Still, move: (picture: Picture, angle: number) => void): Film {
  return {
    size: [240, 180],
    rate: 12,
    seconds: SECONDS,
    // Turns seconds into an angle: 0.5 seconds become a quarter turn. Movements should use the
    // angle times a whole number, or cope with the end in another way, as the rays in `sunrise`
    // do.
    open: (width, height) => onto(still(width, height), (picture, time) => move(picture, (time / SECONDS) * TURN)),
  };
}

const wall =
  (top: Colour, low: Colour): Still =>
  (width, height) =>
    paper(width, height, (_x, y) => blend(top, low, y));

/** The outline of a shape. */
function outline({ box: [left, top, right, bottom], distance }: Shape, thickness: number): Shape {
  // Points up to half the thickness from the edge, on either side, count as inside. The box grows
  // by the same half, as the line reaches beyond the original shape.
  const half = thickness / 2;
  return {
    box: [left - half, top - half, right + half, bottom + half],
    distance: (x, y) => Math.abs(distance(x, y)) - half,
  };
}

function heart(x: number, y: number, size: number): Shape {
  const points = Array.from({ length: 40 }, (_, i): Point => {
    const t = (i / 40) * TURN;
    // The sum is subtracted below because y grows downwards. It is 5 at the notch and -17 at the
    // tip, so a heart of size 0.3 at y = 0.47 has its tip at 0.47 + 0.3 * 17 / 16, about 0.79.
    const drop = 13 * Math.cos(t) - 5 * Math.cos(2 * t) - 2 * Math.cos(3 * t) - Math.cos(4 * t);
    return [x + size * Math.sin(t) ** 3, y - (size * drop) / 16];
  });
  return polygon(points);
}

function balloon(picture: Picture, x: number, y: number, size: number, colour: Colour): void {
  fill(picture, stroke([x, y + size], [x - size * 0.3, y + size * 3], 0.008), INK, 0.6);
  fill(picture, ellipse(x, y, size * 0.85, size), colour);
  fill(picture, ellipse(x - size * 0.3, y - size * 0.4, size * 0.14, size * 0.24, 0.5), WHITE, 0.6);
}

function duck(picture: Picture, x: number, y: number): void {
  // Moves points given relative to the duck, so that the whole bird follows x and y. Wing, head,
  // beak and eye are laid over this outline.
  const at = (points: Point[]) => blob(points.map(([dx, dy]): Point => [x + dx, y + dy]));
  const tail: Point[] = [
    [-0.2, -0.08],
    [-0.3, -0.17],
    [-0.13, -0.15],
    [0.12, -0.13],
    [0.2, -0.04],
    [0.1, 0.07],
    [-0.12, 0.07],
  ];
  fill(picture, at(tail), YELLOW);
  fill(picture, ellipse(x + 0.11, y - 0.21, 0.095), YELLOW);
  fill(picture, ellipse(x - 0.05, y - 0.04, 0.09, 0.05, -0.3), blend(YELLOW, RED, 0.2));
  fill(picture, ellipse(x + 0.225, y - 0.195, 0.055, 0.024), [240, 130, 60]);
  fill(picture, ellipse(x + 0.14, y - 0.235, 0.016), INK);
}

function dancer(picture: Picture, x: number, angle: number, shirt: Colour, skin: Colour): void {
  // Neck and hips move in opposite directions, which bends the body. The hop uses an absolute
  // value and so peaks four times in a turn.
  const sway = 0.05 * Math.sin(angle);
  const hop = 0.03 * Math.abs(Math.sin(angle * 2));
  const hips: Point = [x - sway, 0.62 - hop];
  const neck: Point = [x + sway, 0.4 - hop];
  for (const to of [-1, 1]) {
    // Zero for one side while the other is raised, so the sides take turns. At a quarter turn the
    // right side has a lift of 1: its knee rises from 0.75 to 0.68 and its hand from 0.58 to 0.24.
    const lift = Math.max(0, to * Math.sin(angle));
    const knee: Point = [hips[0] + to * (0.07 + lift * 0.05), 0.75 - lift * 0.07];
    fill(picture, stroke(hips, knee, 0.06), INK);
    fill(picture, stroke(knee, [x + to * 0.07, 0.9 - lift * 0.07], 0.05), INK);
    const elbow: Point = [neck[0] + to * 0.13, neck[1] + 0.1 - lift * 0.1];
    fill(picture, stroke([neck[0] + to * 0.03, neck[1] + 0.03], elbow, 0.045), shirt);
    fill(picture, stroke(elbow, [elbow[0] + to * 0.05, elbow[1] + 0.08 - lift * 0.24], 0.036), skin);
  }
  // Covers the joints where arms and legs begin, so it comes after them.
  fill(picture, stroke(neck, hips, 0.12), shirt);
  fill(picture, ellipse(neck[0] + sway * 0.5, neck[1] - 0.12, 0.075, 0.085), skin);
  fill(picture, ellipse(neck[0] + sway * 0.5, neck[1] - 0.165, 0.08, 0.055), blend(skin, INK, 0.8));
}

/** The GIFs that a search finds, by name. */
export const GIFS = {
  balloons: loop(wall([132, 196, 236], [226, 242, 250]), (picture, angle) => {
    for (const [i, colour] of [RED, YELLOW, GREEN, VIOLET].entries()) {
      const height = (angle / TURN + i * 0.27) % 1;
      // Rises from 1.2 to -0.7. At both ends the balloon and its string are outside the picture,
      // so the wrap from 1 to 0 isn't seen.
      balloon(picture, 0.2 + i * 0.31 + 0.03 * Math.sin(angle + i), 1.2 - height * 1.9, 0.13, colour);
    }
  }),
  bounce: loop(wall([255, 226, 170], [250, 190, 130]), (picture, angle) => {
    const height = Math.abs(Math.sin(angle));
    // Works only in the lowest fifth of the bounce. On the ground it is 0.18, which makes the ball
    // 0.177 wide and 0.123 high, measured from its centre; above a height of 0.2 it is round.
    const squeeze = Math.max(0, 0.2 - height) * 0.9;
    const [y, rx, ry] = [0.72 - height * 0.45 + squeeze * 0.15, 0.15 * (1 + squeeze), 0.15 * (1 - squeeze)];
    // The shadow shrinks and fades as the ball rises.
    fill(picture, ellipse(0.667, 0.88, 0.16 - height * 0.07, 0.022), INK, 0.35 - height * 0.2);
    fill(picture, ellipse(0.667, y, rx, ry), RED);
    fill(picture, ellipse(0.667, y, rx * 0.42, ry), WHITE);
    fill(picture, ellipse(0.667, y - ry * 0.82, 0.03, 0.016), BLUE);
  }),
  clock: loop(wall([120, 190, 190], [70, 140, 156]), (picture, angle) => {
    // Measures turns clockwise from the top, like a dial, hence sine for x and minus cosine for y.
    const point = (turn: number, reach: number): Point => [
      0.667 + Math.sin(turn) * reach,
      0.5 - Math.cos(turn) * reach,
    ];
    fill(picture, ellipse(0.667, 0.5, 0.38), INK);
    fill(picture, ellipse(0.667, 0.5, 0.34), [255, 250, 238]);
    for (let i = 0; i < 12; i++) {
      const turn = (i / 12) * TURN;
      fill(picture, stroke(point(turn, 0.27), point(turn, 0.3), i % 3 ? 0.012 : 0.026), INK);
    }
    // The still hands point to 10 and 2. The red one makes a full turn per loop, and adding half a
    // turn places its short tail on the opposite side.
    fill(picture, stroke([0.667, 0.5], point((10 / 12) * TURN, 0.16), 0.036), INK);
    fill(picture, stroke([0.667, 0.5], point((2 / 12) * TURN, 0.24), 0.026), INK);
    fill(picture, stroke(point(angle + Math.PI, 0.06), point(angle, 0.28), 0.012), RED);
    fill(picture, ellipse(0.667, 0.5, 0.025), RED);
  }),
  dance: loop(wall([76, 50, 120], [190, 84, 130]), (picture, angle) => {
    fill(
      picture,
      below(() => 0.86, 0.86),
      [122, 74, 150],
    );
    for (const [i, colour] of [YELLOW, GREEN, BLUE, RED].entries()) {
      fill(picture, ellipse(0.15 + i * 0.35, 0.1, 0.2), colour, 0.25 + 0.25 * Math.sin(angle * 2 + i * 2), 0.25);
    }
    dancer(picture, 0.42, angle, YELLOW, [236, 188, 150]);
    // Half a turn ahead, so that this dancer raises the left side while the other raises the
    // right.
    dancer(picture, 0.92, angle + Math.PI, [96, 200, 190], [150, 100, 74]);
  }),
  duck: loop(wall([126, 200, 214], [60, 146, 176]), (picture, angle) => {
    for (const i of [0, 1, 2]) {
      const age = (angle / TURN + i / 3) % 1;
      // Rings grow and fade to nothing by age 1, so the jump back to the small size at age 0
      // doesn't cut off a visible ring. The three are a third of a loop apart.
      fill(picture, outline(ellipse(0.667, 0.66, 0.2 + age * 0.5, 0.07 + age * 0.2), 0.014), WHITE, 0.7 * (1 - age));
    }
    duck(picture, 0.64, 0.62 + 0.015 * Math.sin(angle * 2));
  }),
  heartbeat: loop(wall([255, 214, 214], [255, 180, 190]), (picture, angle) => {
    // Two pulses, the second weaker and about 0.19 seconds later. The cube narrows them and leaves
    // a rest between. Doubling the angle gives two such pairs per loop.
    const beat = Math.max(0, Math.sin(angle * 2)) ** 3 + 0.6 * Math.max(0, Math.sin(angle * 2 - 1.2)) ** 3;
    for (const i of [0, 1, 2]) {
      const height = (angle / TURN + i / 3) % 1;
      const x = 0.2 + i * 0.46 + 0.04 * Math.sin(angle + i * 2);
      fill(picture, heart(x, 1.1 - height * 1.2, 0.06), WHITE, 0.8);
    }
    fill(picture, heart(0.667, 0.47, 0.3 + beat * 0.045), RED);
    fill(picture, ellipse(0.52, 0.33, 0.035, 0.06, 0.7), WHITE, 0.5);
  }),
  night: {
    size: [240, 180],
    rate: 12,
    seconds: SECONDS,
    // Doesn't need `loop`, as the whole picture is painted anew for each frame.
    open: (width, height) => (time) => drawLighthouseAtNight(width, height, (time / SECONDS) * TURN),
  },
  pinwheel: loop(
    (width, height) => drawLandscape(4, width, height),
    (picture, angle) => {
      const point = (turn: number, reach: number): Point => [
        0.667 + Math.cos(turn) * reach,
        0.42 + Math.sin(turn) * reach,
      ];
      fill(picture, stroke([0.667, 0.42], [0.667, 1.1], 0.028), [150, 100, 70]);
      for (const [i, colour] of [RED, YELLOW, BLUE, VIOLET, GREEN, [244, 140, 80] as Colour].entries()) {
        const turn = angle + (i / 6) * TURN;
        // Each blade spans 0.75 radians of the 1.05 between two blades, so gaps remain. The darker
        // triangle over it looks like a fold.
        fill(picture, polygon([[0.667, 0.42], point(turn, 0.34), point(turn + 0.75, 0.24)]), colour);
        fill(picture, polygon([[0.667, 0.42], point(turn, 0.34), point(turn + 0.3, 0.17)]), blend(colour, INK, 0.25));
      }
      fill(picture, ellipse(0.667, 0.42, 0.035), WHITE);
    },
  ),
  rainbow: loop(
    (width, height) => drawLandscape(0, width, height),
    (picture, angle) => {
      // Swings between 0.05 and 0.85, so the rainbow never quite disappears.
      const light = 0.45 - 0.4 * Math.cos(angle);
      for (const [i, colour] of [RED, YELLOW, GREEN, BLUE, VIOLET].entries()) {
        const arch = outline(ellipse(0.667, 0.78, 0.56 - i * 0.035), 0.036);
        // Cuts the box off at 0.62, so that an arch is left of the ring. The bands are 0.036 thick
        // but 0.035 apart; the small overlap prevents gaps.
        fill(picture, { ...arch, box: [arch.box[0], arch.box[1], arch.box[2], 0.62] }, colour, light);
      }
      for (const [x, y, size] of [
        [0.2, 0.2, 0.09],
        [0.32, 0.17, 0.12],
        [0.45, 0.21, 0.08],
      ]) {
        fill(picture, ellipse(x + 0.04 * Math.sin(angle), y, size * 1.2, size * 0.7), WHITE, 0.95);
      }
    },
  ),
  sunrise: loop(wall([96, 120, 196], [255, 190, 130]), (picture, angle) => {
    // Half the angle lets the sun rise and set again within one loop: y goes from 0.72 to 0.36 and
    // back.
    const [x, y] = [0.667, 0.72 - 0.36 * Math.sin(angle / 2)];
    for (let i = 0; i < 12; i++) {
      // Over a loop the rays turn by just one twelfth of a circle. As the twelve are alike, each
      // ends where its neighbour began.
      const turn = (i / 12) * TURN + angle / 12;
      const ray = (reach: number): Point => [x + Math.cos(turn) * reach, y + Math.sin(turn) * reach];
      fill(picture, stroke(ray(0.2), ray(0.27), 0.018), YELLOW);
    }
    fill(picture, ellipse(x, y, 0.16), [255, 232, 150]);
    // Painted after the sun, so the water hides it while it is low.
    fill(
      picture,
      below(() => 0.66, 0.66),
      (_x, depth) => blend([240, 150, 120], [70, 74, 140], (depth - 0.66) * 3),
    );
    // The time swings around 3 instead of running on, so the glitter ends as it began.
    glitter(picture, 0.66, 3 + 0.6 * Math.sin(angle), YELLOW, 40);
    gull(picture, 0.3 + 0.03 * Math.sin(angle), 0.25, 0.06, (angle / TURN) * 2 * (TURN / 5));
  }),
  waves: loop(wall([160, 214, 232], [232, 246, 246]), (picture, angle) => {
    // Returns the line of one wave. Its length of 0.667 fits twice into the picture, and
    // neighbouring waves run in opposite directions.
    const swell = (i: number) => (x: number) =>
      0.56 + i * 0.13 + 0.03 * Math.sin(x * (TURN / 0.667) - angle * (i % 2 ? 1 : -1) + i * 2);
    for (const i of [0, 1, 2]) {
      fill(picture, below(swell(i), 0.5 + i * 0.13), blend([120, 196, 214], [28, 94, 140], i / 2));
      fill(picture, outline(below(swell(i), 0.5 + i * 0.13), 0.012), WHITE, 0.6);
      // The boat is painted after the middle wave and before the front one, so it floats between
      // the two.
      if (i === 1) {
        const kind = { hull: RED, sail: [255, 250, 236] as Colour, tilt: 0.14 * Math.cos(angle) };
        boat(picture, [0.667, 0.76 + 0.025 * Math.sin(angle)], 0.36, kind);
      }
    }
  }),
} satisfies Record<string, Film>;
