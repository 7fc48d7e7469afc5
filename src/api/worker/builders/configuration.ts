/*
 * Turns the server's two configurations into records for the page. The app configuration passes
 * through configValuesOf, which makes it a plain object with the server's names, and then through
 * toAppConfig, which renames the values and fills in defaults. toAppLimits looks up each limit
 * twice, for free and for premium accounts. toAppServerConfig handles the other configuration on
 * its own.
 */
import { DEFAULT_LIMITS, type LimitName, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import type { AppConfig, AppLimits, AppServerConfig } from '../../../shared/types';
import type { Api } from '../../kordex';
import { toAppReaction } from './reactions';
import { toPlainJson } from './settings';

const DAY_SECONDS = 86400;

/** The server has two values for each limit. Their names begin with these texts. */
const LIMIT_STEMS: Record<LimitName, string> = {
  uploadMaxFileparts: 'upload_max_fileparts',
  stickersFaved: 'stickers_faved_limit',
  savedGifs: 'saved_gifs_limit',
  dialogFiltersChats: 'dialog_filters_chats_limit',
  dialogFilters: 'dialog_filters_limit',
  dialogFolderPinned: 'dialogs_pinned_limit',
  captionLength: 'caption_length_limit',
  channels: 'channels_limit',
  channelsPublic: 'channels_public_limit',
  aboutLength: 'about_length_limit',
  chatlistInvites: 'chatlist_invites_limit',
  chatlistJoined: 'chatlist_joined_limit',
  recommendedChannels: 'recommended_channels_limit',
};

/**
 * toAppConfig passes just the id on, so access_hash has to be read from the result of
 * configValuesOf.
 */
export type EmojiSound = { id: string; access_hash: string };

/** The server's names, with the types of their values. */
type ConfigValues = {
  /**
   * The keys are the emoji.
   */
  emojies_sounds?: Record<string, EmojiSound>;
  chat_read_mark_size_threshold?: number;
  chat_read_mark_expire_period?: number;
  autologin_domains?: string[];
  url_auth_domains?: string[];
  reactions_uniq_max?: number;
  premium_bot_username?: string;
  premium_invoice_slug?: string;
  premium_promo_order?: string[];
  premium_purchase_blocked?: boolean;
  default_emoji_statuses_stickerset_id?: string;
  topics_pinned_limit?: number;
  reactions_user_max_default?: number;
  reactions_user_max_premium?: number;
  hidden_members_group_size_min?: number;
  autoarchive_setting_available?: boolean;
  stories_all_hidden?: boolean;
  /**
   * In seconds, like the default of one day that replaces a missing value.
   */
  story_expire_period?: number;
  story_viewers_expire_period?: number;
  stories_changelog_user_id?: number;
};

export function configValuesOf({ config }: Api.help.AppConfig): ConfigValues {
  // A configuration without a value becomes an empty object, so later reads give undefined instead
  // of throwing. The cast checks nothing at run time: the types state what the server is expected
  // to send.
  return (toPlainJson(config) ?? {}) as ConfigValues;
}

export function toAppConfig(values: ConfigValues, hash: number): AppConfig {
  const sounds = Object.entries(values.emojies_sounds ?? {});
  // Most missing values stay undefined, but missing domain lists become [] and missing story
  // periods a day. With ?? a period of 0 is kept, unlike a limit of 0.
  return {
    emojiSounds: Object.fromEntries(sounds.map(([emoji, { id }]) => [emoji, id])),
    seenByMaxChatMembers: values.chat_read_mark_size_threshold,
    seenByExpiresAt: values.chat_read_mark_expire_period,
    autologinDomains: values.autologin_domains ?? [],
    urlAuthDomains: values.url_auth_domains ?? [],
    maxUniqueReactions: values.reactions_uniq_max,
    premiumBotUsername: values.premium_bot_username,
    premiumInvoiceSlug: values.premium_invoice_slug,
    premiumPromoOrder: values.premium_promo_order,
    isPremiumPurchaseBlocked: values.premium_purchase_blocked,
    defaultEmojiStatusesStickerSetId: values.default_emoji_statuses_stickerset_id,
    topicsPinnedLimit: values.topics_pinned_limit,
    maxUserReactionsDefault: values.reactions_user_max_default,
    maxUserReactionsPremium: values.reactions_user_max_premium,
    hiddenMembersMinCount: values.hidden_members_group_size_min,
    canDisplayAutoarchiveSetting: values.autoarchive_setting_available,
    limits: toAppLimits(values),
    hash,
    areStoriesHidden: values.stories_all_hidden,
    storyExpirePeriod: values.story_expire_period ?? DAY_SECONDS,
    storyViewersExpirePeriod: values.story_viewers_expire_period ?? DAY_SECONDS,
    storyChangelogUserId: String(values.stories_changelog_user_id ?? SERVICE_NOTIFICATIONS_USER_ID),
  };
}

/**
 * ConfigValues fits this parameter because it is a type alias. As an interface it would have no
 * implicit index signature, and the call wouldn't compile.
 */
function toAppLimits(values: Record<string, unknown>): AppLimits {
  // 0 means that the server doesn't set the limit.
  const limitOf = (key: string, fallback: number) => (values[key] as number | undefined) || fallback;
  const limits = Object.entries(LIMIT_STEMS).map(([name, stem]) => {
    const [free, premium] = DEFAULT_LIMITS[name as LimitName];
    // For channels, the stem gives the keys channels_limit_default and channels_limit_premium. The
    // pair keeps the order of DEFAULT_LIMITS: free first, then premium.
    return [name, [limitOf(`${stem}_default`, free), limitOf(`${stem}_premium`, premium)]];
  });
  return Object.fromEntries(limits) as AppLimits;
}

export function toAppServerConfig(config: Api.Config): AppServerConfig {
  return {
    expiresAt: config.expires,
    gifSearchUsername: config.gifSearchUsername,
    defaultReaction: config.defaultReaction && toAppReaction(config.defaultReaction),
    maxGroupSize: config.maxGroupSize,
    autologinToken: config.autologinToken,
  };
}
