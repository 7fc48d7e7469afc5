/*
 * Builds the sender line of a search result, such as "Ada → Book club", from the loaded chats and
 * users.
 */
import { getSenderTitle, isChatGroup } from '../../../global/helpers';
import { isUserId } from '../../../shared/peerIds';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppMessage, AppUser } from '../../../shared/types';

/** Returns the sender of a found message and the chat that contains it. */
export function searchResultSenderTitle(
  translate: TranslateFunction,
  { chatId, senderId }: AppMessage,
  chatsById: Record<string, AppChat | undefined>,
  usersById: Record<string, AppUser | undefined>,
) {
  // A sender can be a user or a chat, and the form of the ID tells which record to look in.
  const sender = senderId ? (isUserId(senderId) ? usersById[senderId] : chatsById[senderId]) : undefined;
  if (!sender) return undefined;

  const chat = chatsById[chatId];
  const isSelf = 'isSelf' in sender && sender.isSelf;
  const title = chat && isSelf ? translate('FromYou') : getSenderTitle(translate, sender);
  // Own messages name the chat even if it's private, since the sender alone wouldn't tell where
  // they went. Messages from others name it just for groups.
  return chat && (isSelf || isChatGroup(chat)) ? `${title} → ${chat.title}` : title;
}
