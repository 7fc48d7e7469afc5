import type { LimitName } from '../constants';
import type { AppChat } from './chats';
import type { AppDocument } from './media';
import type { AppReaction } from './reactions';
import type { AppUser } from './users';

/** The data that is needed after a restart to stay signed in. Keys and hashes are hexadecimal texts by data centre. */
export interface SessionData {
  mainDcId: number;
  keys: Record<number, string>;
  hashes: Record<number, string>;
  /**
   * Whether the session belongs to the test servers. The other servers reject such a session, so for a stored one this
   * value counts, and not the page's address.
   */
  isTest?: boolean;
}

export type AppPrivacyKey =
  | 'phoneNumber'
  | 'addByPhone'
  | 'lastSeen'
  | 'profilePhoto'
  | 'phoneCall'
  | 'phoneP2P'
  | 'forwards'
  | 'voiceMessages'
  | 'chatInvite'
  | 'bio';

export type AppPrivacyVisibility = 'everybody' | 'contacts' | 'closeFriends' | 'nonContacts' | 'nobody';

export interface AppPrivacyRules {
  visibility: AppPrivacyVisibility;
  /** The server sent only exceptions, without a general rule. */
  isUnspecified?: true;
  allowUserIds: string[];
  allowChatIds: string[];
  blockUserIds: string[];
  blockChatIds: string[];
}

/** If the user has left the group, only its id may be known. */
type AppInputPrivacyChat = Pick<AppChat, 'id'> & Partial<Pick<AppChat, 'type'>>;

export interface AppInputPrivacyRules {
  visibility: AppPrivacyVisibility;
  isUnspecified?: boolean;
  allowedUsers: Pick<AppUser, 'id' | 'accessHash'>[];
  allowedChats: AppInputPrivacyChat[];
  blockedUsers: Pick<AppUser, 'id' | 'accessHash'>[];
  blockedChats: AppInputPrivacyChat[];
}

export type AppReportReason =
  | 'spam'
  | 'violence'
  | 'childAbuse'
  | 'pornography'
  | 'copyright'
  | 'fake'
  | 'geoIrrelevant'
  | 'illegalDrugs'
  | 'personalDetails'
  | 'other';

export interface AppSession {
  isCurrent: boolean;
  isOfficialApp: boolean;
  isPasswordPending: boolean;
  hash: string;
  areCallsEnabled: boolean;
  areSecretChatsEnabled: boolean;
  isUnconfirmed?: boolean;
  deviceModel: string;
  platform: string;
  systemVersion: string;
  appName: string;
  appVersion: string;
  dateCreated: number;
  dateActive: number;
  ip: string;
  country: string;
  region: string;
}

export interface AppWebSession {
  hash: string;
  botId: string;
  platform: string;
  browser: string;
  dateCreated: number;
  dateActive: number;
  ip: string;
  region: string;
  domain: string;
}

export type AppUrlAuthResult =
  | { type: 'request'; domain: string; shouldRequestWriteAccess?: boolean; bot: AppUser }
  | { type: 'accepted'; url: string }
  | { type: 'default' };

export interface AppNotifySettings {
  chatId: string;
  /** `undefined` means that the settings for all chats of this type apply. */
  isMuted: boolean | undefined;
  isSilent?: true;
  shouldShowPreviews?: boolean;
  muteUntil?: number;
}

export type AppNotifyPeerType = 'contact' | 'group' | 'broadcast';

export interface AppDefaultNotifySettings {
  hasContactJoinedNotifications: boolean;
  hasPrivateChatsNotifications: boolean;
  hasPrivateChatsMessagePreview: boolean;
  hasGroupNotifications: boolean;
  hasGroupMessagePreview: boolean;
  hasBroadcastNotifications: boolean;
  hasBroadcastMessagePreview: boolean;
}

export interface AppCountry {
  isHidden?: boolean;
  iso2: string;
  defaultName: string;
  name?: string;
  countryCode: string;
  prefixes?: string[];
  patterns?: string[];
}

export interface AppCountryList {
  phoneCodes: AppCountry[];
  general: AppCountry[];
}

export interface AppWallpaper {
  slug: string;
  document: AppDocument;
}

export interface AppPluralForms {
  zeroValue?: string;
  oneValue?: string;
  twoValue?: string;
  fewValue?: string;
  manyValue?: string;
  otherValue?: string;
}

export type AppLangString = string | AppPluralForms;

/** Deleted texts keep their key with the value `undefined`. */
export type AppLangPack = Record<string, AppLangString | undefined>;

export interface AppLanguage {
  official?: boolean;
  rtl?: boolean;
  beta?: boolean;
  name: string;
  nativeName: string;
  langCode: string;
  baseLangCode?: string;
  pluralCode: string;
  stringsCount: number;
  translatedCount: number;
  translationsUrl: string;
}

/** Colours are in the form "#00ff7f". */
export interface AppPeerColorSet {
  isHidden?: boolean;
  colors?: string[];
  darkColors?: string[];
}

export type AppLimits = Record<LimitName, readonly [free: number, premium: number]>;

export interface AppConfig {
  /** The ids of audio documents by emoji. */
  emojiSounds: Record<string, string>;
  seenByMaxChatMembers?: number;
  seenByExpiresAt?: number;
  autologinDomains: string[];
  urlAuthDomains: string[];
  maxUniqueReactions?: number;
  premiumBotUsername?: string;
  premiumInvoiceSlug?: string;
  premiumPromoOrder?: string[];
  isPremiumPurchaseBlocked?: boolean;
  defaultEmojiStatusesStickerSetId?: string;
  topicsPinnedLimit?: number;
  maxUserReactionsDefault?: number;
  maxUserReactionsPremium?: number;
  hiddenMembersMinCount?: number;
  canDisplayAutoarchiveSetting?: boolean;
  limits: AppLimits;
  hash: number;
  areStoriesHidden?: boolean;
  storyExpirePeriod: number;
  storyViewersExpirePeriod: number;
  storyChangelogUserId: string;
}

export interface AppServerConfig {
  expiresAt: number;
  gifSearchUsername?: string;
  defaultReaction?: AppReaction;
  maxGroupSize: number;
  autologinToken?: string;
}
