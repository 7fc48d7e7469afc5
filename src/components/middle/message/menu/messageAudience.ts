import { isChatGroup, isMessageLocal } from '../../../../global/helpers';
import { selectChat, selectChatFullInfo } from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../../../shared/constants';
import { isUserId } from '../../../../shared/peerIds';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppMessage } from '../../../../shared/types';

/** The server keeps it for small groups and for some days only. */
export function selectCanShowSeenBy(global: GlobalState, message: AppMessage) {
  const chat = selectChat(global, message.chatId);
  const { seenByMaxChatMembers, seenByExpiresAt } = global.appConfig ?? {};
  if (!chat?.membersCount || !seenByMaxChatMembers || !seenByExpiresAt) return false;
  if (!isChatGroup(chat) || !message.isOutgoing || isMessageLocal(message)) return false;
  return chat.membersCount <= seenByMaxChatMembers && message.date > serverNowSeconds() - seenByExpiresAt;
}

/** In channels nobody is named, and in private chats there is nobody else. */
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
