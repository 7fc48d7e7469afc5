/*
 * Builds the next state for a chat the user has left and returns it, so that storing it is up to
 * the caller. The checks read the state that was passed in, while the changes for the tabs add up
 * in a second one.
 */
import { updateManagement, writeTabState } from '../../global/reducers';
import { selectIsChatOpen, selectManagement } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { NewChatMembersProgress } from '../../shared/enums';

/** Closes panels that are only for members, in all tabs, after the user has left the chat. */
export function closeMemberPanels(global: GlobalState, chatId: string): GlobalState {
  let newGlobal = global;
  for (const { id: tabId, forumPanelChatId } of Object.values(global.byTabId)) {
    if (forumPanelChatId === chatId) newGlobal = writeTabState(newGlobal, { forumPanelChatId: undefined }, tabId);
    // The forum panel can show the chat in a tab where another one is open, so it is handled
    // before this check.
    if (!selectIsChatOpen(global, chatId, tabId)) continue;

    const closed = {
      createTopicPanel: undefined,
      editTopicPanel: undefined,
      newChatMembersProgress: NewChatMembersProgress.Closed,
    };
    newGlobal = writeTabState(newGlobal, closed, tabId);
    if (selectManagement(global, chatId, tabId)?.isActive) {
      newGlobal = updateManagement(newGlobal, chatId, { isActive: false }, tabId);
    }
  }
  return newGlobal;
}
