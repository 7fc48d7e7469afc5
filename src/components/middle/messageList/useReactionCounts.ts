import { useRepeatingTimer } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectChatMessage } from '../../../global/selectors';

const INTERVAL_MS = 20_000;

/** In large groups the servers don't tell of every reaction. */
export function useReactionCounts(chatId: string, messageIds: readonly number[] | undefined, isActive: boolean) {
  useRepeatingTimer(
    () => {
      const ids = messageIds?.filter((id) => selectChatMessage(getGlobal(), chatId, id)?.reactions?.results.length);
      if (ids?.length) getActions().loadMessageReactions({ chatId, ids });
    },
    isActive ? INTERVAL_MS : undefined,
  );
}
