// Functions that describe animations: groups and shapes, painted in the order in which they are written. Their values
// can be tracks of key frames. The result is in the Lottie format, which the client's player draws.
import { gzipSync } from 'node:zlib';
import { listContours, outline } from './shapes.mjs';

const SIZE = 512;
const FRAME_RATE = 60;

/** How a value moves towards its key frame, as the control points of a curve over time. */
const EASES = {
  linear: [0, 0, 1, 1],
  smooth: [0.45, 0, 0.55, 1],
  out: [0.2, 0.7, 0.3, 1],
  in: [0.6, 0, 0.85, 0.4],
  back: [0.34, 1.5, 0.6, 1],
};

/**
 * Makes a track from key frames of the form [frame, value, ease]. With "hold", the former value stays until the frame.
 */
export function track(...frames) {
  return { frames: frames.map(([at, value, ease = 'smooth']) => ({ at, value, ease })) };
}

/** Changes a value or all values of a track: `map(gaze, (x) => [x * 12, 0])`. */
export function map(value, change) {
  if (!value?.frames) return change(value);
  return { frames: value.frames.map((frame) => ({ ...frame, value: change(frame.value) })) };
}

export function group({ at, pivot, turn, scale, fade }, ...children) {
  return { ty: 'gr', it: [...paint(children), toTransform({ at, pivot, turn, scale, fade })] };
}

/** `look` has `fill` (a colour, or the colours of a gradient), `line` and `width`, and `trim` for a part of the line. */
export function shape(path, look) {
  return toShape(toPaths(path), look);
}

export function oval(x, y, radiusX, radiusY, look) {
  return toShape(
    [
      {
        ty: 'el',
        p: toProperty([x, y], toNumbers),
        s: toProperty(
          map(radiusX, (r) => [2 * r, 2 * (radiusY ?? r)]),
          toNumbers,
        ),
      },
    ],
    look,
    [x, y - (radiusY ?? radiusX), x, y + (radiusY ?? radiusX)],
  );
}

export function box(x, y, width, height, radius, look) {
  const middle = [x + width / 2, y + height / 2];
  return toShape(
    [
      {
        ty: 'rc',
        p: toProperty(middle, toNumbers),
        s: toProperty([width, height], toNumbers),
        r: toProperty(radius, toNumbers),
      },
    ],
    look,
    [x, y, x, y + height],
  );
}

/** Cuts one drawing out of another. This only works at the top level of an animation. */
export function cutOut(hole, ...children) {
  return { hole: [hole], children };
}

export function animation(frameCount, ...children) {
  const toLayer = (shapes, more) => ({
    ty: 4,
    ip: 0,
    op: frameCount,
    st: 0,
    ks: {},
    shapes: paint(shapes),
    ...more,
  });
  const layers = children.map((child) =>
    child.hole ? [toLayer(child.children, { tt: 2 }), toLayer(child.hole, { td: 1 })] : toLayer([child]),
  );
  return {
    v: '5.7.0',
    fr: FRAME_RATE,
    ip: 0,
    op: frameCount,
    w: SIZE,
    h: SIZE,
    layers: paint(layers).map((layer, index) => ({ ...layer, ind: index + 1 })),
  };
}

/** Writes the same bytes in every run, so that the file only changes with its drawing. */
export function pack(data) {
  return gzipSync(JSON.stringify(data), { level: 9 });
}

/** Lottie lists the topmost shape first. */
function paint(children) {
  return children.flat(Infinity).filter(Boolean).reverse();
}

function toShape(paths, { fill, line, width = 8, trim, fade = 1 }, fillLine = boundsOf(paths)) {
  const items = [...paths];
  if (trim)
    items.push({
      ty: 'tm',
      s: toProperty(
        map(trim, ([from]) => 100 * from),
        toNumbers,
      ),
      e: toProperty(
        map(trim, ([, to]) => 100 * to),
        toNumbers,
      ),
      o: toProperty(0, toNumbers),
    });
  if (line)
    items.push({
      ty: 'st',
      c: toProperty(line, toColor),
      w: toProperty(width, toNumbers),
      o: toProperty(100, toNumbers),
      lc: 2,
      lj: 2,
    });
  if (Array.isArray(fill)) items.push(toGradient(fill, fillLine));
  else if (fill) items.push({ ty: 'fl', c: toProperty(fill, toColor), o: toProperty(100, toNumbers), r: 1 });
  return { ty: 'gr', it: [...items, toTransform({ fade })] };
}

