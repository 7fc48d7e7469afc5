import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lists the topics of a forum beside the chats. */
    openForumPanel: { chatId: string; tabId?: number };
    closeForumPanel: { tabId?: number } | undefined;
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
