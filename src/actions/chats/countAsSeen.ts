/*
 * Lowers a chat's counters of unseen mentions and reactions, and removes the unread flag from the
 * reactions themselves. Both exported functions return a new state and share `markReactionsSeen`
 * for the messages. One handles a list of ids and subtracts, the other handles the loaded messages
 * and clears the chat's reaction fields outright.
 */
import { hasUnreadReactions } from '../../global/helpers';
import { updateEachChatMessage } from '../../global/reducers';
import { selectChat, selectChatMessages } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { AppMessage } from '../../shared/types';
import { updateChatKeepingUnreadReactions } from '../messages/updates/reactions';

/** Marks the mentions and reactions of these messages as seen, and updates the chat's counters. */
export function countAsSeen(global: GlobalState, chatId: string, ids: readonly number[]) {
  // The ids should be free of duplicates, because each occurrence is counted below.
  const chat = selectChat(global, chatId);
  if (!chat) return global;

  // If no messages are loaded, this is empty and every id lowers both counters.
  const messages: Record<number, AppMessage | undefined> = selectChatMessages(global, chatId) ?? {};
  const { unreadMentions, unreadReactions, unreadMentionsCount, unreadReactionsCount } = chat;
  const seenIds = new Set(ids);
  // A message that isn't loaded may have had a mention or reactions that are included in the count.
  const mentionsCount = ids.filter((id) => !messages[id] || messages[id].hasUnreadMention).length;
  // Counted before `markReactionsSeen` removes the flags that this check reads.
  const reactionsCount = ids.filter(
    (id) => !messages[id] || unreadReactions?.includes(id) || hasUnreadReactions(global, messages[id].reactions),
  ).length;

  const changes = {
    unreadMentionsCount: lower(unreadMentionsCount, mentionsCount),
    unreadReactionsCount: lower(unreadReactionsCount, reactionsCount),
    unreadMentions: unreadMentions?.filter((id) => !seenIds.has(id)),
    unreadReactions: unreadReactions?.filter((id) => !seenIds.has(id)),
  };
  return markReactionsSeen(updateChatKeepingUnreadReactions(global, chatId, changes), chatId, ids);
}

function lower(count = 0, difference: number) {
  // With a count of 5 and 2 seen messages, 3 remain. With a count of 1 and 2 seen, the result is
  // -1, which becomes 0 and is then stored as undefined, the same as a chat without a counter.
  return Math.max(count - difference, 0) || undefined;
}

function markReactionsSeen(global: GlobalState, chatId: string, ids: readonly number[]) {
  const byId: Record<number, AppMessage | undefined> = selectChatMessages(global, chatId) ?? {};
  const changesById = new Map<number, Partial<AppMessage>>();
  for (const id of ids) {
    const message = byId[id];
    // Messages without unread reactions get no entry in the map, so no change is requested for
    // them.
    if (!message?.reactions || !hasUnreadReactions(global, message.reactions)) continue;
    // Entries are copied, since the old state still refers to the originals.
    const recentReactions = message.reactions.recentReactions?.map((entry) => ({ ...entry, isUnread: undefined }));
    changesById.set(id, { reactions: { ...message.reactions, recentReactions } });
  }
  return updateEachChatMessage(global, chatId, changesById);
}

/** Called when the server reports that the user has seen all reactions. */
export function clearUnreadReactions(global: GlobalState, chatId: string): GlobalState {
  // Object keys are strings, but the map of changes is keyed by numbers.
  const messageIds = Object.keys(selectChatMessages(global, chatId) ?? {}).map(Number);
  const newGlobal = markReactionsSeen(global, chatId, messageIds);
  const nothingUnread = { unreadReactionsCount: undefined, unreadReactions: undefined };
  return updateChatKeepingUnreadReactions(newGlobal, chatId, nothingUnread);
}
