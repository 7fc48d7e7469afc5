/** How a row shows that it has another place than before. */
export enum RowAnimation {
  Move = 0,
  Opacity = 1,
  None = 2,
}

/** The ids of the rows that are rendered, and where the first of them stands in the whole list. */
export type RowWindow = { ids: readonly string[]; firstIndex: number };

const ANCHOR_COUNT = 5;

/**
 * How many rows each one has moved down, and minus infinity for those that were not there. The list may have been
 * scrolled along by as many rows as `scrolledBy` says.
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

/** Most rows go one way to make room for a few that go the other way: those few appear in their new places. */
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

/** How many rows further down those stand now that the user had in view, from `topIndex` on. */
export function findRowShift(previousIds: readonly string[], ids: readonly string[], topIndex: number) {
  const shifts = previousIds.slice(topIndex, topIndex + ANCHOR_COUNT).flatMap((id, i) => {
    const index = ids.indexOf(id);
    return index < 0 ? [] : [index - topIndex - i];
  });
  // One of them may itself have gone to the top; the others stay together.
  shifts.sort((a, b) => a - b);
  return shifts.length ? shifts[shifts.length >> 1] : 0;
}
