const MIN_POINTS = 6;
/** Where a line comes back to its beginning, no point of it lies farther from it than another. */
const CLOSED_DISTANCE = 2 ** -22;

/**
 * Leaves out the points that nobody would miss: those closer to the line without them than the tolerance. Takes x and y
 * in turns and gives the indexes of the points that stay.
 */
export function simplifyLine(coordinates: Float64Array, tolerance: number): number[] {
  const count = coordinates.length / 2;
  const indexes = Array.from({ length: count }, (_, index) => index);
  if (count < MIN_POINTS) return indexes;

  const minDistance = tolerance ** 2;
  const importances = new Float64Array(count);
  const segments = [0, count - 1, Number.POSITIVE_INFINITY];
  while (segments.length) {
    const parentDistance = segments.pop()!;
    const end = segments.pop()!;
    const start = segments.pop()!;
    const [farthest, distance] = findFarthest(coordinates, start, end, parentDistance);
    importances[farthest] = distance;
    if (distance <= minDistance) continue;

    if (farthest - start > 1) segments.push(start, farthest, distance);
    if (end - farthest > 1) segments.push(farthest, end, distance);
  }
  return indexes.filter((index) => index === 0 || index === count - 1 || importances[index] >= minDistance);
}

/** With the square of its distance. */
function findFarthest(
  coordinates: Float64Array,
  start: number,
  end: number,
  parentDistance: number,
): [index: number, distance: number] {
  const startX = coordinates[start * 2];
  const startY = coordinates[start * 2 + 1];
  const dx = coordinates[end * 2] - startX;
  const dy = coordinates[end * 2 + 1] - startY;
  if (Math.abs(dx) <= CLOSED_DISTANCE && Math.abs(dy) <= CLOSED_DISTANCE) return [(start + end) >> 1, parentDistance];

  const squaredLength = dx * dx + dy * dy;
  let farthest = start + 1;
  let maxDistance = -1;
  for (let i = start + 1; i < end; i++) {
    const x = coordinates[i * 2] - startX;
    const y = coordinates[i * 2 + 1] - startY;
    const part = Math.max(0, Math.min(1, (x * dx + y * dy) / squaredLength));
    const distance = (x - part * dx) ** 2 + (y - part * dy) ** 2;
    if (distance > maxDistance) {
      maxDistance = distance;
      farthest = i;
    }
  }
  return [farthest, maxDistance];
}
