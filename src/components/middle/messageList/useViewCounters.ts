/*
 * While active, picks the messages with a view count or comments info every 20 seconds and
 * requests them in one call.
 */
import { useRepeatingTimer } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectChatMessage, selectThreadInfo } from '../../../global/selectors';

const INTERVAL_MS = 20_000;

/** Regularly updates the numbers of views and comments of channel posts. */
export function useViewCounters(chatId: string, messageIds: readonly number[] | undefined, isActive: boolean) {
  useRepeatingTimer(
    () => {
      const global = getGlobal();
      // Only undefined rules out a view count, so a post with 0 views is still included.
      const ids = messageIds?.filter(
        (id) =>
          selectChatMessage(global, chatId, id)?.viewsCount !== undefined ||
          selectThreadInfo(global, chatId, id)?.isCommentsInfo,
      );
      if (ids?.length) getActions().loadMessageViews({ chatId, ids });
    },
    isActive ? INTERVAL_MS : undefined,
  );
}
