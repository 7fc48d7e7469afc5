import { addActionHandler } from '../../../global';
import { writeTabState } from '../../../global/reducers';
import { selectCurrentMessageList } from '../../../global/selectors';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    openCreateTopicPanel: { chatId: string; tabId?: number };
    closeCreateTopicPanel: { tabId?: number } | undefined;
    openEditTopicPanel: { chatId: string; topicId: number; tabId?: number };
    closeEditTopicPanel: { tabId?: number } | undefined;
  }
}

// Both stand beside an open chat.

addActionHandler('openCreateTopicPanel', (global, actions, { chatId, tabId }) => {
  if (!selectCurrentMessageList(global, tabId)) actions.openChat({ id: chatId, tabId });
  return writeTabState(global, { createTopicPanel: { chatId } }, tabId);
});

addActionHandler('closeCreateTopicPanel', (global, _actions, payload) =>
  writeTabState(global, { createTopicPanel: undefined }, payload?.tabId),
);

addActionHandler('openEditTopicPanel', (global, actions, { chatId, topicId, tabId }) => {
  if (!selectCurrentMessageList(global, tabId)) actions.openChat({ id: chatId, tabId });
  return writeTabState(global, { editTopicPanel: { chatId, topicId } }, tabId);
});

addActionHandler('closeEditTopicPanel', (global, _actions, payload) =>
  writeTabState(global, { editTopicPanel: undefined }, payload?.tabId),
);
