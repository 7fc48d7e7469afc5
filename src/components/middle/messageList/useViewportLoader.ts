import { useDebouncedFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { MessageListEntry } from '../../../global/types';
import type { LoadMoreDirection } from '../../../shared/enums';

const LOAD_INTERVAL_MS = 1000;

/** One limit for each state of the list: with a common one, fast scrolling would stop at the edge. */
export function useViewportLoader(
  thread: Pick<MessageListEntry, 'chatId' | 'threadId'>,
  direction: LoadMoreDirection,
  messageIds: readonly number[] | undefined,
) {
  return useDebouncedFunction(
    () => getActions().loadViewportMessages({ ...thread, direction }),
    [direction, messageIds],
    LOAD_INTERVAL_MS,
    false,
    true,
  );
}
