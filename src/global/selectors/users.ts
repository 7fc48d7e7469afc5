/*
 * Looks up users, and peers that may be either users or chats, in the shared state. Records,
 * online statuses and full infos are stored separately under the same id, so one may be loaded
 * without the others. The selectors only read what is loaded and request nothing.
 */
import { isUserId } from '../../shared/peerIds';
import type { AppChat, AppChatFullInfo, AppPeer, AppUser, AppUserFullInfo, AppUserStatus } from '../../shared/types';
import { getPrivateChatUserId } from '../helpers/chats';
import { hasId } from '../helpers/idLists';
import { isUserBot } from '../helpers/users';
import type { GlobalState } from '../types';

export function selectUser(global: GlobalState, userId: string): AppUser | undefined {
  return global.users.byId[userId];
}

export function selectUserStatus(global: GlobalState, userId: string): AppUserStatus | undefined {
  return global.users.statusesById[userId];
}

export function selectUserFullInfo(global: GlobalState, userId: string): AppUserFullInfo | undefined {
  return global.users.fullInfoById[userId];
}

/** Returns false for users who hide their last online time. */
export function selectUserWasOnline(global: GlobalState, userId: string) {
  const status = selectUserStatus(global, userId);
  return Boolean(status?.type === 'userStatusOffline' && status.wasOnline);
}

export function selectIsUserBlocked(global: GlobalState, userId: string) {
  // Undefined means that the full info isn't loaded, which is not the same as not being blocked.
  return selectUserFullInfo(global, userId)?.isBlocked;
}

export function selectBot(global: GlobalState, userId: string) {
  const user = selectUser(global, userId);
  return user && isUserBot(user) ? user : undefined;
}

export function selectIsTrustedBot(global: GlobalState, botId: string) {
  // Either a verified account or an entry in the user's own list is enough. The id isn't checked
  // to be that of a bot.
  return Boolean(selectUser(global, botId)?.isVerified || global.trustedBotIds.includes(botId));
}

export function selectIsContact(global: GlobalState, { id }: Pick<AppPeer, 'id'>) {
  return hasId(global.contactList?.userIds, id);
}

/** Searches all users, so it is only for actions, and too slow for containers. */
export function selectUserByPhoneNumber(global: GlobalState, phoneNumber: string): AppUser | undefined {
  // Stored numbers are matched as bare digits, so '+12 34-5' is searched as '12345'. The whole
  // number has to match, including the country code.
  const digits = phoneNumber.replace(/[^0-9]/g, '');
  return Object.values(global.users.byId).find((user) => user.phoneNumber === digits);
}

export function selectPeer(global: GlobalState, peerId: string): AppPeer | undefined {
  // Users come first, so an id that is present in both records gives the user and not the chat.
  return selectUser(global, peerId) ?? (global.chats.byId[peerId] as AppChat | undefined);
}

export function selectPeerFullInfo(global: GlobalState, peerId: string): AppUserFullInfo | AppChatFullInfo | undefined {
  // Here the form of the id decides, not the loaded records, so this works even if the peer itself
  // isn't loaded.
  return isUserId(peerId) ? selectUserFullInfo(global, peerId) : global.chats.fullInfoById[peerId];
}

export function selectPrivateChatUser(global: GlobalState, chat: Pick<AppChat, 'id' | 'type'>) {
  const userId = getPrivateChatUserId(chat);
  return userId ? selectUser(global, userId) : undefined;
}
