import { type Ref, useMemo, usePersistentRef } from '../../../framework';
import { orderByWriting } from '../../../global/helpers';
import { arraysEqual } from '../../../shared/collections';
import type { AppMessage } from '../../../shared/types';
import { groupMessages } from './groupMessages';

type MessagesById = Record<number, AppMessage>;

type GroupOptions = {
  messageIds: readonly number[] | undefined;
  messagesById: MessagesById | undefined;
  /** In which order they stand, when it is not that of the ids in the list. */
  sortedBy?: 'id' | 'date';
  /** The message that the thread hangs on. */
  topMessageId: number | undefined;
  isChatWithSelf: boolean;
  dividerBeforeIdRef: Ref<number | undefined>;
};

/** The ids in the order in which their messages were written. The same list while that stays: much depends on it. */
export function useOrderedIds(ids: readonly number[] | undefined, messagesById: MessagesById | undefined) {
  const orderedRef = usePersistentRef<readonly number[]>();
  const ordered = ids && messagesById ? orderByWriting(ids, messagesById) : ids;
  if (!ordered || !orderedRef.current || !arraysEqual(orderedRef.current, ordered)) orderedRef.current = ordered;
  return orderedRef.current;
}

/** The messages as the list shows them. Nothing before there are any. */
export function useMessageGroups({
  messageIds,
  messagesById,
  sortedBy,
  topMessageId,
  isChatWithSelf,
  dividerBeforeIdRef,
}: GroupOptions) {
  return useMemo(() => {
    if (!messageIds || !messagesById) return undefined;

    const messages = messageIds.flatMap((id) => (messagesById[id] as AppMessage | undefined) ?? []);
    if (!messages.length) return undefined;

    if (sortedBy) messages.sort((a, b) => (sortedBy === 'date' && a.date - b.date) || a.id - b.id);
    return groupMessages(messages, dividerBeforeIdRef.current, topMessageId, isChatWithSelf);
  }, [messageIds, messagesById, sortedBy, topMessageId, isChatWithSelf]);
}
