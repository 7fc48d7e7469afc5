// Outlines for the icon font. They come from the icon set or are drawn as strokes of the same width, and can be
// combined.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import startPathKit from 'pathkit-wasm';
import { root } from '../packages.mjs';

const require = createRequire(import.meta.url);
const PathKit = await startPathKit({
  wasmBinary: readFileSync(join(require.resolve('pathkit-wasm'), '..', 'pathkit.wasm')),
});
const { DIFFERENCE, UNION } = PathKit.PathOp;

/** All outlines lie in a square of this size, like those of the icon set. */
export const GRID = 256;
const STROKE = 16;
const WEIGHTS = ['bold', 'fill', 'light'];

/** Reads an icon of the set by its name, such as "phone" or "phone-fill", as the path data of an SVG. */
export function readIcon(name) {
  const weight = WEIGHTS.find((suffix) => name.endsWith(`-${suffix}`)) ?? 'regular';
  const svg = readFileSync(join(root, `node_modules/@phosphor-icons/core/assets/${weight}/${name}.svg`), 'utf8');
  return svg.match(/<path d="([^"]+)"/)[1];
}

export function pick(name) {
  return outline(readIcon(name));
}

export function outline(pathData) {
  return PathKit.FromSVGString(pathData);
}

export function stroke(pathData, width = STROKE) {
  return outline(pathData).stroke({ width, cap: PathKit.StrokeCap.ROUND, join: PathKit.StrokeJoin.ROUND }).simplify();
}

export function disc(x, y, radius) {
  return PathKit.NewPath()
    .arc(x, y, radius, 0, 2 * Math.PI)
    .close();
}

export function add(...shapes) {
  return combine(shapes, UNION);
}

export function cut(shape, ...holes) {
  return combine([shape, ...holes], DIFFERENCE);
}

function combine([first, ...others], operation) {
  const result = first.copy();
  for (const shape of others) result.op(shape, operation);
  return result;
}

/** Scales a shape around the middle of the grid, then moves it. */
export function place(shape, { scale = 1, x = 0, y = 0 }) {
  const rest = (GRID * (1 - scale)) / 2;
  return shape.copy().transform(scale, 0, rest + x, 0, scale, rest + y, 0, 0, 1);
}

export function mirror(shape) {
  return shape.copy().transform(-1, 0, GRID, 0, 1, 0, 0, 0, 1);
}

/** Draws a line across a shape, with a gap on both sides of the line. */
export function crossOut(shape) {
  const line = 'M48 40L208 216';
  return add(cut(shape, stroke(line, 3 * STROKE)), stroke(line));
}

/** Puts a mark into the lower right corner, with a gap around it. */
export function mark(shape, badge, { x = 188, y = 188, radius = 52 } = {}) {
  return add(cut(shape, disc(x, y, radius)), badge);
}

/** Lists the lines of a shape, each with its start and its cubic curves, since fonts have no other curves. */
export function listContours(shape) {
  const contours = [];
  let from;
  for (const [verb, ...values] of shape.toCmds()) {
    const points = [];
    for (let i = 0; i + 1 < values.length; i += 2) points.push([values[i], values[i + 1]]);
    const to = points.at(-1);
    if (verb === PathKit.MOVE_VERB) contours.push({ start: to, curves: [], isClosed: false });
    else if (verb === PathKit.CLOSE_VERB) contours.at(-1).isClosed = true;
    else if (verb === PathKit.LINE_VERB) contours.at(-1).curves.push([from, to, to]);
    else if (verb === PathKit.QUAD_VERB) contours.at(-1).curves.push(toCubic(from, points[0], to, 1));
    else if (verb === PathKit.CONIC_VERB) contours.at(-1).curves.push(toCubic(from, points[0], to, values.at(-1)));
    else if (verb === PathKit.CUBIC_VERB) contours.at(-1).curves.push(points);
    if (to) from = to;
  }
  return contours.filter(({ curves }) => curves.length);
}

function toCubic(from, control, to, weight) {
  const share = (4 * weight) / (3 * (1 + weight));
  const towards = (end) => end.map((value, axis) => value + share * (control[axis] - value));
  return [towards(from), towards(to), to];
}

/**
 * Draws a shape into any object with `moveTo`, `curveTo` and `close`. Fonts count upwards, so it is turned upside down.
 * They also need each hole to run in the opposite direction to the line around it, which the functions above don't
 * ensure.
 */
export function trace(shape, target, { scale, bottom }) {
  const contours = listContours(shape);
  const corners = contours.map(({ start, curves }) => [start, ...curves.flatMap(sample)]);
  const toFont = ([x, y]) => [x * scale, (GRID - y) * scale + bottom];

  contours.forEach((contour, index) => {
    const depth = corners.filter((other, i) => i !== index && isInside(corners[index][0], other)).length;
    const isClockwise = areaOf(corners[index]) > 0;
    const { start, curves } = isClockwise === (depth % 2 === 0) ? contour : reverse(contour);
    target.moveTo(...toFont(start));
    for (const points of curves) target.curveTo(...points.flatMap(toFont));
    target.close();
  });
}

function reverse({ start, curves }) {
  const ends = [start, ...curves.map((points) => points[2])];
  return {
    start: ends.at(-1),
    curves: curves.map(([first, second], index) => [second, first, ends[index]]).reverse(),
  };
}

const SAMPLES = [0.25, 0.5, 0.75, 1];

function sample([first, second, to], index, curves) {
  const from = index ? curves[index - 1][2] : first;
  return SAMPLES.map((t) =>
    [0, 1].map(
      (axis) =>
        (1 - t) ** 3 * from[axis] +
        3 * t * (1 - t) ** 2 * first[axis] +
        3 * t ** 2 * (1 - t) * second[axis] +
        t ** 3 * to[axis],
    ),
  );
}

function areaOf(corners) {
  return corners.reduce((sum, [x, y], index) => {
    const [nextX, nextY] = corners[(index + 1) % corners.length];
    return sum + (x * nextY - nextX * y) / 2;
  }, 0);
}

function isInside([x, y], corners) {
  return corners.reduce((isIn, [x1, y1], index) => {
    const [x2, y2] = corners[(index + 1) % corners.length];
    const isCrossed = y1 > y !== y2 > y && x < x1 + ((y - y1) / (y2 - y1)) * (x2 - x1);
    return isCrossed ? !isIn : isIn;
  }, false);
}
