import { callApi, readWorkerRunId } from '../../app/callApi';
import { closeMessageNotifications } from '../../app/notifications';
import { addActionHandler, addGlobalListener, getGlobal, setGlobal } from '../../global';
import { getChatThreadKey } from '../../global/helpers';
import {
  addChatMessagesById,
  addFoundPeers,
  countReading,
  readNotes,
  updateChatEntry,
  updateChatMessages,
  updateThreadInfo,
} from '../../global/reducers';
import { omitEntry, patch } from '../../global/reducers/patch';
import {
  selectChat,
  selectChatMessage,
  selectChatMessages,
  selectCurrentChat,
  selectCurrentMessageList,
  selectFirstUnreadId,
  selectIdsByThread,
  selectListedIds,
  selectTabRecord,
  selectThreadInfo,
  selectViewportIds,
  selectWasReadInTopic,
} from '../../global/selectors';
import type { GlobalState, ReadMark } from '../../global/types';
import { dedupe, indexByKey } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppChat, AppMessage } from '../../shared/types';
import { focusNextUnread, noteSeen, requestUnread } from './unreadRequests';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Marks the open thread as read. The counters change at once, the server is informed when the user stops scrolling.
     */
    markMessageListRead: { maxId: number; tabId?: number };
    /**
     * Marks the content of messages as read: mentions that were seen, and voice
     * messages that were played. Without `chatId`, the messages are in the open chat.
     */
    markMessagesRead: { messageIds: number[]; chatId?: string; tabId?: number };
    fetchUnreadMentions: { chatId: string; offsetId?: number };
    markMentionsRead: { messageIds: number[]; tabId?: number };
    focusNextMention: { tabId?: number } | undefined;
    readAllMentions: { tabId?: number } | undefined;
  }
}

const READ_MARK_DELAY_MS = 500;

/** The thread for which the read mark will be sent when the user stops scrolling. */
let pendingMark: { key: string; timer: ReturnType<typeof setTimeout> } | undefined;

/** The worker that has received the read marks. */
let formerWorkerRunId: string | undefined;
let formerTabsCount = 0;

function selectReadMark(global: GlobalState, key: string): ReadMark | undefined {
  return global.readMarks[key];
}

/** Scrolling back doesn't change the read mark. */
function addReadMark(global: GlobalState, key: string, mark: ReadMark): GlobalState {
  if ((selectReadMark(global, key)?.maxId ?? 0) >= mark.maxId) return global;
  return patch(global, { readMarks: patch(global.readMarks, { [key]: mark }) });
}

function sendReadMarkLater(key: string) {
  if (pendingMark?.key !== key) sendPendingMark();
  clearTimeout(pendingMark?.timer);
  pendingMark = { key, timer: setTimeout(sendPendingMark, READ_MARK_DELAY_MS) };
}

function sendPendingMark() {
  if (!pendingMark) return;
  const { key, timer } = pendingMark;
  clearTimeout(timer);
  pendingMark = undefined;
  void sendReadMark(key);
}

async function sendReadMark(key: string) {
  const global = getGlobal();
  const mark = selectReadMark(global, key);
  const chat = mark && selectChat(global, mark.chatId);
  if (!chat) return;

  const { threadId, maxId } = mark;
  closeMessageNotifications({ chatId: chat.id, lastReadInboxMessageId: maxId });
  // Rounded down, because the server doesn't know local messages.
  const isDecided = await callApi('markMessageListRead', { chat, threadId, maxId: Math.floor(maxId) });
  const newGlobal = getGlobal();
  // The user may have read further messages in the meantime.
  if (isDecided && selectReadMark(newGlobal, key)?.maxId === maxId) {
    setGlobal(patch(newGlobal, { readMarks: omitEntry(newGlobal.readMarks, key) }));
  }
}

// Sends read marks again after a change of the worker or after a
// tab was closed, because they may not have reached the server.
addGlobalListener((global) => {
  const workerRunId = readWorkerRunId();
  const tabsCount = Object.keys(global.byTabId).length;
  const hasTabClosed = tabsCount < formerTabsCount;
  formerTabsCount = tabsCount;
  if (!selectTabRecord(global)?.isMasterTab || (workerRunId === formerWorkerRunId && !hasTabClosed)) return;
  formerWorkerRunId = workerRunId;
  for (const key of Object.keys(global.readMarks)) void sendReadMark(key);
});

addActionHandler('reset', () => {
  clearTimeout(pendingMark?.timer);
  pendingMark = undefined;
});

