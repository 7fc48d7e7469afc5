/*
 * Reads the state of a single tab out of the global state. Each selector finds the tab's record
 * through `selectTabRecord` and takes the current tab if no id is given. With the id of a closed
 * tab nothing throws: the result is undefined or a plain boolean.
 */
import { readCurrentTabId } from '../currentTabId';
import type { GlobalState, TabState } from '../types';

/** The record of this page's own tab always exists. Other tabs may have been closed. */
export function selectTabRecord(global: GlobalState): TabState;
export function selectTabRecord(global: GlobalState, tabId: number | undefined): TabState | undefined;
export function selectTabRecord(global: GlobalState, tabId = readCurrentTabId()): TabState | undefined {
  return global.byTabId[tabId];
}

export function selectIsMediaViewerOpen(global: GlobalState, tabId = readCurrentTabId()) {
  const { mediaId, avatarOwnerId } = selectTabRecord(global, tabId)?.mediaViewer ?? {};
  return Boolean(mediaId || avatarOwnerId);
}

export function selectIsReactionPickerOpen(global: GlobalState, tabId = readCurrentTabId()) {
  // The picker counts as open only while it has a position. Other data left in `reactionPicker`
  // doesn't keep it open.
  return Boolean(selectTabRecord(global, tabId)?.reactionPicker?.position);
}

export function selectStickerSearch(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.stickerSearch;
}

export function selectGifSearch(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.gifSearch;
}

export function selectGlobalSearch(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.globalSearch;
}

export function selectGlobalSearchQuery(global: GlobalState, tabId = readCurrentTabId()) {
  return selectTabRecord(global, tabId)?.globalSearch.query;
}

/** The global search covers the forum panel until the search starts to close. */
export function selectIsForumPanelOpen(global: GlobalState, tabId = readCurrentTabId()) {
  const { forumPanelChatId, globalSearch } = selectTabRecord(global, tabId) ?? {};
  // The query is compared with undefined because an empty one still means that the search is open.
  // With a forum chat set and the query '', the result is false until `isClosing` is set.
  return Boolean(forumPanelChatId && (globalSearch?.query === undefined || globalSearch.isClosing));
}

export function selectIsForumPanelClosed(global: GlobalState, tabId = readCurrentTabId()) {
  // Also true for a tab that has no record.
  return !selectIsForumPanelOpen(global, tabId);
}

export function selectRequestedDraft(global: GlobalState, chatId: string, tabId = readCurrentTabId()) {
  const draft = selectTabRecord(global, tabId)?.requestedDraft;
  // A draft requested for another chat is ignored here but stays in the tab's record.
  return draft?.chatId === chatId ? draft : undefined;
}
