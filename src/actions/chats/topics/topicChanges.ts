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
import type { GlobalState } from '../../../global/types';
import { dedupe } from '../../../shared/collections';
import type { AppTopic } from '../../../shared/types';
import { saveWithProgress } from '../../management/saveWithProgress';
import { changeAtOnce, takeAnswer } from '../../takeAnswer';
import { ensureSupergroup } from '../ensureSupergroup';
import { showRefusal } from '../showRefusal';

const WAIT_ERROR = 'A wait of';

type TopicPlace = { chatId: string; topicId: number };
type TopicFields = Partial<Pick<AppTopic, 'title' | 'iconEmojiId' | 'isClosed' | 'isHidden'>>;

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Creates a topic and opens it. */
    createTopic: { chatId: string; title: string; iconColor: number; iconEmojiId?: string; tabId?: number };
    /** Fields that are missing stay unchanged. */
    editTopic: TopicPlace & TopicFields & { tabId?: number };
    /** Deletes the topic with all its messages. */
    deleteTopic: TopicPlace;
    toggleTopicPinned: TopicPlace & { isPinned: boolean; tabId?: number };
    markTopicRead: TopicPlace;
    /** Without `muteUntil`, the topic is muted permanently. */
    updateTopicMutedState: TopicPlace & { isMuted?: boolean; muteUntil?: number };
    /** Shows the messages of all topics in a single list, like in other groups. */
    setViewForumAsMessages: { chatId: string; isEnabled: boolean };
    /** Enables or disables topics in a group. */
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
  const topicId = await callApi('createTopic', { chat, ...fields });
  // The user may have closed the panel, or opened it for another chat.
  if (selectTabRecord(getGlobal(), tabId)?.createTopicPanel?.chatId !== chatId) return;
  // The panel stays open with its text, so that the user can try again.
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

  // If the topic is closed from its menu while the panel is open, the panel stays unchanged.
  const isFromPanel = fields.title !== undefined || fields.iconEmojiId !== undefined;
  const isPanelOpen = () => {
    const panel = selectTabRecord(getGlobal(), tabId)?.editTopicPanel;
    return isFromPanel && panel?.chatId === chatId && panel.topicId === topicId;
  };
  const showLoading = (isLoading: boolean) => {
    if (!isPanelOpen()) return;
    const editTopicPanel = { ...selectTabRecord(getGlobal(), tabId)!.editTopicPanel!, isLoading };
    setGlobal(writeTabState(getGlobal(), { editTopicPanel }, tabId));
  };
  showLoading(true);
  const save = () => callApi('editTopic', { chat, topicId, ...fields });
  const change = (current: GlobalState) => updateTopicEntry(current, chatId, topicId, fields);
  // The panel keeps what was typed there until the server has accepted it.
  const isDone = await (isPanelOpen() ? takeAnswer(save(), change) : changeAtOnce(change, save));
  if (!isDone) {
    showLoading(false);
    return;
  }
  if (isPanelOpen()) actions.closeEditTopicPanel({ tabId });
});

addActionHandler('deleteTopic', async (global, actions, { chatId, topicId }) => {
  const chat = selectChat(global, chatId);
  if (!chat || !(await callApi('deleteTopic', { chat, topicId }))) return;

  // The server only sends the ids of the deleted messages to other devices.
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
  void callApi('togglePinnedTopic', { chat, topicId, isPinned });
});

addActionHandler('markTopicRead', (global, _actions, { chatId, topicId }) => {
  const chat = selectChat(global, chatId);
  const lastMessageId = chat?.topics?.[topicId]?.lastMessageId;
  if (!lastMessageId) return undefined;

  void callApi('markMessageListRead', { chat, threadId: topicId, maxId: lastMessageId, isAskedFor: true });
  const withTopic = updateTopicEntry(global, chatId, topicId, { unreadCount: 0 });
  return updateThreadInfo(withTopic, chatId, topicId, { lastReadInboxMessageId: lastMessageId });
});

addActionHandler('updateTopicMutedState', (global, _actions, payload) => {
  const { chatId, topicId, muteUntil = 0, isMuted = muteUntil > 0 } = payload;
  const chat = selectChat(global, chatId);
  if (!chat) return;
  void changeAtOnce(
    (current) => updateTopicEntry(current, chatId, topicId, { isMuted, muteUntil }),
    () => callApi('updateTopicMutedState', { chat, topicId, isMuted, muteUntil }),
  );
});

addActionHandler('setViewForumAsMessages', (global, actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat?.isForum || Boolean(chat.isForumAsMessages) === isEnabled) return;

  void changeAtOnce(
    (current) => updateChatEntry(current, chatId, { isForumAsMessages: isEnabled || undefined }),
    () => callApi('setViewForumAsMessages', { chat, isEnabled }),
    () => actions.loadFullChat({ chatId, force: true }),
  );
});

addActionHandler('toggleForum', (global, actions, { chatId, isEnabled, tabId = readCurrentTabId() }) => {
  const stored = selectChat(global, chatId);
  if (!stored) return;
  // The server rejects requests without a change. But if an earlier
  // change is still being saved, the stored value is not the final one.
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
      return false;
    }
    setGlobal(updateChatEntry(getGlobal(), chat.id, { isForum: isEnabled }));
    // If the answer is late, the user may have pressed again.
    actions.requestChatUpdate({ chatId: chat.id });
    if (isEnabled) actions.openForumPanel({ chatId: chat.id, tabId });
    else actions.closeForumPanel({ tabId });
    return true;
  });
});
