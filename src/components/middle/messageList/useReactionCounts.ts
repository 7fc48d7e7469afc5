import { useRepeatingTimer } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectChatMessage } from '../../../global/selectors';

const INTERVAL_MS = 20_000;

/** Updates the reactions regularly, since servers don't report all of them in large groups. */
export function useReactionCounts(chatId: string, messageIds: readonly number[] | undefined, isActive: boolean) {
  useRepeatingTimer(
    () => {
      const ids = messageIds?.filter((id) => selectChatMessage(getGlobal(), chatId, id)?.reactions?.results.length);
      if (ids?.length) getActions().loadMessageReactions({ chatId, ids });
    },
    isActive ? INTERVAL_MS : undefined,
  );
}
