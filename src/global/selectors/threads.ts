import { CHAT_MAIN_THREAD_ID, GENERAL_TOPIC_ID } from '../../shared/constants';
import type { AppChat, AppInputMessageReplyInfo, AppMessage, AppTopic } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { getMessageReplyInfo } from '../helpers/messages';
import type { ChatMessages, GlobalState, MessageListType, ReadingPlace, TabThread, ThreadState } from '../types';
import { selectTabRecord } from './tabs';

export function selectThread(global: GlobalState, chatId: string, threadId: number): ThreadState | undefined {
  return (global.messages.byChatId[chatId] as ChatMessages | undefined)?.threadsById[threadId];
}

export function selectThreadParam<Field extends keyof ThreadState>(
  global: GlobalState,
  chatId: string,
  threadId: number,
  field: Field,
): ThreadState[Field] | undefined {
  return selectThread(global, chatId, threadId)?.[field];
}

export const selectListedIds = makeThreadSelector('listedIds');
export const selectOutlyingLists = makeThreadSelector('outlyingLists');
export const selectPinnedIds = makeThreadSelector('pinnedIds');
export const selectScheduledIds = makeThreadSelector('scheduledIds');
export const selectFirstMessageId = makeThreadSelector('firstMessageId');
export const selectThreadInfo = makeThreadSelector('threadInfo');
export const selectDraft = makeThreadSelector('draft');
export const selectNoWebPage = makeThreadSelector('noWebPage');
export const selectEditingId = makeThreadSelector('editingId');
export const selectEditingDraft = makeThreadSelector('editingDraft');

export function selectEditingScheduledId(global: GlobalState, chatId: string) {
  return selectThreadParam(global, chatId, CHAT_MAIN_THREAD_ID, 'editingScheduledId');
}

export function selectEditingScheduledDraft(global: GlobalState, chatId: string) {
  return selectThreadParam(global, chatId, CHAT_MAIN_THREAD_ID, 'editingScheduledDraft');
}

export function selectTabThread(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
): TabThread | undefined {
  const tabThreads = selectTabRecord(global, tabId)?.tabThreads;
  return (tabThreads?.[chatId] as Record<number, TabThread> | undefined)?.[threadId];
}

export function selectViewportIds(global: GlobalState, chatId: string, threadId: number, tabId = readCurrentTabId()) {
  return selectTabThread(global, chatId, threadId, tabId)?.viewportIds;
}

/** Returns where this tab has left the list, or the tab that last showed it. */
export function selectReadingPlace(
  global: GlobalState,
  chatId: string,
  threadId: number,
  tabId = readCurrentTabId(),
): ReadingPlace {
  const { readingPlace } = selectTabThread(global, chatId, threadId, tabId) ?? {};
  return readingPlace ?? selectThread(global, chatId, threadId)?.lastReadingPlace ?? 'end';
}

export function selectReplyStack(global: GlobalState, chatId: string, threadId: number, tabId = readCurrentTabId()) {
  return selectTabThread(global, chatId, threadId, tabId)?.replyStack;
}

export function selectMessageIdsByListType(
  global: GlobalState,
  chatId: string,
  threadId: number,
  type: MessageListType,
  tabId = readCurrentTabId(),
) {
  switch (type) {
    case 'thread':
      return selectViewportIds(global, chatId, threadId, tabId);
    case 'pinned':
      return selectThreadParam(global, chatId, threadId, 'pinnedIds');
    case 'scheduled':
      return selectThreadParam(global, chatId, threadId, 'scheduledIds');
  }
}

/** Returns the loaded messages of a thread that include all of the given ones and have no gap, if there are such. */
export function findRunWith({ listedIds = [], outlyingLists = [] }: ThreadState, ids: readonly number[]) {
  return [listedIds, ...outlyingLists].find((run) => ids.every((id) => run.includes(id)));
}

export function selectThreadIdFromMessage(global: GlobalState, message: AppMessage): number {
  if (message.content.action?.type === 'topicCreate') return message.id;

  const chat = global.chats.byId[message.chatId] as AppChat | undefined;
  if (chat?.isForum) return findTopicId(message) ?? findTopicOfQuestion(global, message) ?? GENERAL_TOPIC_ID;
  return (chat?.type === 'chatTypeSuperGroup' && findReplyThreadId(message)) || CHAT_MAIN_THREAD_ID;
}

function findReplyThreadId(message: AppMessage) {
  const reply = getMessageReplyInfo(message);
  return reply?.replyToTopId ?? findQuestionId(message);
}

/** If the reply is to a message of another chat, its id doesn't belong to this one. */
function findQuestionId(message: AppMessage) {
  const { replyToMsgId, replyToPeerId = message.chatId } = getMessageReplyInfo(message) ?? {};
  return replyToPeerId === message.chatId ? replyToMsgId : undefined;
}

function findTopicId(message: AppMessage) {
  if (message.content.action?.type === 'topicCreate') return message.id;
  return getMessageReplyInfo(message)?.isForumTopic ? findReplyThreadId(message) : undefined;
}

