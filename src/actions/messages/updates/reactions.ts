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

/** While scrolling through a chat, many messages are seen in a short time. */
const RECOUNT_WAIT_MS = 1000;

const recountedChatIds = new Set<string>();

/**
 * Shows the chosen reactions until they are released, even if
 * updates of the message, which may be older, don't have them.
 */
export function holdOwnReactions(global: GlobalState, message: AppMessage, choice: UnconfirmedReactions): GlobalState {
  const held = selectTabRecord(global).unconfirmedReactions;
  const unconfirmedReactions = patch(held, { [getMessageKey(message)]: choice });
  return applyOwnReactions(writeTabState(global, { unconfirmedReactions }), message, choice.chosen);
}

/** Changes nothing if the user has chosen other reactions in the meantime. */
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

/** Returns the choice that is being saved, and the tab in which it was made. */
function selectHeldReactions(global: GlobalState, messageKey: string) {
  for (const { id: tabId, unconfirmedReactions = {} } of Object.values(global.byTabId)) {
    const choice = unconfirmedReactions[messageKey] as UnconfirmedReactions | undefined;
    if (choice) return { tabId, unconfirmedReactions, choice };
  }
  return undefined;
}

/** Reactions only count as unread if they are to the user's own messages. */
export function applyReactionsUpdate(
  global: GlobalState,
  chatId: string,
  messageId: number,
  toldReactions: AppReactions,
  isOutgoing: boolean,
  storedMessage: AppMessage | undefined,
): GlobalState {
  const key = getMessageKey({ chatId, id: messageId });
  const held = selectHeldReactions(global, key);
  if (held && !areSameReactions(getChosenReactions({ reactions: toldReactions }), held.choice.chosen)) {
    const { tabId, unconfirmedReactions, choice } = held;
    const disputed = patch(unconfirmedReactions, { [key]: { ...choice, isDisputed: true } });
    const marked = writeTabState(global, { unconfirmedReactions: disputed }, tabId);
    const reactions = replaceOwnReactions(global, chatId, toldReactions, choice.chosen);
    return applyReactions(marked, chatId, messageId, reactions, isOutgoing, storedMessage);
  }
  return applyReactions(global, chatId, messageId, toldReactions, isOutgoing, storedMessage);
}

function applyReactions(
  global: GlobalState,
  chatId: string,
  messageId: number,
  reactions: AppReactions,
  isOutgoing: boolean,
  storedMessage: AppMessage | undefined,
): GlobalState {
  const chat = selectChat(global, chatId);
  if (!chat || storedMessage?.isDeleting || valuesDeepEqual(storedMessage?.reactions, reactions)) return global;

  const newGlobal = updateChatMessage(global, chatId, messageId, { reactions });
  if (!isOutgoing) return newGlobal;

  const { unreadReactions = [], unreadReactionsCount } = chat;
  // The server's count may include this message, even if the list of such messages hasn't loaded.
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

/** If the message isn't loaded, only the server knows whether the chat's counter includes it. */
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

/**
 * Unlike `updateChatEntry` alone, also writes `unreadReactionsCount`. Records of a chat from the server may have an
 * outdated number, so these don't change it.
 */
export function updateChatKeepingUnreadReactions(
  global: GlobalState,
  chatId: string,
  changes: Partial<AppChat>,
): GlobalState {
  return updateChatEntry(global, chatId, changes, undefined, true);
}

/** Shows the message as if the user had chosen exactly these reactions. */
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
