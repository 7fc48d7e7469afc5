import { callApi } from '../../../app/callApi';
import { addActionHandler } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { selectChat } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import { abortPreviousChatRequests } from './abortRequests';
import { overtakeOpenings } from './pendingOpenings';

/** How a message list takes its place on the stack of open lists. */
export type OpeningOptions = {
  type?: MessageListType;
  noForumTopicPanel?: boolean;
  /** There is no way back from the new list. */
  shouldReplaceHistory?: boolean;
  /** The way back leads past the list that is open now. */
  shouldReplaceLast?: boolean;
  tabId?: number;
};

/** Without an id the open chat is closed. */
export type OpenChat = OpeningOptions & { id?: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    openChat: OpenChat;
  }
}

addActionHandler('openChat', (global, actions, { id, tabId = readCurrentTabId(), ...options }) => {
  actions.processOpenChatOrThread({ ...options, chatId: id, threadId: CHAT_MAIN_THREAD_ID, tabId });
  abortPreviousChatRequests(global, id, CHAT_MAIN_THREAD_ID, tabId);
  // It stands for a chat that is still looked up.
  if (id === PLACEHOLDER_CHAT_ID) return undefined;

  if (id) {
    const chat = selectChat(global, id);
    // What is unread besides is still to be seen.
    if (chat?.hasUnreadMark) void callApi('toggleDialogUnread', { chat, hasUnreadMark: false });
    if (!chat) actions.fetchChat({ chatId: id });
    else if (!chat.lastMessage && !chat.isMin) actions.requestChatUpdate({ chatId: id });
  }
  return overtakeOpenings(global, tabId);
});
