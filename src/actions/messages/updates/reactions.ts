import { showNewMessageNotification } from '../../../app/notifications';
import { getActions } from '../../../global';
import {
  applyChosenReactions,
  getChosenReactions,
  getMessageKey,
  hasUnreadReactions,
  isSameReaction,
} from '../../../global/helpers';
import { updateChatEntry, updateChatMessage, writeTabState } from '../../../global/reducers';
import { omitEntry, patch } from '../../../global/reducers/patch';
import { selectChat, selectChatMessage, selectSendAsPeer, selectTabRecord } from '../../../global/selectors';
import type { GlobalState, UnconfirmedReactions } from '../../../global/types';
import { valuesDeepEqual } from '../../../shared/equality';
import { scheduleAtTickEnd } from '../../../shared/schedulers';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppChat, AppMessage, AppReaction, AppReactions, AppUpdateOf } from '../../../shared/types';

/** Whoever looks through a chat sees many messages in a row. */
const RECOUNT_WAIT_MS = 1000;

const recountedChatIds = new Set<string>();

/** Shows a choice whatever the server tells of the message, which may be older. */
export function holdOwnReactions(global: GlobalState, message: AppMessage, choice: UnconfirmedReactions): GlobalState {
  const held = selectTabRecord(global).unconfirmedReactions;
  const unconfirmedReactions = patch(held, { [getMessageKey(message)]: choice });
  return applyOwnReactions(writeTabState(global, { unconfirmedReactions }), message, choice.chosen);
}

/** Changes nothing when something else was chosen meanwhile. */
export function releaseOwnReactions(
  global: GlobalState,
  message: AppMessage,
  choice: UnconfirmedReactions,
): GlobalState {
  const held = selectTabRecord(global)?.unconfirmedReactions;
  const key = getMessageKey(message);
  if (held?.[key]?.id !== choice.id) return global;
  return writeTabState(global, { unconfirmedReactions: omitEntry(held, key) });
}

function selectHeldReactions(global: GlobalState, messageKey: string) {
  for (const { unconfirmedReactions } of Object.values(global.byTabId)) {
    if (unconfirmedReactions?.[messageKey]) return unconfirmedReactions[messageKey].chosen;
  }
  return undefined;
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
  const chosen = selectHeldReactions(global, getMessageKey({ chatId, id: messageId }));
  const reactions =
    chosen && !areSameReactions(getChosenReactions({ reactions: toldReactions }), chosen)
      ? replaceOwnReactions(global, chatId, toldReactions, chosen)
      : toldReactions;
  if (!chat || storedMessage?.isDeleting || valuesDeepEqual(storedMessage?.reactions, reactions)) return global;

  const newGlobal = updateChatMessage(global, chatId, messageId, { reactions });
  if (!isOutgoing) return newGlobal;

  const { unreadReactions = [], unreadReactionsCount } = chat;
  // The server may have counted it before the ids of such messages were loaded.
  const wasUnread = unreadReactions.includes(messageId) || hasUnreadReactions(global, storedMessage?.reactions);
  const isUnread = hasUnreadReactions(global, reactions);
  if (isUnread && !wasUnread) {
    const message = selectChatMessage(newGlobal, chatId, messageId);
    if (message) scheduleAtTickEnd(() => void showNewMessageNotification({ message, isReaction: true }));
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

/** Whether a message that isn't here is among those that the chat counts, only the server knows. */
export function recountUnreadReactions(
  global: GlobalState,
  { chatId, id, reactions }: AppUpdateOf<'updateMessageReactions'>,
) {
  const { unreadReactions = [], unreadReactionsCount = 0 } = selectChat(global, chatId) ?? {};
  const mayBeCounted = unreadReactions.includes(id) || unreadReactionsCount > unreadReactions.length;
  if (recountedChatIds.has(chatId) || (!mayBeCounted && !hasUnreadReactions(global, reactions))) return;

  recountedChatIds.add(chatId);
  setTimeout(() => {
    recountedChatIds.delete(chatId);
    getActions().fetchUnreadReactions({ chatId });
  }, RECOUNT_WAIT_MS);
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
