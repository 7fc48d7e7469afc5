import { useDebouncedFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { MessageListEntry } from '../../../global/types';
import type { LoadMoreDirection } from '../../../shared/enums';

const LOAD_INTERVAL_MS = 1000;

/**
 * Returns a function that loads messages. Its rate is limited for each state of the list. With a common limit, fast
 * scrolling would stop at the end of the loaded messages.
 */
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
