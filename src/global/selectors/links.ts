/*
 * Builds public links to chats, topics and messages; a thread link is a message link without the
 * message id. An unknown chat gives undefined.
 */
import { CHAT_MAIN_THREAD_ID, PUBLIC_LINK_PREFIX } from '../../shared/constants';
import { isChatChannel, isChatSuperGroup } from '../helpers/chats';
import { getMainUsername } from '../helpers/peers';
import type { GlobalState } from '../types';
import { selectChat } from './chats';

export function selectMessageLink(global: GlobalState, chatId: string, threadId?: number, messageId?: number) {
  const chat = selectChat(global, chatId);
  if (!chat) return undefined;

  const idPrefix = isChatChannel(chat) || isChatSuperGroup(chat) ? '-100' : '-';
  // Without a username, the chat id loses its prefix: '-1001234567890' in a channel becomes
  // 'c/1234567890', and '-123' in a basic group becomes 'c/123'.
  const chatPart = getMainUsername(chat) ?? `c/${chatId.replace(idPrefix, '')}`;
  const threadPart = threadId && threadId !== CHAT_MAIN_THREAD_ID ? `/${threadId}` : '';
  return `${PUBLIC_LINK_PREFIX}${chatPart}${threadPart}${messageId ? `/${messageId}` : ''}`;
}

export function selectThreadLink(global: GlobalState, chatId: string, threadId?: number) {
  return selectMessageLink(global, chatId, threadId);
}
