import { useDeferredEffect, useRerender } from '../../framework';
import {
  addChatsCountCallback,
  addOrderedIdsCallback,
  addUnreadCountersCallback,
  getChatsCountByFolderId,
  getOrderedChatIds,
  getUnreadCountersByFolderId,
} from '../../global/folderManager';
import type { NoneToVoid } from '../../shared/schedulers';

/** The chats of a folder as they are shown. Nothing before they are loaded. */
export function useFolderOrderedIds(folderId: number) {
  return useFollowedValue(
    () => getOrderedChatIds(folderId),
    (callback) => addOrderedIdsCallback(folderId, callback),
    folderId,
  );
}

export function useFolderUnreadCounters() {
  return useFollowedValue(getUnreadCountersByFolderId, addUnreadCountersCallback);
}

export function useFolderChatsCount() {
  return useFollowedValue(getChatsCountByFolderId, addChatsCountCallback);
}

function useFollowedValue<Value>(read: () => Value, subscribe: (callback: NoneToVoid) => NoneToVoid, key?: number) {
  const rerender = useRerender();
  const value = read();

  useDeferredEffect(() => {
    // It may have changed between the render and now.
    if (read() !== value) rerender();
    return subscribe(rerender);
  }, [key]);

  return value;
}
