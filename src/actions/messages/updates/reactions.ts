import { showNewMessageNotification } from '../../../app/notifications';
import { applyChosenReactions, hasUnreadReactions } from '../../../global/helpers';
import { updateChatEntry, updateChatMessage } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectSendAsPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { valuesDeepEqual } from '../../../shared/equality';
import { scheduleAtTickEnd } from '../../../shared/schedulers';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppChat, AppMessage, AppReaction, AppReactions } from '../../../shared/types';

/** Only reactions to own messages count as unread. */
export function applyReactionsUpdate(
  global: GlobalState,
  chatId: string,
  messageId: number,
  reactions: AppReactions,
  isOutgoing: boolean,
  storedMessage: AppMessage | undefined,
): GlobalState {
  const chat = selectChat(global, chatId);
  if (!chat || valuesDeepEqual(storedMessage?.reactions, reactions)) return global;

  const newGlobal = updateChatMessage(global, chatId, messageId, { reactions });
  if (!isOutgoing) return newGlobal;

  const { unreadReactions = [], unreadReactionsCount } = chat;
  const wasUnread = unreadReactions.includes(messageId);
  const isUnread = hasUnreadReactions(global, reactions);
  if (isUnread && !wasUnread) {
    const message = selectChatMessage(newGlobal, chatId, messageId);
    if (message) scheduleAtTickEnd(() => void showNewMessageNotification({ chat, message, isReaction: true }));
    return updateChatKeepingUnreadReactions(newGlobal, chatId, {
      unreadReactionsCount: (unreadReactionsCount ?? 0) + 1,
      unreadReactions: [...unreadReactions, messageId],
    });
  }
  if (!isUnread && wasUnread) {
    return updateChatKeepingUnreadReactions(newGlobal, chatId, {
      unreadReactionsCount: (unreadReactionsCount ?? 1) - 1,
      unreadReactions: unreadReactions.filter((id) => id !== messageId),
    });
  }
  return newGlobal;
}

/** Writes the counter as well, which a chat record from the server may not change. */
export function updateChatKeepingUnreadReactions(
  global: GlobalState,
  chatId: string,
  changes: Partial<AppChat>,
): GlobalState {
  return updateChatEntry(global, chatId, changes, undefined, true);
}

/** Shows the message as if the user had chosen just these reactions. */
export function applyOwnReactions(global: GlobalState, message: AppMessage, chosen: readonly AppReaction[]) {
  const { chatId, id, reactions = { results: [] } } = message;
  const peerId = selectSendAsPeer(global, chatId)?.id ?? global.currentUserId!;
  const addedDate = serverNowSeconds();
  const others = (reactions.recentReactions ?? []).filter(
    (entry) => !entry.isOwn && entry.peerId !== global.currentUserId,
  );
  const own = chosen.map((reaction) => ({ peerId, reaction, addedDate, isOwn: true }));
  return updateChatMessage(global, chatId, id, {
    reactions: {
      ...reactions,
      results: applyChosenReactions(reactions.results, chosen),
      recentReactions: [...own.reverse(), ...others],
    },
  });
}
