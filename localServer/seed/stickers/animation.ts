/*
 * Turns a mood, a colour and a motion into the object tree of a Lottie animation. The mood selects
 * the shapes of a body and, for most moods, a face on a layer of its own, while the motion
 * supplies keyframes for the transforms of these layers. Both layers share the centre of the
 * canvas as origin and get the same turns and shifts, so the face stays in place on its body. The
 * result is plain data, ready to be turned into JSON.
 */
import type { Point } from '../drawing/painting';
import { type Colour, FLAME, GLOWING, getFaceColour, type Mood } from './signs';

const FRAMES = 120;

export type Motion = 'breathe' | 'sway' | 'spin' | 'hop' | 'burst';

/**
 * The keys are Lottie's names for scale, rotation, position and opacity, so that an entry can be
 * spread straight into a layer's `ks`.
 */
type Transform = { s?: object; r?: object; p?: object; o?: object };

/** Makes a small vector animation: a figure that moves, in most cases with a face. */
export function animate(mood: Mood, colour: Colour, motion: Motion = 'breathe'): object {
  const hasFace = !['heart', 'star', 'sun', 'drop', 'hand'].includes(mood);
  // Scale is split off for the body alone. Rotation and position go to both layers, or the face
  // would slide off a hopping body.
  const { s, ...moves } = MOTIONS[motion];
  const face = hasFace ? [layer(faceShapes(mood), moves)] : [];
  const body = layer([...bodyShapes(mood), fill(colour)], { s, ...moves });
  return {
    v: '5.5.2',
    fr: 60,
    ip: 0,
    op: FRAMES,
    w: 512,
    h: 512,
    nm: mood,
    ddd: 0,
    assets: [],
    layers: [...face, body],
  };
}

/**
 * Built when the module loads, so `FRAMES` has to be defined above it. The functions it calls may
 * stand below, since declarations are hoisted. Each motion ends where it looks as it did at the
 * start, except that a burst, shrunk to a tenth, has turned by half a circle.
 */
const MOTIONS: Record<Motion, Transform> = {
  breathe: { s: keyframes([100, 100, 100], [112, 106, 100], [100, 100, 100]) },
  sway: { r: keyframes([-14], [14], [-14]) },
  spin: { r: keyframes([0], [180], [360]) },
  hop: { p: keyframes([256, 286, 0], [256, 216, 0], [256, 286, 0]) },
  burst: { s: keyframes([10, 10, 100], [130, 130, 100], [10, 10, 100]), r: keyframes([0], [90], [180]) },
};

/**
 * Keys in `transform` replace the defaults whole. The positions of a hop are thus points on the
 * canvas, not offsets: y goes from 286 up to 216 and back, around the usual 256.
 */
function layer(shapes: object[], transform: Transform): object {
  return {
    ddd: 0,
    ind: shapes.length,
    ty: 4,
    sr: 1,
    ks: {
      o: still(100),
      r: still(0),
      p: still([256, 256, 0]),
      a: still([0, 0, 0]),
      s: still([100, 100, 100]),
      ...transform,
    },
    ao: 0,
    shapes: [{ ty: 'gr', it: [...shapes, identity()] }],
    ip: 0,
    op: FRAMES,
    st: 0,
    bm: 0,
  };
}

function bodyShapes(mood: Mood): object[] {
  if (mood === 'star' || mood === 'sun') {
    const points = mood === 'star' ? 5 : 12;
    const inner = mood === 'star' ? 90 : 150;
    return [
      {
        ty: 'sr',
        sy: 1,
        pt: still(points),
        p: still([0, 0]),
        r: still(0),
        ir: still(inner),
        is: still(10),
        or: still(200),
        os: still(10),
      },
    ];
  }
  if (mood === 'heart') {
    return [
      path(
        [
          [0, 170],
          [-180, -20],
          [-90, -150],
          [0, -70],
          [90, -150],
          [180, -20],
        ],
        [
          [0, 0],
          [0, 70],
          [-60, 0],
          [0, -40],
          [-50, 0],
          [0, -70],
        ],
        [
          [-60, -50],
          [0, -70],
          [50, 0],
          [0, -40],
          [60, 0],
          [0, 70],
        ],
      ),
    ];
  }
  if (mood === 'drop') {
    return [
      path(
        [
          [0, -190],
          [130, 60],
          [0, 180],
          [-130, 60],
        ],
        [
          [0, 0],
          [0, -70],
          [70, 0],
          [0, 70],
        ],
        [
          [0, 0],
          [0, 70],
          [-70, 0],
          [0, -70],
        ],
      ),
    ];
  }
  if (mood === 'flame') return [curve(FLAME)];
  if (mood === 'hand') {
    // The remainder is 0 for the first and last finger and not for the two between, which
    // therefore sit 20 higher. The ellipses overlap and share one fill, so they read as a single
    // hand.
    const fingers = [-90, -30, 30, 90].map((x, i) => ellipse(x, -80 - (i % 3 ? 20 : 0), 56, 220));
    return [...fingers, ellipse(0, 70, 240, 220), ellipse(130, 40, 130, 60)];
  }
  return [ellipse(0, 0, 360, 360)];
}

