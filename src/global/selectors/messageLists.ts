import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { memoizeLastCall } from '../../shared/memoize';
import { isLocalMessageId } from '../../shared/messageIds';
import { isUserId } from '../../shared/peerIds';
import type { AppChat, AppMessage, AppUser } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { isChatGroup, isChatSuperGroup } from '../helpers/chats';
import { getChatThreadKey } from '../helpers/keys';
import { getMessageReplyInfo } from '../helpers/messages';
import type { GlobalState, MessageListEntry, ReadMark } from '../types';
import { selectChat } from './chats';
import { selectChatMessage, selectChatMessages } from './messages';
import { selectTabRecord } from './tabs';
import {
  selectIsCommentsThread,
  selectIsMessageInThread,
  selectListedIds,
  selectOutlyingListByMessageId,
  selectOutlyingLists,
  selectThreadIdFromMessage,
  selectThreadInfo,
  selectTopicFromMessage,
  selectViewportIds,
} from './threads';
import { selectUser } from './users';

export function selectCurrentMessageList(
  global: GlobalState,
  tabId = readCurrentTabId(),
): MessageListEntry | undefined {
  const messageLists = selectTabRecord(global, tabId)?.messageLists;
  return messageLists?.[messageLists.length - 1];
}

/** Whether any thread of the chat is open. */
export function selectIsChatOpen(global: GlobalState, chatId: string | undefined, tabId = readCurrentTabId()) {
  const current = selectCurrentMessageList(global, tabId);
  return current?.chatId === chatId;
}

export function selectIsCurrentMessageList(
  global: GlobalState,
  { chatId, threadId, type }: MessageListEntry,
  tabId = readCurrentTabId(),
) {
  const current = selectCurrentMessageList(global, tabId);
  return current?.chatId === chatId && current.threadId === threadId && current.type === type;
}

export function selectCurrentChat(global: GlobalState, tabId = readCurrentTabId()) {
  const messageList = selectCurrentMessageList(global, tabId);
  return messageList && selectChat(global, messageList.chatId);
}

export function selectCurrentChatType(global: GlobalState, tabId = readCurrentTabId()) {
  const messageList = selectCurrentMessageList(global, tabId);
  if (!messageList) return undefined;
  if (isUserId(messageList.chatId)) return 'user';

  const chat = selectChat(global, messageList.chatId);
  if (!chat) return undefined;
  return isChatGroup(chat) ? 'group' : 'channel';
}

export function selectIsCurrentListScheduled(global: GlobalState, tabId = readCurrentTabId()) {
  return selectCurrentMessageList(global, tabId)?.type === 'scheduled';
}

export function selectIsMessageInCurrentList(
  global: GlobalState,
  chatId: string,
  message: AppMessage,
  tabId = readCurrentTabId(),
) {
  const messageList = selectCurrentMessageList(global, tabId);
  return messageList?.chatId === chatId && selectIsMessageInThread(global, message, messageList.threadId);
}

/**
 * Returns the thread in which to show a message: the open one if it has the message, or else the message's topic.
 * Guests of a discussion group see comments below their post, since they can only answer there. All this isn't
 * known before the messages have loaded.
 */
export function selectThreadToShow(
  global: GlobalState,
  chatId: string,
  messageId: number,
  tabId = readCurrentTabId(),
): number | undefined {
  const message = selectChatMessage(global, chatId, messageId);
  const current = selectCurrentMessageList(global, tabId);
  if (current && message && selectIsMessageInCurrentList(global, chatId, message, tabId)) return current.threadId;

  const chat = selectChat(global, chatId);
  const isAllInOne = current?.chatId === chatId && current.threadId === CHAT_MAIN_THREAD_ID;
  const mayHaveComments = chat && isChatSuperGroup(chat) && chat.isNotJoined;
  const hasThreads = chat?.isForum ? !chat.isForumAsMessages : mayHaveComments;
  if (!hasThreads || isAllInOne) return CHAT_MAIN_THREAD_ID;
  const threadId = message && selectThreadIdFromMessage(global, message);
  return threadId && (chat?.isForum || selectIsCommentsThread(global, chatId, threadId)) ? threadId : undefined;
}

/**
 * Returns the senders of the messages on the screen. The list is
 * new at each call, so it is only for actions, not for containers.
 */
