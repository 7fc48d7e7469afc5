import { showNewMessageNotification } from '../../../app/notifications';
import {
  applyChosenReactions,
  getChosenReactions,
  getMessageKey,
  hasUnreadReactions,
  isSameReaction,
} from '../../../global/helpers';
import { updateChatEntry, updateChatMessage } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectSendAsPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { valuesDeepEqual } from '../../../shared/equality';
import { scheduleAtTickEnd } from '../../../shared/schedulers';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppChat, AppMessage, AppReaction, AppReactions } from '../../../shared/types';

/** What the user has just chosen, by the key of the message. */
const unconfirmedChoices = new Map<string, readonly AppReaction[]>();

/**
 * Shows a choice whatever the server tells of the message, which may be older, until it has answered to this very choice.
 * Returns what ends that, and says whether nothing else was chosen meanwhile.
 */
export function holdOwnReactions(message: AppMessage, chosen: readonly AppReaction[]) {
  const key = getMessageKey(message);
  unconfirmedChoices.set(key, chosen);
  return () => unconfirmedChoices.get(key) === chosen && unconfirmedChoices.delete(key);
}

/** Only reactions to own messages count as unread. */
export function applyReactionsUpdate(
  global: GlobalState,
  chatId: string,
  messageId: number,
  toldReactions: AppReactions,
  isOutgoing: boolean,
  storedMessage: AppMessage | undefined,
): GlobalState {
  const chat = selectChat(global, chatId);
  const chosen = unconfirmedChoices.get(getMessageKey({ chatId, id: messageId }));
  const reactions =
    chosen && !areSameReactions(getChosenReactions({ reactions: toldReactions }), chosen)
      ? replaceOwnReactions(global, chatId, toldReactions, chosen)
      : toldReactions;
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
  return updateChatMessage(global, chatId, id, { reactions: replaceOwnReactions(global, chatId, reactions, chosen) });
}

function replaceOwnReactions(
  global: GlobalState,
  chatId: string,
  reactions: AppReactions,
  chosen: readonly AppReaction[],
): AppReactions {
  const peerId = selectSendAsPeer(global, chatId)?.id ?? global.currentUserId!;
  const addedDate = serverNowSeconds();
  const others = (reactions.recentReactions ?? []).filter(
    (entry) => !entry.isOwn && entry.peerId !== global.currentUserId,
  );
  const own = chosen.map((reaction) => ({ peerId, reaction, addedDate, isOwn: true }));
  return {
    ...reactions,
    results: applyChosenReactions(reactions.results, chosen),
    recentReactions: [...own.reverse(), ...others],
  };
}

function areSameReactions(some: readonly AppReaction[], others: readonly AppReaction[]) {
  return some.length === others.length && some.every((reaction, index) => isSameReaction(reaction, others[index]));
}
