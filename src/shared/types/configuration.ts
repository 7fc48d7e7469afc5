/*
 * Describes settings that come from the server, as data without behaviour. The two configuration
 * records are independent of each other, and many limits are optional, so readers need a fallback.
 */
import type { LimitName } from '../constants';
import type { AppReaction } from './reactions';

/** What the server lets the application do and show. */
export interface AppConfiguration {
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
  /** Each limit as [default, premium]. */
  limits: Record<LimitName, readonly [number, number]>;
  hash: number;
  areStoriesHidden?: boolean;
  storyExpirePeriod: number;
  storyViewersExpirePeriod: number;
  storyChangelogUserId: string;
}

/**
 * Unlike `AppConfiguration`, this record carries the end of its own validity, so code that keeps
 * it must compare `expiresAt` with the current time.
 */
export interface AppServerConfiguration {
  expiresAt: number;
  gifSearchUsername?: string;
  defaultReaction?: AppReaction;
  maxGroupSize: number;
  autologinToken?: string;
}

export interface AppPeerColorOption {
  isHidden?: true;
  /** Texts such as "#1a2b3c". */
  colors?: string[];
  /**
   * Optional independently of `colors`, so a dark theme can't count on finding it.
   */
  darkColors?: string[];
}
