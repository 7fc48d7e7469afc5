import { sortedRangesOverlap } from '../../shared/collections';
import { memoizeByObject } from '../../shared/memoize';

/** Unites two ascending lists without duplicates. */
export function uniteAscending(a: readonly number[], b: readonly number[]): number[] {
  const result: number[] = [];
  let indexA = 0;
  let indexB = 0;

  while (indexA < a.length || indexB < b.length) {
    const isFromA = indexB >= b.length || a[indexA] <= b[indexB];
    const id = isFromA ? a[indexA++] : b[indexB++];
    if (result[result.length - 1] !== id) result.push(id);
  }

  return result;
}

/**
 * Adds a list of consecutive ids to the others. Lists that overlap
 * or touch are joined, and all are sorted by their first id.
 */
export function mergeIdLists(lists: readonly number[][], newList: number[]): number[][] {
  const merged: number[][] = [];
  let isNewListPlaced = false;

  for (const list of lists) {
    if (!list.length) continue;
    if (!isNewListPlaced && sortedRangesOverlap(list, newList)) {
      isNewListPlaced = true;
      merged.push(uniteAscending(list, newList));
    } else {
      merged.push(list);
    }
  }
  if (!isNewListPlaced) merged.push(newList);

  merged.sort((a, b) => a[0] - b[0]);

  const joined = [merged[0]];
  for (const list of merged.slice(1)) {
    const previous = joined[joined.length - 1];
    if (previous[previous.length - 1] >= list[0] - 1) {
      joined[joined.length - 1] = uniteAscending(previous, list);
    } else {
      joined.push(list);
    }
  }
  return joined;
}

/** Consecutive ids also count as joined, because there can be no message between 7 and 8. */
export function areRunsJoined(a: readonly number[], b: readonly number[]) {
  return a[0] <= Math.floor(b[b.length - 1]) + 1 && b[0] <= Math.floor(a[a.length - 1]) + 1;
}

/** Sorts in place. */
export function sortIdsAsc(ids: number[]) {
  return ids.sort((a, b) => a - b);
}

/** Sorts in place. */
export function sortIdsDesc(ids: number[]) {
  return ids.sort((a, b) => b - a);
}

const toSet = memoizeByObject((ids: readonly unknown[]) => new Set(ids));

/** For long lists that are searched often. The first search in a list creates an index. */
export function hasId<Id>(ids: readonly Id[] | undefined, id: Id) {
  return Boolean(ids && toSet(ids).has(id));
}