/** An answer that was written in the list of all topics doesn't name its topic until the server's record arrives. */
function findTopicOfQuestion({ messages }: GlobalState, message: AppMessage) {
  const questionId = findQuestionId(message);
  const { byId = {} } = (messages.byChatId[message.chatId] as ChatMessages | undefined) ?? {};
  const question = questionId ? (byId[questionId] as AppMessage | undefined) : undefined;
  return question && findTopicId(question);
}

/** The first message of a thread belongs to it, although it may also stand in the main thread. */
export function selectIsMessageInThread(global: GlobalState, message: AppMessage, threadId: number) {
  return (
    threadId === CHAT_MAIN_THREAD_ID ||
    threadId === message.id ||
    threadId === selectThreadIdFromMessage(global, message)
  );
}

/** Returns the ids by thread. The main thread has all messages of the chat. */
export function selectIdsByThread(global: GlobalState, chatId: string, messageIds: readonly number[]) {
  const messagesById: Record<number, AppMessage | undefined> = global.messages.byChatId[chatId]?.byId ?? {};
  const idsByThread = new Map([[CHAT_MAIN_THREAD_ID, new Set(messageIds)]]);
  for (const id of messageIds) {
    const message = messagesById[id];
    const threadId = message ? selectThreadIdFromMessage(global, message) : CHAT_MAIN_THREAD_ID;
    const threadIds = idsByThread.get(threadId);
    if (threadIds) threadIds.add(id);
    else idsByThread.set(threadId, new Set([id]));
  }
  return idsByThread;
}

/** Returns nothing for chats that are not forums. */
export function selectTopicFromMessage(global: GlobalState, message: AppMessage): AppTopic | undefined {
  const chat = global.chats.byId[message.chatId] as AppChat | undefined;
  return chat?.isForum ? chat.topics?.[selectThreadIdFromMessage(global, message)] : undefined;
}

export function selectThreadByMessage(global: GlobalState, message: AppMessage) {
  const threadId = selectThreadIdFromMessage(global, message);
  return threadId === CHAT_MAIN_THREAD_ID ? undefined : selectThread(global, message.chatId, threadId);
}

/** Tells whether the thread has the comments of a channel post. It is in the discussion group of the channel. */
export function selectIsCommentsThread(global: GlobalState, chatId: string, threadId: number) {
  const threadInfo = selectThreadInfo(global, chatId, threadId);
  if (threadInfo && !threadInfo.isCommentsInfo && threadInfo.fromChannelId) return true;
  // If the comments were opened by their own address and not by the post, only their first message tells it.
  const firstMessage = (global.messages.byChatId[chatId] as ChatMessages | undefined)?.byId[threadId];
  return Boolean(firstMessage?.forwardInfo?.isLinkedChannelPost);
}

/** The first message of a topic is not counted. */
export function selectThreadMessagesCount(global: GlobalState, chatId: string, threadId: number) {
  const chat = global.chats.byId[chatId] as AppChat | undefined;
  const count = selectThreadInfo(global, chatId, threadId)?.messagesCount;
  if (!chat || count === undefined) return undefined;
  return chat.isForum && threadId !== GENERAL_TOPIC_ID ? count - 1 : count;
}

export function selectOutlyingListByMessageId(
  global: GlobalState,
  chatId: string,
  threadId: number,
  messageId: number,
) {
  const lists = selectOutlyingLists(global, chatId, threadId);
  return lists?.find((list) => list[0] <= messageId && list[list.length - 1] >= messageId);
}

/**
 * Returns the message to which the user has chosen to reply. The first message
 * of a thread is no choice, since all messages in the thread reply to it anyway.
 */
export function selectChosenReplyInfo(global: GlobalState, chatId: string, threadId: number) {
  const replyInfo = selectDraft(global, chatId, threadId)?.replyInfo;
  return replyInfo?.replyToMsgId === threadId && !replyInfo.replyToPeerId ? undefined : replyInfo;
}

/** Returns the message to which a new one replies. In a thread, this is at least the thread's first message. */
export function selectThreadReplyInfo(
  global: GlobalState,
  chatId: string,
  threadId: number,
  replyInfo?: AppInputMessageReplyInfo,
): AppInputMessageReplyInfo | undefined {
  const isMainThread = threadId === CHAT_MAIN_THREAD_ID;
  if (!global.chats.byId[chatId] || (isMainThread && !replyInfo)) return undefined;

  return {
    ...replyInfo,
    type: 'message',
    replyToMsgId: replyInfo?.replyToMsgId ?? threadId,
    replyToTopId: replyInfo?.replyToTopId ?? (isMainThread ? undefined : threadId),
  };
}

function makeThreadSelector<Field extends keyof ThreadState>(field: Field) {
  return (global: GlobalState, chatId: string, threadId: number) => selectThreadParam(global, chatId, threadId, field);
}
