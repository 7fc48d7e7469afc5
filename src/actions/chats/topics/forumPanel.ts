import { addActionHandler } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { writeTabState } from '../../../global/reducers';
import type { GlobalState } from '../../../global/types';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lists the topics of a forum beside the chats. */
    openForumPanel: { chatId: string; tabId?: number };
    closeForumPanel: { tabId?: number } | undefined;
  }
}

/** In every tab: the forum is one no longer, or none of the user's. */
export function closeForumPanels(global: GlobalState, actions: AppActions, chatId: string) {
  for (const { id: tabId, forumPanelChatId } of Object.values(global.byTabId)) {
    if (forumPanelChatId === chatId) actions.closeForumPanel({ tabId });
  }
}

// The panel begins below the header, where the people with stories stand.
addActionHandler('openForumPanel', (global, actions, { chatId, tabId }) => {
  actions.toggleStoryRibbon({ isShown: false, tabId });
  actions.toggleStoryRibbon({ isShown: false, isArchived: true, tabId });
  return writeTabState(global, { forumPanelChatId: chatId }, tabId);
});

addActionHandler('closeForumPanel', (global, _actions, payload) =>
  writeTabState(global, { forumPanelChatId: undefined }, payload?.tabId),
);
