import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import type { ChatDialogRequest } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Opens a dialog about a chat. It is independent of the chat's row, which may disappear while the dialog is open.
     */
    openChatDialog: ChatDialogRequest & { tabId?: number };
    closeChatDialog: { tabId?: number } | undefined;
  }
}

addActionHandler('openChatDialog', (global, _actions, { tabId, ...chatDialog }) =>
  writeTabState(global, { chatDialog }, tabId),
);

addActionHandler('closeChatDialog', (global, _actions, payload) =>
  writeTabState(global, { chatDialog: undefined }, payload?.tabId),
);
