import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the topics of a forum next to the chat list. */
    openForumPanel: { chatId: string; tabId?: number };
    closeForumPanel: { tabId?: number } | undefined;
  }
}

// Closes the stories above the chat list, because the panel would overlap them.
addActionHandler('openForumPanel', (global, actions, { chatId, tabId }) => {
  actions.toggleStoryRibbon({ isShown: false, tabId });
  actions.toggleStoryRibbon({ isShown: false, isArchived: true, tabId });
  return writeTabState(global, { forumPanelChatId: chatId }, tabId);
});

addActionHandler('closeForumPanel', (global, _actions, payload) =>
  writeTabState(global, { forumPanelChatId: undefined }, payload?.tabId),
);
