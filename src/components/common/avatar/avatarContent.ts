import { isDeletedUser, isNonBotServiceUserId, isPeerChat } from '../../../global/helpers';
import { getFirstLetters } from '../../../shared/formats/initials';
import { isUserId } from '../../../shared/peerIds';
import type { AppChat, AppPeer, IconName } from '../../../shared/types';

const CLASS_NAMES_BY_ICON: Partial<Record<IconName, string>> = {
  'avatar-saved-messages': 'saved-messages',
  'avatar-deleted-account': 'deleted-account',
  'reply-filled': 'replies-bot-account',
};

/** Returns the icon of chats that have one instead of a photo, or of a new person without a name. */
export function getAvatarIcon(peer: AppPeer | undefined, isSavedMessages = false, name?: string): IconName | undefined {
  if (isSavedMessages) return 'avatar-saved-messages';
  if (!peer) return name === '' ? 'user-filled' : undefined;
  if (!isPeerChat(peer) && isDeletedUser(peer)) return 'avatar-deleted-account';
  return isNonBotServiceUserId(peer.id) ? 'reply-filled' : undefined;
}

/** Returns the class name for the colour of such an icon. */
export function getAvatarIconClass(icon: IconName | undefined) {
  return icon && CLASS_NAMES_BY_ICON[icon];
}

/** Returns two letters for people, and one for groups and channels. */
export function getAvatarInitials(name: string | undefined, chat?: Pick<AppChat, 'id'>) {
  return name && getFirstLetters(name, chat && !isUserId(chat.id) ? 1 : 2);
}
