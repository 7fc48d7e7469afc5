/*
 * Opens and closes the management of the current chat and stores related requests of the tab. The
 * three management actions share `updateOpenManagement`, which finds the chat, lets a callback
 * derive the new state from the old one, and clears whatever would cover the management when it is
 * active. The remaining actions write single fields of the tab's state.
 */
import { addActionHandler } from '../../global';
import { closeLocalTextSearch, updateManagement, writeTabState } from '../../global/reducers';
import { selectCurrentMessageList, selectCurrentTextSearch, selectManagement } from '../../global/selectors';
import type { GlobalState, ManagementState } from '../../global/types';
import type { ManagementScreens, NewChatMembersProgress } from '../../shared/enums';

/** The column next to the open chat. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleManagement: { force?: boolean; tabId?: number } | undefined;
    closeManagement: { tabId?: number } | undefined;
    /** Opens this management screen. Without `screen`, removes the request. */
    requestNextManagementScreen: { screen?: ManagementScreens; tabId?: number } | undefined;
    resetNextProfileTab: { tabId?: number } | undefined;
    setNewChatMembersDialogState: { newChatMembersProgress: NewChatMembersProgress; tabId?: number };
  }
}

// Without `force`, the state is reversed. A chat that has no management state yet counts as
// closed, so the first toggle opens it.
addActionHandler('toggleManagement', (global, _actions, payload) =>
  updateOpenManagement(global, ({ isActive } = {}) => ({ isActive: payload?.force ?? !isActive }), payload?.tabId),
);

addActionHandler('closeManagement', (global, _actions, payload) =>
  updateOpenManagement(global, () => ({ isActive: false }), payload?.tabId),
);

// Activates the management even without a screen; `nextScreen` is then written as undefined.
addActionHandler('requestNextManagementScreen', (global, _actions, payload) =>
  updateOpenManagement(global, () => ({ isActive: true, nextScreen: payload?.screen }), payload?.tabId),
);

/**
 * Returns undefined if no chat is open, so nothing is changed then.
 */
function updateOpenManagement(
  global: GlobalState,
  change: (management?: ManagementState) => ManagementState,
  tabId?: number,
) {
  const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
  // The thread id -1 passes this check, because only 0 and a missing id are falsy.
  if (!chatId || !threadId) return undefined;
  const management = change(selectManagement(global, chatId, tabId));
  const newGlobal = updateManagement(global, chatId, management, tabId);
  // Closing ends here and leaves a search and poll results as they are.
  if (!management.isActive) return newGlobal;
  // A search and the results of a poll would cover the management.
  const isSearching = selectCurrentTextSearch(global, tabId);
  // Continues from `newGlobal`, as continuing from `global` would lose the management state just
  // written.
  const withoutSearch = isSearching ? closeLocalTextSearch(newGlobal, chatId, threadId, tabId) : newGlobal;
  return writeTabState(withoutSearch, { pollResults: {} }, tabId);
}

addActionHandler('resetNextProfileTab', (global, _actions, payload) =>
  selectCurrentMessageList(global, payload?.tabId)
    ? writeTabState(global, { nextProfileTab: undefined }, payload?.tabId)
    : undefined,
);

addActionHandler('setNewChatMembersDialogState', (global, _actions, { newChatMembersProgress, tabId }) =>
  writeTabState(global, { newChatMembersProgress }, tabId),
);
