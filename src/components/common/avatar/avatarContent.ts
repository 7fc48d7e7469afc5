import { isDeletedUser, isNonBotServiceUserId, isPeerChat } from '../../../global/helpers';
import { getFirstLetters } from '../../../shared/formats/initials';
import { isUserId } from '../../../shared/peerIds';
import type { AppChat, AppPeer, IconName } from '../../../shared/types';

/** Some chats have a sign of their own in place of a photo. */
export function getAvatarIcon(peer: AppPeer | undefined, isSavedMessages = false): IconName | undefined {
  if (isSavedMessages) return 'avatar-saved-messages';
  if (!peer) return undefined;
  if (!isPeerChat(peer) && isDeletedUser(peer)) return 'avatar-deleted-account';
  return isNonBotServiceUserId(peer.id) ? 'reply-filled' : undefined;
}

/** People have two letters, groups and channels one. */
export function getAvatarInitials(name: string | undefined, chat?: Pick<AppChat, 'id'>) {
  return name && getFirstLetters(name, chat && !isUserId(chat.id) ? 1 : 2);
}
