import { CHAT_MAIN_THREAD_ID, GENERAL_TOPIC_ID } from '../../shared/constants';
import type { AppChat, AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import type { ChatMessages, GlobalState, MessageListType, TabThread, ThreadState } from '../types';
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

export function selectThreadIdFromMessage(global: GlobalState, message: AppMessage): number {
  if (message.content.action?.type === 'topicCreate') return message.id;

  const chat = global.chats.byId[message.chatId] as AppChat | undefined;
  const reply = message.replyInfo?.type === 'message' ? message.replyInfo : undefined;
  const replyThreadId = reply?.replyToTopId ?? reply?.replyToMsgId;

  if (chat?.isForum) return (reply?.isForumTopic && replyThreadId) || GENERAL_TOPIC_ID;
  return (chat?.type === 'chatTypeSuperGroup' && replyThreadId) || CHAT_MAIN_THREAD_ID;
}
