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

/** Both panels stand beside an open chat. Returns whether there was none. */
function ensureOpenChat(global: GlobalState, actions: AppActions, chatId: string, tabId?: number) {
  if (selectCurrentMessageList(global, tabId)) return false;
  actions.openChat({ id: chatId, tabId });
  return true;
}

/** On a phone the panel has covered the chat, which nobody has asked for, and the way back leads to the topics. */
function leaveOpenedChat(global: GlobalState, actions: AppActions, panel: TopicPanel | undefined, tabId?: number) {
  const list = selectCurrentMessageList(global, tabId);
  if (!panel?.hasOpenedChat || !isMobileLayoutNow()) return;
  if (list?.chatId === panel.chatId && list.threadId === CHAT_MAIN_THREAD_ID)
    actions.openChat({ id: undefined, tabId });
}
