/*
 * Stores the width of the left column once for all tabs, and whether it is shown separately for
 * each tab.
 */
import { isMobileLayoutNow, isTabletLayoutNow } from '../../framework';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleLeftColumn: { tabId?: number } | undefined;
    /** In px. */
    setLeftColumnWidth: { leftColumnWidth: number };
    resetLeftColumnWidth: undefined;
  }
}

addActionHandler('setLeftColumnWidth', (global, _actions, { leftColumnWidth }) => ({ ...global, leftColumnWidth }));

// Undefined stands for no chosen width. The width that applies then isn't decided here.
addActionHandler('resetLeftColumnWidth', (global) => ({ ...global, leftColumnWidth: undefined }));

addActionHandler('toggleLeftColumn', (global, _actions, payload) => {
  const tabId = payload?.tabId;
  const tab = selectTabRecord(global, tabId);
  return tab && writeTabState(global, { isLeftColumnShown: !tab.isLeftColumnShown }, tabId);
});

// In narrow windows, an open chat covers the chat list. The list returns when the chat is closed.
addActionHandler('processOpenChatOrThread', (global, _actions, { tabId }) => {
  const tab = selectTabRecord(global, tabId);
  // In wide windows, opening a chat leaves the column as the user has set it.
  if (!tab || !(isMobileLayoutNow() || isTabletLayoutNow())) return undefined;
  // One open message list hides the column, and an empty array shows it again.
  return writeTabState(global, { isLeftColumnShown: !tab.messageLists.length }, tabId);
});