function toGradient(stops, [startX, startY, endX, endY]) {
  const colors = stops.flatMap((color, index) => [round(index / (stops.length - 1)), ...toColor(color).slice(0, 3)]);
  return {
    ty: 'gf',
    t: 1,
    o: toProperty(100, toNumbers),
    s: toProperty([startX, startY], toNumbers),
    e: toProperty([endX, endY], toNumbers),
    g: { p: stops.length, k: { a: 0, k: colors } },
    r: 1,
  };
}

/** Gradients run from the top of a shape to its bottom. */
function boundsOf(paths) {
  const points = paths.flatMap(({ ks }) => (ks?.a ? ks.k[0].s[0] : ks?.k)?.v ?? []);
  const [columns, rows] = [0, 1].map((axis) => points.map((point) => point[axis]));
  const x = (Math.min(...columns) + Math.max(...columns)) / 2;
  return [x, Math.min(...rows), x, Math.max(...rows)];
}

function toTransform({ at = [0, 0], pivot = [0, 0], turn = 0, scale = 1, fade = 1 }) {
  return {
    ty: 'tr',
    // `pivot` only sets the point around which the group turns and grows, so it must not move the group.
    p: toProperty(
      map(at, ([x, y]) => [x + pivot[0], y + pivot[1]]),
      toNumbers,
    ),
    a: toProperty(pivot, toNumbers),
    r: toProperty(turn, toNumbers),
    s: toProperty(
      map(scale, (value) =>
        [value]
          .flat()
          .concat(value)
          .slice(0, 2)
          .map((part) => 100 * part),
      ),
      toNumbers,
    ),
    o: toProperty(
      map(fade, (value) => 100 * value),
      toNumbers,
    ),
  };
}

/** Animated paths need the same commands at each key frame. */
function toPaths(path) {
  const first = path.frames ? path.frames[0].value : path;
  return listContours(outline(first)).map((_, index) => ({
    ty: 'sh',
    ks: toProperty(path, (value) => toBezier(listContours(outline(value))[index])),
  }));
}

function toBezier({ start, curves, isClosed }) {
  const points = [start, ...curves.map(([, , to]) => to)];
  const leaving = [...curves.map(([control], index) => minus(control, points[index])), [0, 0]];
  const arriving = [[0, 0], ...curves.map(([, control, to]) => minus(control, to))];
  const last = points.length - 1;
  if (isClosed && Math.hypot(...minus(points[last], start)) < 0.01) {
    arriving[0] = arriving[last];
    for (const list of [points, leaving, arriving]) list.pop();
  }
  return { c: isClosed, v: points.map(toNumbers), i: arriving.map(toNumbers), o: leaving.map(toNumbers) };
}

const minus = (a, b) => [a[0] - b[0], a[1] - b[1]];

function toProperty(value, convert) {
  if (!value?.frames) return { a: 0, k: convert(value) };
  const { frames } = value;
  return {
    a: 1,
    k: frames.map((frame, index) => {
      const key = { t: frame.at, s: [convert(frame.value)].flat() };
      const next = frames[index + 1];
      if (!next) return key;
      if (next.ease === 'hold') return { ...key, h: 1 };
      const [outX, outY, inX, inY] = EASES[next.ease];
      return { ...key, o: { x: [outX], y: [outY] }, i: { x: [inX], y: [inY] } };
    }),
  };
}

function toColor(color) {
  const parts = color.match(/[0-9a-f]{2}/gi).map((part) => round(Number.parseInt(part, 16) / 255, 4));
  return [...parts.slice(0, 3), 1];
}

function toNumbers(value) {
  return Array.isArray(value) ? value.map((part) => round(part)) : round(value);
}

function round(value, digits = 2) {
  return Number(value.toFixed(digits));
}
