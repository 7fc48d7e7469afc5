import { useDeferredEffect } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectIsCurrentUser } from '../../../global/selectors';
import type { AppMessage } from '../../../shared/types';

/** Tells the sender that the user has played a voice message or round video. */
export function useMarkHeard({ id, chatId, isOutgoing, isMediaUnread }: AppMessage, isHeard: boolean) {
  useDeferredEffect(() => {
    if (!isHeard || !isMediaUnread) return;
    // Own messages are marked when another person has played them.
    if (isOutgoing && !selectIsCurrentUser(getGlobal(), chatId)) return;
    getActions().markMessagesRead({ chatId, messageIds: [id] });
  }, [isHeard, isMediaUnread]);
}
