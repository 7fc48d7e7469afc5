import { clampValue } from '../../../shared/numbers';

/** Returns the new order after a row was moved by `offset` places, but not above `firstPlace`. */
export function moveRow<Id>(ids: readonly Id[], id: Id, offset: number, firstPlace = 0) {
  const index = ids.indexOf(id);
  const newIndex = clampValue(index + offset, firstPlace, ids.length - 1);
  return ids.toSpliced(index, 1).toSpliced(newIndex, 0, id);
}
