/*
 * Splits what is known of a user into the base record, the online status and the full details. The
 * status and the details carry no user id, so the id has to travel beside them, as it does in
 * `updateUserStatus` and `updateUser`.
 */
import type { AppBotInfo } from './bots';
import type { AppPhoto } from './media';
import type { AppEmojiStatus, AppFakeType, AppPeerColor, AppUsername } from './peers';

export type AppUserType = 'userTypeBot' | 'userTypeDeleted' | 'userTypeRegular';

export interface AppUser {
  id: string;
  isMin: boolean;
  fakeType?: AppFakeType;
  /**
   * Typed `true`, so `false` can't be assigned. In a partial update, an explicit `undefined`
   * clears the flag, while leaving the field out keeps it.
   */
  isSelf?: true;
  isPremium?: boolean;
  isVerified?: true;
  isCloseFriend?: boolean;
  isSupport?: true;
  isContact?: boolean;
  type: AppUserType;
  firstName?: string;
  lastName?: string;
  canBeInvitedToGroup?: boolean;
  usernames?: AppUsername[];
  phoneNumber: string;
  noStatus?: boolean;
  accessHash?: string;
  avatarHash?: string;
  emojiStatus?: AppEmojiStatus;
  hasVideoAvatar?: boolean;
  areStoriesHidden?: boolean;
  maxStoryId?: number;
  hasStories?: boolean;
  botPlaceholder?: string;
  isAttachBot?: boolean;
  color?: AppPeerColor;

  // Only the page sets the following fields. Records from the worker don't have them.

  photos?: AppPhoto[];
  commonChats?: { maxId?: string; ids: string[]; isFullyLoaded: boolean };
  hasUnreadStories?: boolean;
}

/**
 * Only the online and offline variants carry a time, each under its own name, so check `type`
 * before reading one.
 */
export type AppUserStatus =
  | { type: 'userStatusEmpty' | 'userStatusRecently' | 'userStatusLastWeek' | 'userStatusLastMonth' }
  | { type: 'userStatusOnline'; expires: number }
  | { type: 'userStatusOffline'; wasOnline: number };

export interface AppPremiumGiftOption {
  months: number;
  currency: string;
  amount: number;
  botUrl: string;
}

export interface AppUserFullInfo {
  bio?: string;
  commonChatsCount?: number;
  pinnedMessageId?: number;
  isBlocked?: boolean;
  noVoiceMessages?: boolean;
  hasPinnedStories?: boolean;
  isTranslationDisabled?: boolean;
  profilePhoto?: AppPhoto;
  fallbackPhoto?: AppPhoto;
  personalPhoto?: AppPhoto;
  premiumGifts?: AppPremiumGiftOption[];
  botInfo?: AppBotInfo;
}
