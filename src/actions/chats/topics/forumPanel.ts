import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Lists the topics of a forum beside the chats. */
    openForumPanel: { chatId: string; tabId?: number };
    closeForumPanel: { tabId?: number } | undefined;
  }
}

addActionHandler('openForumPanel', (global, _actions, { chatId, tabId }) =>
  writeTabState(global, { forumPanelChatId: chatId }, tabId),
);

addActionHandler('closeForumPanel', (global, _actions, payload) =>
  writeTabState(global, { forumPanelChatId: undefined }, payload?.tabId),
);
