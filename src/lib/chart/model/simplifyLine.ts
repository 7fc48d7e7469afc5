const MIN_POINTS = 6;
/** Where a line comes back to its beginning, no point of it lies farther from it than another. */
const CLOSED_DISTANCE = 2 ** -22;

export type Pixel = [x: number, y: number];

/** Leaves out the points that nobody would miss: those closer to the line without them than the tolerance. */
export function simplifyLine(line: Pixel[], tolerance: number): Pixel[] {
  const count = line.length;
  if (count < MIN_POINTS) return line;

  const xs = new Float64Array(count);
  const ys = new Float64Array(count);
  for (let i = 0; i < count; i++) [xs[i], ys[i]] = line[i];
  const minDistance = tolerance ** 2;
  const importances = new Float64Array(count);
  importances[0] = importances[count - 1] = Number.POSITIVE_INFINITY;

  const segments = [0, count - 1, Number.POSITIVE_INFINITY];
  while (segments.length) {
    const parentDistance = segments.pop()!;
    const end = segments.pop()!;
    const start = segments.pop()!;
    const [farthest, distance] = findFarthest(xs, ys, start, end, parentDistance);
    importances[farthest] = distance;
    if (distance <= minDistance) continue;

    if (farthest - start > 1) segments.push(start, farthest, distance);
    if (end - farthest > 1) segments.push(farthest, end, distance);
  }
  return line.filter((_, index) => importances[index] >= minDistance);
}

/** With the square of its distance. */
function findFarthest(
  xs: Float64Array,
  ys: Float64Array,
  start: number,
  end: number,
  parentDistance: number,
): [index: number, distance: number] {
  const startX = xs[start];
  const startY = ys[start];
  const dx = xs[end] - startX;
  const dy = ys[end] - startY;
  if (Math.abs(dx) <= CLOSED_DISTANCE && Math.abs(dy) <= CLOSED_DISTANCE) return [(start + end) >> 1, parentDistance];

  const squaredLength = dx * dx + dy * dy;
  let farthest = start + 1;
  let maxDistance = -1;
  for (let i = start + 1; i < end; i++) {
    const x = xs[i] - startX;
    const y = ys[i] - startY;
    const part = Math.max(0, Math.min(1, (x * dx + y * dy) / squaredLength));
    const distance = (x - part * dx) ** 2 + (y - part * dy) ** 2;
    if (distance > maxDistance) {
      maxDistance = distance;
      farthest = i;
    }
  }
  return [farthest, maxDistance];
}
