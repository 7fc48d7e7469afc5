import { clampValue } from '../../../shared/numbers';

/** The order after a folder was moved by some places. Without premium the list of all chats stays the first. */
export function moveFolder(ids: readonly number[], id: number, offset: number, isPremium: boolean) {
  const index = ids.indexOf(id);
  const newIndex = clampValue(index + offset, isPremium ? 0 : 1, ids.length - 1);
  return ids.toSpliced(index, 1).toSpliced(newIndex, 0, id);
}
