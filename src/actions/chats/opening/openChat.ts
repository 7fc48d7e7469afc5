import { callApi } from '../../../app/callApi';
import { addActionHandler } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { updateChatEntry } from '../../../global/reducers';
import { selectChat } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import { takeAnswer } from '../../takeAnswer';
import { abortPreviousChatRequests } from './abortRequests';
import { overtakeOpenings } from './pendingOpenings';

/** How a message list is added to the stack of open lists. */
export type OpeningOptions = {
  type?: MessageListType;
  noForumTopicPanel?: boolean;
  /** The new list replaces all open ones, so there is no way back. */
  shouldReplaceHistory?: boolean;
  /** The new list takes the place of the current one, so going back doesn't lead to the current one. */
  shouldReplaceLast?: boolean;
  tabId?: number;
};

/** Without an id, the current chat is closed. */
export type OpenChat = OpeningOptions & { id?: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    openChat: OpenChat;
  }
}

addActionHandler('openChat', (global, actions, { id, tabId = readCurrentTabId(), ...options }) => {
  actions.processOpenChatOrThread({ ...options, chatId: id, threadId: CHAT_MAIN_THREAD_ID, tabId });
  abortPreviousChatRequests(global, id, CHAT_MAIN_THREAD_ID, tabId);
  // The placeholder is shown while a chat is being looked up, so there is nothing to load.
  if (id === PLACEHOLDER_CHAT_ID) return undefined;

  if (id) {
    const chat = selectChat(global, id);
    // Only removes the mark that the user has set. Unread messages are marked as read when they are visible.
    if (chat?.hasUnreadMark) {
      const request = callApi('toggleDialogUnread', { chat, hasUnreadMark: false, isAskedFor: false });
      void takeAnswer(request, (current) => updateChatEntry(current, id, { hasUnreadMark: false }));
    }
    if (!chat) actions.fetchChat({ chatId: id });
    else if (!chat.lastMessage && !chat.isMin) actions.requestChatUpdate({ chatId: id });
  }
  return overtakeOpenings(global, tabId);
});
