const MIN_POINTS = 6;
/**
 * If both ends of a piece are closer than this, it is cut in the middle, since there is no line between
 * them from which points could be measured.
 */
const CLOSED_DISTANCE = 2 ** -22;

/**
 * The points of a line, as x, y, x, y and so on. For thousands of points,
 * objects would take longer than the drawing itself.
 */
export type Line = Float64Array;

/** Removes points as long as the line doesn't move by more than the tolerance. */
export function simplifyLine(line: Line, tolerance: number): Line {
  const count = line.length / 2;
  if (count < MIN_POINTS) return line;

  const minDistance = tolerance ** 2;
  const isKept = new Uint8Array(count);
  isKept[0] = isKept[count - 1] = 1;
  let keptCount = 2;

  const segments = [0, count - 1, Number.POSITIVE_INFINITY];
  while (segments.length) {
    const parentDistance = segments.pop()!;
    const end = segments.pop()!;
    const start = segments.pop()!;
    const [farthest, distance] = findFarthest(line, start, end, parentDistance);
    if (distance < minDistance) continue;

    isKept[farthest] = 1;
    keptCount++;
    if (farthest - start > 1) segments.push(start, farthest, distance);
    if (end - farthest > 1) segments.push(farthest, end, distance);
  }

  const simplified = new Float64Array(keptCount * 2);
  for (let from = 0, to = 0; from < count; from++) {
    if (!isKept[from]) continue;
    simplified[to++] = line[from * 2];
    simplified[to++] = line[from * 2 + 1];
  }
  return simplified;
}

/** Returns the point that is farthest from the line, and the square of its distance. */
function findFarthest(
  line: Line,
  start: number,
  end: number,
  parentDistance: number,
): [index: number, distance: number] {
  const startX = line[start * 2];
  const startY = line[start * 2 + 1];
  const dx = line[end * 2] - startX;
  const dy = line[end * 2 + 1] - startY;
  if (Math.abs(dx) <= CLOSED_DISTANCE && Math.abs(dy) <= CLOSED_DISTANCE) return [(start + end) >> 1, parentDistance];

  const squaredLength = dx * dx + dy * dy;
  let farthest = start + 1;
  let maxDistance = -1;
  for (let i = start + 1; i < end; i++) {
    const x = line[i * 2] - startX;
    const y = line[i * 2 + 1] - startY;
    const part = Math.max(0, Math.min(1, (x * dx + y * dy) / squaredLength));
    const distance = (x - part * dx) ** 2 + (y - part * dy) ** 2;
    if (distance > maxDistance) {
      maxDistance = distance;
      farthest = i;
    }
  }
  return [farthest, maxDistance];
}
