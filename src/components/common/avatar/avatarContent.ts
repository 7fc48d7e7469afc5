import { isDeletedUser, isNonBotServiceUserId, isPeerChat } from '../../../global/helpers';
import { getFirstLetters } from '../../../shared/formats/initials';
import { isUserId } from '../../../shared/peerIds';
import type { AppChat, AppPeer, IconName } from '../../../shared/types';

const CLASS_NAMES_BY_ICON: Partial<Record<IconName, string>> = {
  'avatar-saved-messages': 'saved-messages',
  'avatar-deleted-account': 'deleted-account',
  'reply-filled': 'replies-bot-account',
};

/** Some chats have a sign of their own in place of a photo, and so has somebody whose name is still to be typed. */
export function getAvatarIcon(peer: AppPeer | undefined, isSavedMessages = false, name?: string): IconName | undefined {
  if (isSavedMessages) return 'avatar-saved-messages';
  if (!peer) return name === '' ? 'user-filled' : undefined;
  if (!isPeerChat(peer) && isDeletedUser(peer)) return 'avatar-deleted-account';
  return isNonBotServiceUserId(peer.id) ? 'reply-filled' : undefined;
}

/** The class that gives such a sign its colour. */
export function getAvatarIconClass(icon: IconName | undefined) {
  return icon && CLASS_NAMES_BY_ICON[icon];
}

/** People have two letters, groups and channels one. */
export function getAvatarInitials(name: string | undefined, chat?: Pick<AppChat, 'id'>) {
  return name && getFirstLetters(name, chat && !isUserId(chat.id) ? 1 : 2);
}
