import { useDeferredEffect } from '../../../framework';
import type { ListContext } from '../messageList/listContext';

/** The header forgets a pinned message that is not on the page any more. */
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
