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
 * Returns the ids of a folder's chats in the order of the list, or nothing until they
 * have loaded. While the folder isn't visible, its list stays unchanged. Otherwise,
 * each message would cause a render for every folder that contains the chat.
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
    // The value may have changed since the render.
    if (read() !== value) rerender();
    return subscribe(rerender);
  }, dependencies);

  return value;
}