export function selectVisibleUsers(global: GlobalState, tabId = readCurrentTabId()): AppUser[] | undefined {
  const messageList = selectCurrentMessageList(global, tabId);
  if (!messageList) return undefined;

  const { chatId, threadId } = messageList;
  const viewportIds = selectViewportIds(global, chatId, threadId, tabId) ?? [];
  const senderIds = new Set(viewportIds.map((id) => selectChatMessage(global, chatId, id)?.senderId));
  return Array.from(senderIds).flatMap((senderId) => (senderId && selectUser(global, senderId)) || []);
}

export function selectLastMessageId(global: GlobalState, chatId: string, threadId: number) {
  return threadId === CHAT_MAIN_THREAD_ID
    ? selectChat(global, chatId)?.lastMessage?.id
    : selectThreadInfo(global, chatId, threadId)?.lastMessageId;
}

/**
 * Returns the run that contains the position of the message, which
 * may itself not be loaded. Without an id, returns the listed ids.
 */
export function selectRunAround(global: GlobalState, chatId: string, threadId: number, id: number | undefined) {
  const listedIds = selectListedIds(global, chatId, threadId);
  if (id === undefined || !listedIds?.length) return listedIds;
  if (id >= listedIds[0] && id <= listedIds[listedIds.length - 1]) return listedIds;
  return selectOutlyingListByMessageId(global, chatId, threadId, id);
}

export function selectNewestKnownId(global: GlobalState, chatId: string, threadId: number) {
  const id = selectLastMessageId(global, chatId, threadId);
  // The id of an unsent message starts with that of the last message before it.
  return id && Math.floor(id);
}

/** In a chat without unread messages, the last one counts as read, even if the server's read position is older. */
export function selectRealLastReadId(global: GlobalState, chatId: string, threadId: number) {
  if (threadId === CHAT_MAIN_THREAD_ID) {
    const chat = selectChat(global, chatId);
    if (chat?.lastReadInboxMessageId === undefined) return undefined;
    if (chat.lastMessage && !chat.unreadCount) return chat.lastMessage.id;
    return Math.max(chat.lastReadInboxMessageId, selectTopicsReadId(global, chat));
  }

  const threadInfo = selectThreadInfo(global, chatId, threadId);
  if (!threadInfo) return undefined;
  const { lastReadInboxMessageId, lastMessageId = Number.POSITIVE_INFINITY } = threadInfo;
  // Reading a whole forum also reads its topics.
  const chat = selectChat(global, chatId);
  const forumReadId = (chat?.isForum && chat.lastReadInboxMessageId) || 0;
  return Math.min(Math.max(lastReadInboxMessageId ?? threadId, forumReadId), lastMessageId);
}

/**
 * Returns the position up to which a forum was read topic by topic, or 0. The read position
 * of the whole forum may be much older, since the user only moves it in the list of all topics.
 */
function selectTopicsReadId(global: GlobalState, { id: chatId, isForum, topics, unreadCount = 0 }: AppChat) {
  if (!isForum || !topics) return 0;
  const unreadTopics = Object.values(topics).filter((topic) => topic.unreadCount > 0);
  // Other unread topics may not have loaded.
  if (!unreadTopics.length || unreadTopics.length < unreadCount) return 0;
  return Math.min(...unreadTopics.map(({ id }) => selectThreadInfo(global, chatId, id)?.lastReadInboxMessageId ?? 0));
}

/**
 * Returns the read position that the server doesn't know yet, or
 * 0. Until the server knows it, its own position is outdated.
 */
export function selectUntoldReadId({ readMarks }: GlobalState, chatId: string) {
  const mark = readMarks[getChatThreadKey(chatId, CHAT_MAIN_THREAD_ID)] as ReadMark | undefined;
  return mark?.maxId ?? 0;
}

export function selectFirstUnreadId(global: GlobalState, chatId: string, threadId: number) {
  const chat = selectChat(global, chatId);
  if (threadId === CHAT_MAIN_THREAD_ID) {
    if (!chat) return undefined;
  } else {
    const threadInfo = selectThreadInfo(global, chatId, threadId);
    if (!threadInfo) return undefined;
    const { lastMessageId, lastReadInboxMessageId } = threadInfo;
    if (lastMessageId && lastMessageId === lastReadInboxMessageId) return undefined;
  }

  const messagesById = selectChatMessages(global, chatId);
  const outlyingLists = selectOutlyingLists(global, chatId, threadId) ?? [];
  const listedIds = selectListedIds(global, chatId, threadId) ?? [];
  if (!messagesById) return undefined;

  const lastReadId = selectRealLastReadId(global, chatId, threadId);
  if (lastReadId === undefined && chat?.isNotJoined) return undefined;

  const readUpTo = Math.max(lastReadId ?? -1, readNotificationsFloor(global, chatId));
  for (const ids of [...outlyingLists, listedIds]) {
    for (let index = findFirstAbove(ids, readUpTo); index < ids.length; index++) {
      const message = messagesById[ids[index]] as AppMessage | undefined;
      if (message && isCountedUnread(message) && !selectWasReadInTopic(global, message)) return message.id;
    }
  }
  return undefined;
}

