/** How a row gets to its new place. */
export enum RowAnimation {
  Move = 0,
  Opacity = 1,
  None = 2,
}

/** The ids of the rendered rows, and the index of the first one in the whole list. */
export type RowWindow = { ids: readonly string[]; firstIndex: number };

const ANCHOR_COUNT = 5;

/**
 * Returns by how many rows each row has moved down, or `-Infinity` for new ones. If the list was scrolled at the same
 * time, `scrolledBy` is the number of rows.
 */
export function diffRowOrder(previous: RowWindow, current: RowWindow, scrolledBy = 0) {
  const previousIndexes = new Map(previous.ids.map((id, i) => [id, previous.firstIndex + i]));
  const diffs = new Map<string, number>();
  current.ids.forEach((id, i) => {
    const previousIndex = previousIndexes.get(id);
    const diff = previousIndex === undefined ? -Infinity : current.firstIndex + i - previousIndex - scrolledBy;
    diffs.set(id, diff);
  });
  return diffs;
}

/**
 * Chooses the animation of each row. Usually, many rows move in one direction to make room for a few others. These few
 * fade in at their new places.
 */
export function pickRowAnimations(diffs: ReadonlyMap<string, number>) {
  const values = Array.from(diffs.values());
  const upCount = values.filter((diff) => diff < 0).length;
  const downCount = values.filter((diff) => diff > 0).length;

  function pick(diff: number) {
    if (diff === 0) return RowAnimation.None;
    if (diff === -Infinity) return RowAnimation.Opacity;
    const isInMinority = diff < 0 ? upCount <= downCount : downCount < upCount;
    return isInMinority ? RowAnimation.Opacity : RowAnimation.Move;
  }

  return new Map(Array.from(diffs, ([id, diff]) => [id, pick(diff)]));
}

/** Returns by how many rows the visible rows have moved down. `topIndex` is the index of the first visible one. */
export function findRowShift(previousIds: readonly string[], ids: readonly string[], topIndex: number) {
  const shifts = previousIds.slice(topIndex, topIndex + ANCHOR_COUNT).flatMap((id, i) => {
    const index = ids.indexOf(id);
    return index < 0 ? [] : [index - topIndex - i];
  });
  // The median is used, since one of these rows may have jumped to the top, while the others stay together.
  shifts.sort((a, b) => a - b);
  return shifts.length ? shifts[shifts.length >> 1] : 0;
}
