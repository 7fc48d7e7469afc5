/*
 * Converts protocol users into the records, statuses and full profiles that the page works with.
 * `toAppUsersAndStatuses` runs each user of an answer through `toAppUser` and `toAppUserStatus`
 * and merges repeated copies by ID. Statuses are kept apart from the records, which only say in
 * `noStatus` whether one was missing. Full profiles take their own path through
 * `toAppUserFullInfo`.
 */
import type { AppPremiumGiftOption, AppUser, AppUserFullInfo, AppUserStatus, AppUserType } from '../../../shared/types';
import { Api } from '../../kordex';
import { peerIdOf } from '../peerIds';
import { toAppBotInfo } from './bots';
import { fakeTypeOf, toAppUsernames } from './chats';
import { toAppPhoto } from './media';
import { toAppName } from './names';
import { toAppEmojiStatus, toAppPeerColor } from './peers';

/**
 * With a real user the result is never `undefined`. `toAppUsersAndStatuses` relies on this after
 * it has skipped the empty ones.
 */
export function toAppUser(user: Api.User): AppUser;
export function toAppUser(user: Api.TypeUser): AppUser | undefined;
export function toAppUser(user: Api.TypeUser): AppUser | undefined {
  if (!(user instanceof Api.User)) return undefined;

  const { bot, maxStoryId } = user;
  // A missing photo and an empty one are treated alike: both fields of the avatar become
  // `undefined` and so clear an older avatar.
  const photo = user.photo instanceof Api.UserProfilePhoto ? user.photo : undefined;
  // Fields that a user can lose are always present. With the value `undefined`, they delete what the page knows.
  return {
    id: peerIdOf(user.id, 'user'),
    isMin: Boolean(user.min),
    fakeType: fakeTypeOf(user),
    ...(user.self && { isSelf: true }),
    isPremium: Boolean(user.premium),
    isVerified: user.verified || undefined,
    isCloseFriend: user.closeFriend || undefined,
    ...(user.support && { isSupport: true }),
    isContact: user.contact || user.mutualContact || undefined,
    type: userTypeOf(user),
    firstName: toAppName(user.firstName),
    lastName: toAppName(user.lastName),
    ...(bot && { canBeInvitedToGroup: !user.botNochats }),
    usernames: toAppUsernames(user),
    phoneNumber: user.phone ?? '',
    noStatus: !user.status,
    ...(user.accessHash !== undefined && { accessHash: user.accessHash.toString() }),
    avatarHash: photo?.photoId.toString(),
    hasVideoAvatar: photo && Boolean(photo.hasVideo),
    emojiStatus: user.emojiStatus && toAppEmojiStatus(user.emojiStatus),
    areStoriesHidden: Boolean(user.storiesHidden),
    maxStoryId,
    hasStories: Boolean(maxStoryId) && !user.storiesUnavailable,
    ...(bot && user.botInlinePlaceholder && { botPlaceholder: user.botInlinePlaceholder }),
    ...(bot && user.botAttachMenu && { isAttachBot: true }),
    color: user.color && toAppPeerColor(user.color),
  };
}

function userTypeOf({ bot, deleted }: Api.User): AppUserType {
  // The order matters: a bot that was deleted has both flags and must remain a bot.
  if (bot) return 'userTypeBot';
  return deleted ? 'userTypeDeleted' : 'userTypeRegular';
}

export function toAppUserStatus(status: Api.TypeUserStatus | undefined): AppUserStatus {
  // A user without a status is handled like one with an empty status, so callers can pass the
  // field as it came.
  if (!status || status instanceof Api.UserStatusEmpty) return { type: 'userStatusEmpty' };
  if (status instanceof Api.UserStatusOnline) return { type: 'userStatusOnline', expires: status.expires };
  if (status instanceof Api.UserStatusOffline) return { type: 'userStatusOffline', wasOnline: status.wasOnline };
  if (status instanceof Api.UserStatusRecently) return { type: 'userStatusRecently' };
  if (status instanceof Api.UserStatusLastWeek) return { type: 'userStatusLastWeek' };
  // Whatever is left ends here, so a further kind of status needs its own line above this one.
  return { type: 'userStatusLastMonth' };
}

export function toAppUsersAndStatuses(protocolUsers: readonly Api.TypeUser[]) {
  const usersById = new Map<string, AppUser>();
  const userStatusesById: Record<string, AppUserStatus> = {};

  for (const protocolUser of protocolUsers) {
    // An empty user has neither a record nor a status to offer, and is left out of both results.
    if (!(protocolUser instanceof Api.User)) continue;

    // The first copy is stored in any case. A later one replaces it only while the stored copy is
    // reduced: after a reduced copy, Ann and Eve, both full, Ann stays.
    const user = toAppUser(protocolUser);
    // An answer may contain a user several times, and reduced copies lack most fields. So a full copy is kept.
    if (usersById.get(user.id)?.isMin !== false) usersById.set(user.id, user);
    // This is outside the condition above, so the last copy decides the status even if its record
    // was not kept.
    userStatusesById[user.id] = toAppUserStatus(protocolUser.status);
  }

  // The users come in the order in which their IDs first appeared, without duplicates.
  return { users: Array.from(usersById.values()), userStatusesById };
}

/**
 * Reads only the profile; the `users` and `chats` of the same answer are not touched here. The bot
 * info is given the ID of the user, since bot and user are the same peer.
 */
export function toAppUserFullInfo({ fullUser }: Api.users.UserFull): AppUserFullInfo {
  const { premiumGifts, botInfo } = fullUser;
  return {
    bio: fullUser.about,
    commonChatsCount: fullUser.commonChatsCount,
    pinnedMessageId: fullUser.pinnedMsgId,
    isBlocked: Boolean(fullUser.blocked),
    noVoiceMessages: Boolean(fullUser.voiceMessagesForbidden),
    hasPinnedStories: Boolean(fullUser.storiesPinnedAvailable),
    isTranslationDisabled: Boolean(fullUser.translationsDisabled),
    profilePhoto: toAppPhoto(fullUser.profilePhoto),
    fallbackPhoto: toAppPhoto(fullUser.fallbackPhoto),
    personalPhoto: toAppPhoto(fullUser.personalPhoto),
    ...(premiumGifts && { premiumGifts: premiumGifts.map(toAppPremiumGiftOption) }),
    ...(botInfo && { botInfo: toAppBotInfo(botInfo, peerIdOf(fullUser.id, 'user')) }),
  };
}

function toAppPremiumGiftOption({ months, currency, amount, botUrl }: Api.PremiumGiftOption): AppPremiumGiftOption {
  // The protocol sends a 64-bit amount as a bigint. `Number` is exact up to 2^53 - 1, and the unit
  // stays as it was: 999n becomes 999.
  return { months, currency, amount: Number(amount), botUrl };
}
