/*
 * Reads which messages are selected in a tab and which messages belong to an album. The selection
 * is kept per tab, whereas albums are found through an index from groupedId to message ids, built
 * once for a chat's record of messages. The check for a selected album combines both.
 */
import { EMPTY_LIST } from '../../shared/collections';
import { memoizeByObject } from '../../shared/memoize';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import type { GlobalState } from '../types';
import { selectChatMessage, selectChatMessages, selectChatScheduledMessages } from './messages';
import { selectTabRecord } from './tabs';

export function selectIsInSelectMode(global: GlobalState, tabId = readCurrentTabId()) {
  // The presence of the object counts, so a selection without ids is still select mode.
  return Boolean(selectTabRecord(global, tabId)?.selectedMessages);
}

export function selectIsMessageSelected(global: GlobalState, messageId: number, tabId = readCurrentTabId()) {
  return Boolean(selectTabRecord(global, tabId)?.selectedMessages?.messageIds.includes(messageId));
}

export function selectSelectedMessagesCount(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.selectedMessages?.messageIds.length ?? 0;
}

/** Finds the album among the sent and the scheduled messages. */
export function selectMessageIdsByGroupId(global: GlobalState, chatId: string, groupedId: string): readonly number[] {
  const sent = selectChatMessages(global, chatId);
  const scheduled = selectChatScheduledMessages(global, chatId);
  // Scheduled messages are indexed only if the sent ones lack the album. The shared empty list
  // keeps the result identical between calls.
  return (
    (sent && indexAlbums(sent).get(groupedId)) ?? (scheduled && indexAlbums(scheduled).get(groupedId)) ?? EMPTY_LIST
  );
}

// Memoized, because every message of an album calls this.
const indexAlbums = memoizeByObject((messagesById: Record<number, AppMessage>) => {
  // Object.values visits integer keys in ascending order, so messages stored as 2 and 1 give [1,
  // 2].
  const idsByGroupId = new Map<string, number[]>();
  for (const { id, groupedId } of Object.values(messagesById)) {
    if (!groupedId) continue;
    const ids = idsByGroupId.get(groupedId);
    if (ids) ids.push(id);
    else idsByGroupId.set(groupedId, [id]);
  }
  return idsByGroupId;
});

/** Returns the ids that the messages of a forwarded album have in their original chat. */
export function selectForwardedMessageIdsByGroupId(global: GlobalState, chatId: string, groupedId: string) {
  // Messages without a forwarded id add an empty list, which flatMap drops, so the result can be
  // shorter than the album.
  return selectMessageIdsByGroupId(global, chatId, groupedId).flatMap(
    (id) => selectChatMessage(global, chatId, id)?.forwardInfo?.fromMessageId ?? [],
  );
}

export function selectIsDocumentGroupSelected(
  global: GlobalState,
  chatId: string,
  groupedId: string,
  tabId = readCurrentTabId(),
) {
  const selectedIds = selectTabRecord(global, tabId)?.selectedMessages?.messageIds;
  if (!selectedIds) return false;

  const albumIds = selectMessageIdsByGroupId(global, chatId, groupedId);
  // Calling every on an empty list gives true, hence the check of the length. With only message 1
  // selected, the album [1, 2] is not.
  return albumIds.length > 0 && albumIds.every((id) => selectedIds.includes(id));
}
