import { useToday } from '../../../app/hooks/useToday';
import { type Ref, useMemo, usePersistentRef } from '../../../framework';
import { orderByWriting } from '../../../global/helpers';
import { arraysEqual } from '../../../shared/collections';
import type { AppMessage } from '../../../shared/types';
import { groupMessages } from './groupMessages';

type MessagesById = Record<number, AppMessage>;

type GroupOptions = {
  messageIds: readonly number[] | undefined;
  messagesById: MessagesById | undefined;
  /** The order of the messages, if it differs from that of the ids. */
  sortedBy?: 'id' | 'date';
  /** The first message of the open thread. */
  topMessageId: number | undefined;
  isChatWithSelf: boolean;
  dividerBeforeIdRef: Ref<number | undefined>;
};

/**
 * Returns the ids in the order in which the messages were written. The array only changes together with the order,
 * since many hooks depend on it.
 */
export function useOrderedIds(ids: readonly number[] | undefined, messagesById: MessagesById | undefined) {
  const orderedRef = usePersistentRef<readonly number[]>();
  const ordered = ids && messagesById ? orderByWriting(ids, messagesById) : ids;
  if (!ordered || !orderedRef.current || !arraysEqual(orderedRef.current, ordered)) orderedRef.current = ordered;
  return orderedRef.current;
}

/** Returns the messages in the groups that the list shows. Undefined until messages are loaded. */
export function useMessageGroups({
  messageIds,
  messagesById,
  sortedBy,
  topMessageId,
  isChatWithSelf,
  dividerBeforeIdRef,
}: GroupOptions) {
  const today = useToday();
  return useMemo(() => {
    if (!messageIds || !messagesById) return undefined;

    const messages = messageIds.flatMap((id) => (messagesById[id] as AppMessage | undefined) ?? []);
    if (!messages.length) return undefined;

    if (sortedBy) messages.sort((a, b) => (sortedBy === 'date' && a.date - b.date) || a.id - b.id);
    return groupMessages(messages, dividerBeforeIdRef.current, topMessageId, isChatWithSelf);
  }, [messageIds, messagesById, sortedBy, topMessageId, isChatWithSelf, today]);
}