function faceShapes(mood: Mood): object[] {
  const ink = getFaceColour(mood);
  // A flame has no eyes or mouth. Its face layer is a second, glowing shape over the body.
  if (mood === 'flame') return [curve(GLOWING), fill(ink)];
  // A positive bend pulls the middle of the mouth down into a smile, a negative one lifts it.
  // Moods that aren't listed get a straight mouth.
  const bend = { smile: 50, wink: 40, sad: -45, surprised: 0 }[mood as 'smile'] ?? 0;
  const mouth =
    mood === 'surprised'
      ? ellipse(0, 70, 60, 80)
      : path(
          [
            [-80, 60],
            [80, 60],
          ],
          [
            [0, 0],
            [-40, bend],
          ],
          [
            [40, bend],
            [0, 0],
          ],
          false,
        );
  // Overrides the shape of one eye only, so a wink differs from a smile here and in its slightly
  // smaller bend.
  const rightEye = mood === 'wink' ? ellipse(65, -45, 56, 10) : ellipse(65, -45, 40, 56);
  return [ellipse(-65, -45, 40, 56), rightEye, mouth, stroke(ink, 16), fill(ink)];
}

function ellipse(x: number, y: number, width: number, height: number): object {
  return { ty: 'el', p: still([x, y]), s: still([width, height]), d: 1 };
}

function path(vertices: number[][], incoming: number[][], outgoing: number[][], isClosed = true): object {
  return { ty: 'sh', ks: still({ i: incoming, o: outgoing, v: vertices, c: isClosed }) };
}

/** A smooth outline through the points, which are given as shares of half the picture. */
function curve(points: Point[]): object {
  // Shares are relative to the centre: 0.5 becomes 128 and -1 the edge at -256.
  const vertices = points.map((point) => point.map((share) => share * 256));
  // Each handle runs parallel to the line between the two neighbours, at a sixth of its length.
  // With neighbours at (0, 0) and (120, 60) it is (20, 10). `at(-1)` and the remainder wrap round
  // the ends, as the outline is closed.
  const outgoing = vertices.map((_, i) => {
    const [before, after] = [vertices.at(i - 1)!, vertices[(i + 1) % vertices.length]];
    return [0, 1].map((axis) => (after[axis] - before[axis]) / 6);
  });
  // The mirrored handle gives the curve the same direction on both sides of a point, so there are
  // no corners.
  const incoming = outgoing.map((arm) => arm.map((length) => -length));
  return path(vertices, incoming, outgoing);
}

function fill(colour: Colour): object {
  return { ty: 'fl', c: still([...colour, 1]), o: still(100), r: 1 };
}

function stroke(colour: Colour, width: number): object {
  return { ty: 'st', c: still([...colour, 1]), o: still(100), w: still(width), lc: 2, lj: 2 };
}

function identity(): object {
  return { ty: 'tr', p: still([0, 0]), a: still([0, 0]), s: still([100, 100]), r: still(0), o: still(100) };
}

function still(value: unknown): object {
  return { a: 0, k: value };
}

/** Moves smoothly through three states within the length of the animation. */
function keyframes(...[first, middle, last]: number[][]): object {
  const ease = { i: { x: [0.5], y: [1] }, o: { x: [0.5], y: [0] } };
  return {
    a: 1,
    k: [
      { t: 0, s: first, ...ease },
      { t: FRAMES / 2, s: middle, ...ease },
      { t: FRAMES, s: last },
    ],
  };
}
