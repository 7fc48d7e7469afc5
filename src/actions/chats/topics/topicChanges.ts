import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { isChatBasicGroup } from '../../../global/helpers';
import { updateChatEntry, updateThreadInfo, updateTopicEntry, writeTabState } from '../../../global/reducers';
import {
  selectChat,
  selectChatMessages,
  selectIdsByThread,
  selectIsSavingManagement,
  selectTabRecord,
} from '../../../global/selectors';
import { dedupe } from '../../../shared/collections';
import type { AppTopic } from '../../../shared/types';
import { saveWithProgress } from '../../management/saveWithProgress';
import { ensureSupergroup } from '../ensureSupergroup';
import { showRefusal, tellIfRefused } from '../showRefusal';

const WAIT_ERROR = 'A wait of';

type TopicPlace = { chatId: string; topicId: number };
type TopicFields = Partial<Pick<AppTopic, 'title' | 'iconEmojiId' | 'isClosed' | 'isHidden'>>;

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the new topic. */
    createTopic: { chatId: string; title: string; iconColor: number; iconEmojiId?: string; tabId?: number };
    /** What is not named stays as it is. */
    editTopic: TopicPlace & TopicFields & { tabId?: number };
    /** With all its messages. */
    deleteTopic: TopicPlace;
    toggleTopicPinned: TopicPlace & { isPinned: boolean; tabId?: number };
    markTopicRead: TopicPlace;
    /** Without a time a topic is muted for good. */
    updateTopicMutedState: TopicPlace & { isMuted?: boolean; muteUntil?: number };
    /** Shows the messages of all topics in one list, as in other groups. */
    setViewForumAsMessages: { chatId: string; isEnabled: boolean };
    /** Divides a group into topics, or makes one chat of it again. */
    toggleForum: { chatId: string; isEnabled: boolean; tabId?: number };
  }
}

addActionHandler('createTopic', async (global, actions, { chatId, tabId = readCurrentTabId(), ...fields }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const panel = selectTabRecord(global, tabId)?.createTopicPanel;
  const showLoading = (isLoading: boolean) =>
    setGlobal(writeTabState(getGlobal(), { createTopicPanel: { ...panel, chatId, isLoading } }, tabId));
  showLoading(true);
  const topicId = await tellIfRefused(callApi('createTopic', { chat, ...fields }), tabId);
  // The user has gone on, perhaps to another chat.
  if (selectTabRecord(getGlobal(), tabId)?.createTopicPanel?.chatId !== chatId) return;
  // What was typed is still there for another try.
  if (!topicId) {
    showLoading(false);
    return;
  }
  actions.openThread({ chatId, threadId: topicId, shouldReplaceHistory: true, tabId });
  actions.closeCreateTopicPanel({ tabId });
});

addActionHandler('editTopic', async (global, actions, payload) => {
  const { chatId, topicId, tabId = readCurrentTabId(), ...fields } = payload;
  const chat = selectChat(global, chatId);
  if (!chat?.topics?.[topicId]) return;

  const isPanelOpen = () => {
    const panel = selectTabRecord(getGlobal(), tabId)?.editTopicPanel;
    // Who closes the topic by its menu goes on typing there.
    return fields.title !== undefined && panel?.chatId === chatId && panel.topicId === topicId;
  };
  const showLoading = (isLoading: boolean) => {
    if (!isPanelOpen()) return;
    const editTopicPanel = { ...selectTabRecord(getGlobal(), tabId)!.editTopicPanel!, isLoading };
    setGlobal(writeTabState(getGlobal(), { editTopicPanel }, tabId));
  };
  showLoading(true);
  if (!(await tellIfRefused(callApi('editTopic', { chat, topicId, ...fields }), tabId))) {
    showLoading(false);
    return;
  }
  setGlobal(updateTopicEntry(getGlobal(), chatId, topicId, fields));
  if (isPanelOpen()) actions.closeEditTopicPanel({ tabId });
});

