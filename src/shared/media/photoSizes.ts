/** From the largest to the smallest. If a size is missing, the next smaller one is used. `u` and `v` are videos. */
const SIZE_TYPES = ['u', 'v', 'w', 'y', 'd', 'x', 'c', 'm', 'b', 'a', 's', 'f'] as const;

/** `z` stands for the largest available size. */
export type SizeType = (typeof SIZE_TYPES)[number] | 'z';

/** Finds the file that is loaded when this size of a picture is wanted. */
export function chooseSize<Size extends object>(sizes: readonly Size[], wanted: SizeType): Size | undefined {
  const firstPlace = wanted === 'z' ? 0 : SIZE_TYPES.indexOf(wanted);
  for (const type of SIZE_TYPES.slice(firstPlace)) {
    const size = sizes.find((candidate) => 'type' in candidate && candidate.type === type);
    if (size) return size;
  }
  return undefined;
}