/**
 * The server doesn't know the notes that the app itself has written
 * into the chat of the service account. They have their own `isUnread`.
 */
function readNotificationsFloor({ serviceNotifications }: GlobalState, chatId: string) {
  if (chatId !== SERVICE_NOTIFICATIONS_USER_ID) return -1;
  return serviceNotifications.reduce((floor, { id, isUnread }) => (isUnread ? floor : Math.max(floor, id)), -1);
}

/** In the list of all topics, messages that the user has read in their own topic stand among unread ones. */
export function selectWasReadInTopic(global: GlobalState, message: AppMessage) {
  const topic = selectTopicFromMessage(global, message);
  const readId = topic && selectThreadInfo(global, message.chatId, topic.id)?.lastReadInboxMessageId;
  return Boolean(readId && readId >= message.id);
}

function isCountedUnread({ isOutgoing, content, isFromScheduled }: AppMessage) {
  return !isOutgoing || content.action?.isTopicAction || isFromScheduled;
}

/** Uses binary search, because long lists are searched after every change of the global. */
function findFirstAbove(ids: readonly number[], limit: number) {
  let start = 0;
  let end = ids.length;
  while (start < end) {
    const middle = (start + end) >> 1;
    if (ids[middle] > limit) end = middle;
    else start = middle + 1;
  }
  return start;
}

export function selectIsViewportNewest(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
) {
  const viewportIds = selectViewportIds(global, chatId, threadId, tabId);
  if (!viewportIds?.length) return true;

  let newestId: number | undefined;
  if (threadId === CHAT_MAIN_THREAD_ID) {
    newestId = selectChat(global, chatId)?.lastMessage?.id;
    if (!newestId) return true;
  } else {
    const threadInfo = selectThreadInfo(global, chatId, threadId);
    newestId = threadInfo?.lastMessageId ?? threadInfo?.threadId;
    if (!newestId) return undefined;
  }

  // The id may still be the local one of a message that has just been sent and is already stored under
  // its final id. The list then ends with that message.
  if (isLocalMessageId(newestId) && !selectChatMessage(global, chatId, newestId)) return true;
  return viewportIds[viewportIds.length - 1] >= newestId;
}

/** Returns the message whose buttons replace the keyboard. */
export function selectBotKeyboardMessage(
  global: GlobalState,
  chatId: string,
  threadId = CHAT_MAIN_THREAD_ID,
  tabId = readCurrentTabId(),
) {
  const messagesById = selectChatMessages(global, chatId);
  const viewportIds = selectViewportIds(global, chatId, threadId, tabId);
  if (!selectChat(global, chatId) || !messagesById || !viewportIds) return undefined;
  return findKeyboardMessage(viewportIds, messagesById, global.currentUserId);
}

const findKeyboardMessage = memoizeLastCall(
  (
    viewportIds: readonly number[],
    messagesById: Record<number, AppMessage | undefined>,
    currentUserId: string | undefined,
  ) => {
    const isForCurrentUser = (message: AppMessage) => {
      const repliedId = getMessageReplyInfo(message)?.replyToMsgId;
      const repliedMessage = repliedId === undefined ? undefined : messagesById[repliedId];
      return message.isMentioned || Boolean(repliedMessage && repliedMessage.senderId === currentUserId);
    };

    for (let index = viewportIds.length - 1; index >= 0; index--) {
      const message = messagesById[viewportIds[index]];
      if (!message) continue;

      if (message.shouldHideKeyboardButtons) {
        if (!message.isHideKeyboardSelective || isForCurrentUser(message)) return undefined;
      } else if (message.keyboardButtons && (!message.isKeyboardSelective || isForCurrentUser(message))) {
        return message;
      }
    }
    return undefined;
  },
);