addActionHandler('deleteTopic', async (global, actions, { chatId, topicId }) => {
  const chat = selectChat(global, chatId);
  if (!chat || !(await tellIfRefused(callApi('deleteTopic', { chat, topicId })))) return;

  // The server names the messages that went with it to other devices only.
  const newGlobal = getGlobal();
  const messageIds = Object.keys(selectChatMessages(newGlobal, chatId) ?? {}).map(Number);
  const topicMessageIds = selectIdsByThread(newGlobal, chatId, messageIds).get(topicId) ?? [];
  actions.apiUpdate({ '@type': 'deleteMessages', chatId, ids: dedupe([topicId, ...topicMessageIds]) });
});

addActionHandler('toggleTopicPinned', (global, actions, { chatId, topicId, isPinned, tabId }) => {
  const chat = selectChat(global, chatId);
  const limit = global.appConfig?.topicsPinnedLimit;
  if (!chat?.topics || !limit) return;

  if (isPinned && Object.values(chat.topics).filter((topic) => topic.isPinned).length >= limit) {
    actions.showNotification({ message: translate('LimitReachedPinnedTopics', limit, 'i'), tabId });
    return;
  }
  void tellIfRefused(callApi('togglePinnedTopic', { chat, topicId, isPinned }), tabId);
});

addActionHandler('markTopicRead', (global, _actions, { chatId, topicId }) => {
  const chat = selectChat(global, chatId);
  const lastMessageId = chat?.topics?.[topicId]?.lastMessageId;
  if (!lastMessageId) return undefined;

  void callApi('markMessageListRead', { chat, threadId: topicId, maxId: lastMessageId });
  const withTopic = updateTopicEntry(global, chatId, topicId, { unreadCount: 0 });
  return updateThreadInfo(withTopic, chatId, topicId, { lastReadInboxMessageId: lastMessageId });
});

addActionHandler('updateTopicMutedState', (global, _actions, payload) => {
  const { chatId, topicId, muteUntil = 0, isMuted = muteUntil > 0 } = payload;
  const chat = selectChat(global, chatId);
  if (!chat) return undefined;

  void tellIfRefused(callApi('updateTopicMutedState', { chat, topicId, isMuted, muteUntil }));
  return updateTopicEntry(global, chatId, topicId, { isMuted, muteUntil });
});

addActionHandler('setViewForumAsMessages', (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat?.isForum || Boolean(chat.isForumAsMessages) === isEnabled) return undefined;

  void callApi('setViewForumAsMessages', { chat, isEnabled });
  return updateChatEntry(global, chatId, { isForumAsMessages: isEnabled || undefined });
});

addActionHandler('toggleForum', (global, actions, { chatId, isEnabled, tabId = readCurrentTabId() }) => {
  const stored = selectChat(global, chatId);
  if (!stored) return;
  // Whoever turns them on and off again has changed nothing, which the server would refuse, unless the first is on its way.
  const isBeingChanged = !isChatBasicGroup(stored) && selectIsSavingManagement(global, tabId);
  if (Boolean(stored.isForum) === isEnabled && !isBeingChanged) return;

  void saveWithProgress(tabId, async () => {
    const chat = await ensureSupergroup(chatId, tabId);
    if (!chat) return false;

    try {
      if (!(await callApi('toggleForum', { chat, isEnabled }))) return false;
    } catch (error) {
      const { message } = error as Error;
      if (message.startsWith(WAIT_ERROR)) actions.showNotification({ message: translate('FloodWait'), tabId });
      else showRefusal(message, tabId);
      return 'explained';
    }
    setGlobal(updateChatEntry(getGlobal(), chat.id, { isForum: isEnabled }));
    if (isEnabled) actions.openForumPanel({ chatId: chat.id, tabId });
    else actions.closeForumPanel({ tabId });
    return true;
  });
});
