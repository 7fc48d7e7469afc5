import { isChatGroup, isMessageLocal } from '../../../../global/helpers';
import { selectChat, selectChatFullInfo } from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../../shared/constants';
import { isUserId } from '../../../../shared/peerIds';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppMessage } from '../../../../shared/types';

/**
 * Whether the readers of a message can be listed. The server only stores them for small groups, and only for some days.
 */
export function selectCanShowSeenBy(global: GlobalState, message: AppMessage) {
  const chat = selectChat(global, message.chatId);
  const { seenByMaxChatMembers, seenByExpiresAt } = global.appConfig ?? {};
  if (!chat?.membersCount || !seenByMaxChatMembers || !seenByExpiresAt) return false;
  if (!isChatGroup(chat) || !message.isOutgoing || isMessageLocal(message)) return false;
  return chat.membersCount <= seenByMaxChatMembers && message.date > serverNowSeconds() - seenByExpiresAt;
}

/**
 * Whether the reactions can be listed with names. Channels don't tell them, and private chats have only one other
 * person.
 */
export function selectCanShowReactors(global: GlobalState, { chatId, reactions }: AppMessage) {
  const chat = selectChat(global, chatId);
  if (!chat || !isChatGroup(chat) || !reactions?.canSeeList) return false;
  return reactions.results.some(({ count }) => count > 0);
}

export function selectCanReact(global: GlobalState, message: AppMessage) {
  const { chatId } = message;
  if (isMessageLocal(message) || message.content.action || chatId === SERVICE_NOTIFICATIONS_USER_ID) return false;
  if (isUserId(chatId)) return true;
  return !selectChat(global, chatId)?.isForbidden && Boolean(selectChatFullInfo(global, chatId)?.enabledReactions);
}
