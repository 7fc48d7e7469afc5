/**
 * Marks a longest subsequence of rising values among the accepted ones. If only the other
 * elements move, the fewest possible elements move.
 */
export function findLongestIncreasingRun(
  values: Int32Array,
  isAccepted: (value: number, index: number) => boolean,
): Uint8Array {
  const isMember = new Uint8Array(values.length);
  const previous = new Int32Array(values.length);
  // For each length, the index of the lowest value that ends a subsequence of that length. A
  // lower end leaves more room for further values.
  const ends: number[] = [];

  for (let i = 0; i < values.length; i++) {
    if (!isAccepted(values[i], i)) continue;

    let low = 0;
    let high = ends.length;
    if (high && values[ends[high - 1]] < values[i]) low = high;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (values[ends[middle]] < values[i]) low = middle + 1;
      else high = middle;
    }
    previous[i] = low ? ends[low - 1] : -1;
    ends[low] = i;
  }

  for (let i = ends.at(-1) ?? -1; i !== -1; i = previous[i]) isMember[i] = 1;
  return isMember;
}
