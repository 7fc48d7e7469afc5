/*
 * Opens and closes the panels for creating and editing a topic, whose state is kept per tab.
 * Opening one makes sure that a chat is open beside it and records in `hasOpenedChat` whether the
 * panel caused that. Closing reads this flag back to decide whether the chat should be closed as
 * well, then clears the panel's state.
 */
import { isMobileLayoutNow } from '../../../framework';
import { addActionHandler } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { writeTabState } from '../../../global/reducers';
import { selectCurrentMessageList, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { TopicPanel } from '../../../global/types/tabState/chats';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    openCreateTopicPanel: { chatId: string; tabId?: number };
    closeCreateTopicPanel: { tabId?: number } | undefined;
    openEditTopicPanel: { chatId: string; topicId: number; tabId?: number };
    closeEditTopicPanel: { tabId?: number } | undefined;
  }
}

addActionHandler('openCreateTopicPanel', (global, actions, { chatId, tabId }) => {
  // The flag has to be stored with the panel, since on closing there is no other way to tell this
  // chat from one the user had opened.
  const hasOpenedChat = ensureOpenChat(global, actions, chatId, tabId);
  return writeTabState(global, { createTopicPanel: { chatId, hasOpenedChat } }, tabId);
});

addActionHandler('closeCreateTopicPanel', (global, actions, payload) => {
  leaveOpenedChat(global, actions, selectTabRecord(global, payload?.tabId)?.createTopicPanel, payload?.tabId);
  return writeTabState(global, { createTopicPanel: undefined }, payload?.tabId);
});

addActionHandler('openEditTopicPanel', (global, actions, { chatId, topicId, tabId }) => {
  const hasOpenedChat = ensureOpenChat(global, actions, chatId, tabId);
  return writeTabState(global, { editTopicPanel: { chatId, topicId, hasOpenedChat } }, tabId);
});

addActionHandler('closeEditTopicPanel', (global, actions, payload) => {
  leaveOpenedChat(global, actions, selectTabRecord(global, payload?.tabId)?.editTopicPanel, payload?.tabId);
  return writeTabState(global, { editTopicPanel: undefined }, payload?.tabId);
});

/** Opens the chat if there is no open one, because the panel is shown next to it. Returns whether it was opened. */
function ensureOpenChat(global: GlobalState, actions: AppActions, chatId: string, tabId?: number) {
  // Any open list counts, even one of another chat. That chat then stays open, both now and when
  // the panel closes.
  if (selectCurrentMessageList(global, tabId)) return false;
  actions.openChat({ id: chatId, tabId });
  return true;
}

/**
 * Closes a chat that was only opened for the panel. On phones, the
 * user would otherwise get to this chat instead of the list of topics.
 */
function leaveOpenedChat(global: GlobalState, actions: AppActions, panel: TopicPanel | undefined, tabId?: number) {
  const list = selectCurrentMessageList(global, tabId);
  if (!panel?.hasOpenedChat || !isMobileLayoutNow()) return;
  // The user may have moved on while the panel was open. Only the main thread of the panel's own
  // chat is closed, so another chat or a topic opened since, such as the one just created, stays.
  if (list?.chatId === panel.chatId && list.threadId === CHAT_MAIN_THREAD_ID)
    actions.openChat({ id: undefined, tabId });
}
