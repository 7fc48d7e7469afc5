import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import type { ChatDialogRequest } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Asks something about a chat, whether or not its row is still there when the answer comes. */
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
