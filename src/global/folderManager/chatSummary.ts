import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppChat, AppUser } from '../../shared/types';
import { getIsChatMuted, isChatArchived } from '../helpers/chats';
import { isHistoryClearMessage } from '../helpers/messages';
import { isUserBot } from '../helpers/users';
import { countUnmutedMessages, countUnreadMessages } from '../reducers/unread';
import type { SettingsState } from '../types';

/** The properties of a chat on which folders depend. If all stay equal, no folder changes. */
export type ChatSummary = {
  id: string;
  type: AppChat['type'];
  /** The time of the last event in the chat. */
  order: number;
  isInActiveList: boolean;
  isInArchivedList: boolean;
  /** False for chats that are only shown on a screen of their own. These are in no folder. */
  isListed: boolean;
  isArchived: boolean;
  isMuted: boolean;
  isUnread: boolean;
  hasUnreadMentions: boolean;
  /** The number that the chat adds to the counter on a folder's tab. */
  notificationsCount: number;
  isUserBot?: boolean;
  isUserContact?: boolean;
};

/** Used for chats that are in a list, but whose record has not loaded yet. */
export const UNKNOWN_CHAT: ChatSummary = {
  id: '',
  type: 'chatTypePrivate',
  order: 0,
  isInActiveList: false,
  isInArchivedList: false,
  isListed: false,
  isArchived: false,
  isMuted: false,
  isUnread: false,
  hasUnreadMentions: false,
  notificationsCount: 0,
};

type ListMembership = Pick<ChatSummary, 'isInActiveList' | 'isInArchivedList'>;

export function buildChatSummary(
  chat: AppChat,
  user: AppUser | undefined,
  { isInActiveList, isInArchivedList }: ListMembership,
  { byKey, notifyExceptions }: SettingsState,
): ChatSummary {
  const { unreadMentionsCount = 0 } = chat;
  const unreadCount = countUnreadMessages(chat);
  const isMuted = getIsChatMuted(chat, byKey, notifyExceptions);
  const isUnread = Boolean(unreadCount || unreadMentionsCount || chat.hasUnreadMark);
  // A chat that the user has marked as unread counts as one, although it has no unread messages.
  const markCount = isUnread && !isMuted && !unreadMentionsCount ? 1 : 0;

  return {
    id: chat.id,
    type: chat.type,
    order: Math.max(chat.creationDate ?? 0, chat.draftDate ?? 0, chat.lastMessage?.date ?? 0),
    isInActiveList,
    isInArchivedList,
    isListed: (isInActiveList || isInArchivedList) && isShownInLists(chat),
    isArchived: isChatArchived(chat),
    isMuted,
    isUnread,
    hasUnreadMentions: unreadMentionsCount > 0,
    notificationsCount: unreadMentionsCount + (unreadCount ? countUnmutedMessages(chat, isMuted) : markCount),
    isUserBot: user && isUserBot(user),
    isUserContact: user && Boolean(user.isContact),
  };
}

function isShownInLists({ id, isRestricted, isNotJoined, migratedTo, lastMessage }: AppChat) {
  if (isRestricted || isNotJoined || migratedTo) return false;
  return id !== SERVICE_NOTIFICATIONS_USER_ID || Boolean(lastMessage && !isHistoryClearMessage(lastMessage));
}
