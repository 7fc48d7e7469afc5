import { useDeferredEffect, usePersistentRef, useRerender } from '../../framework';
import {
  addChatsCountCallback,
  addOrderedIdsCallback,
  addUnreadCountersCallback,
  getChatsCountByFolderId,
  getOrderedChatIds,
  getUnreadCountersByFolderId,
} from '../../global/folderManager';
import { EMPTY_LIST } from '../../shared/collections';
import type { NoneToVoid } from '../../shared/schedulers';

/**
 * The chats of a folder as they are shown. Nothing before they are loaded. Out of sight they stay as they are: with ten
 * folders, each message would move its chat in all of them.
 */
export function useFolderOrderedIds(folderId: number, isInSight = true) {
  const shownIdsRef = usePersistentRef<string[]>();
  shownIdsRef.current = useFollowedValue(
    () => (isInSight ? getOrderedChatIds(folderId) : shownIdsRef.current),
    (callback) => (isInSight ? addOrderedIdsCallback(folderId, callback) : undefined),
    [folderId, isInSight],
  );
  return shownIdsRef.current;
}

export function useFolderUnreadCounters() {
  return useFollowedValue(getUnreadCountersByFolderId, addUnreadCountersCallback);
}

export function useFolderChatsCount() {
  return useFollowedValue(getChatsCountByFolderId, addChatsCountCallback);
}

function useFollowedValue<Value>(
  read: () => Value,
  subscribe: (callback: NoneToVoid) => NoneToVoid | undefined,
  dependencies: readonly unknown[] = EMPTY_LIST,
) {
  const rerender = useRerender();
  const value = read();

  useDeferredEffect(() => {
    // It may have changed between the render and now.
    if (read() !== value) rerender();
    return subscribe(rerender);
  }, dependencies);

  return value;
}
