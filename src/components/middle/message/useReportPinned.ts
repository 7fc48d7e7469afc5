import { useDeferredEffect } from '../../../framework';
import type { ListContext } from '../messageList/listContext';

/** Reports when a pinned message is removed from the page, so that the header no longer counts it as visible. */
export function useReportPinned(
  messageId: number,
  isPinned: boolean | undefined,
  onPinnedIntersectionChange: ListContext['onPinnedIntersectionChange'],
) {
  useDeferredEffect(() => {
    if (!isPinned) return undefined;
    return () => onPinnedIntersectionChange({ viewportPinnedIdsToRemove: [messageId], isUnmount: true });
  }, [messageId, isPinned, onPinnedIntersectionChange]);
}