addActionHandler('markMessageListRead', (global, _actions, { maxId, tabId }) => {
  const { chatId, threadId } = selectCurrentMessageList(global, tabId) ?? {};
  const chat = chatId && selectChat(global, chatId);
  if (!chat || !threadId) return undefined;

  const key = getChatThreadKey(chat.id, threadId);
  sendReadMarkLater(key);
  const marked = addReadMark(global, key, { chatId: chat.id, threadId, maxId });
  const newGlobal = readNotes(marked, chat.id, maxId);
  if (threadId !== CHAT_MAIN_THREAD_ID && !chat.isForum) {
    const { lastReadInboxMessageId = 0 } = selectThreadInfo(global, chat.id, threadId) ?? {};
    return updateThreadInfo(newGlobal, chat.id, threadId, {
      lastReadInboxMessageId: Math.max(lastReadInboxMessageId, maxId),
    });
  }

  const { unreadCount } = (chat.isForum && chat.topics?.[threadId]) || chat;
  if (!unreadCount) return newGlobal;
  // If the user jumps to the end, not all messages before it have loaded, so they can't be counted.
  if (!chat.isForum && maxId >= selectNewestId(global, chat)) {
    return updateChatEntry(newGlobal, chat.id, { lastReadInboxMessageId: maxId, unreadCount: 0 });
  }

  const viewportIds = selectViewportIds(global, chat.id, threadId, tabId);
  const firstUnreadId = selectFirstUnreadId(global, chat.id, threadId);
  if (!viewportIds || !firstUnreadId) return newGlobal;
  const readIds = viewportIds.filter((id) => {
    const message = id >= firstUnreadId && id <= maxId ? selectChatMessage(global, chat.id, id) : undefined;
    return message && !selectWasReadInTopic(global, message);
  });
  if (!readIds.length) return newGlobal;

  const readIdsByThread = selectIdsByThread(global, chat.id, readIds);
  const withCount = updateChatEntry(newGlobal, chat.id, countReading(chat, threadId, maxId, readIdsByThread));
  return chat.isForum && threadId !== CHAT_MAIN_THREAD_ID
    ? updateThreadInfo(withCount, chat.id, threadId, { lastReadInboxMessageId: maxId })
    : withCount;
});

/** Returns the id of the newest message. While it slides into the open chat, the chat list doesn't contain it yet. */
function selectNewestId(global: GlobalState, { id, lastMessage }: AppChat) {
  const listedIds = selectListedIds(global, id, CHAT_MAIN_THREAD_ID);
  return Math.max(lastMessage?.id ?? Number.POSITIVE_INFINITY, listedIds?.at(-1) ?? 0);
}

addActionHandler('markMessagesRead', (global, _actions, { messageIds, chatId, tabId }) => {
  const chat = chatId ? selectChat(global, chatId) : selectCurrentChat(global, tabId);
  if (chat) void callApi('markMessagesRead', { chat, messageIds });
});

addActionHandler('fetchUnreadMentions', (_global, _actions, { chatId, offsetId }) =>
  loadUnreadMentions(chatId, offsetId),
);

async function loadUnreadMentions(chatId: string, offsetId?: number) {
  const chat = selectChat(getGlobal(), chatId);
  if (!chat) return;

  const { result, seenIds } = await requestUnread(callApi('fetchUnreadMentions', { chat, offsetId }));
  if (!result) return;

  const { messages } = result;
  let newGlobal = addChatMessagesById(getGlobal(), chatId, indexByKey(messages, 'id'));
  const { unreadMentions = [], unreadMentionsCount } = selectChat(newGlobal, chatId) ?? {};
  const unreadIds = messages
    .map(({ id }) => id)
    .filter((id) => !seenIds.has(id) && selectChatMessage(newGlobal, chatId, id)?.hasUnreadMention !== false);
  if (unreadMentionsCount) {
    newGlobal = updateChatEntry(newGlobal, chatId, { unreadMentions: dedupe([...unreadMentions, ...unreadIds]) });
  }
  setGlobal(addFoundPeers(newGlobal, result));
}

addActionHandler('markMentionsRead', (global, actions, { messageIds, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat) return undefined;

  noteSeen(messageIds);
  // The server marks a mention together with the content. So a recording keeps its mention until it's played, but the
  // button for mentions goes on to the next one.
  const readIds = messageIds.filter((id) => !isRecording(selectChatMessage(global, chat.id, id)));
  if (readIds.length) actions.markMessagesRead({ messageIds: readIds, tabId });
  return updateChatEntry(global, chat.id, {
    unreadMentions: chat.unreadMentions?.filter((id) => !messageIds.includes(id)),
  });
});

function isRecording(message: AppMessage | undefined) {
  const { voice, video } = message?.content ?? {};
  return Boolean(voice || video?.isRound);
}

addActionHandler('focusNextMention', (_global, _actions, payload) =>
  focusNextUnread('unreadMentions', loadUnreadMentions, payload?.tabId),
);

addActionHandler('readAllMentions', (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (!chat) return undefined;

  void callApi('readAllMentions', { chat });
  const messages = Object.values(selectChatMessages(global, chat.id) ?? {});
  const ids = messages.filter(({ hasUnreadMention }) => hasUnreadMention).map(({ id }) => id);
  const newGlobal = updateChatMessages(global, chat.id, ids, { hasUnreadMention: false, isMediaUnread: false });
  return updateChatEntry(newGlobal, chat.id, { unreadMentionsCount: undefined, unreadMentions: undefined });
});
