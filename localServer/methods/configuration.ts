/*
 * Serves the settings that clients load: a small typed Config and a larger app config in JSON
 * form. The fixed part of the app config is built once when the module loads, with its limits
 * taken from LIMITS, so that clients are told the same numbers that the limits module holds.
 * GetAppConfig adds the values that depend on the world and turns the result into the schema's
 * JSON types through toJsonValue.
 */
import { PREMIUM_BOT } from '../payments/premium';
import { Api } from '../schema';
import { reactionNamed } from '../views/messageViews';
import { LOGIN_DOMAIN } from '../webApps/appDesk';
import type { World } from '../world/world';
import { LIMITS, MAX_GROUP_SIZE, MAX_PINNED_TOPICS, MIN_SIZE_TO_HIDE_MEMBERS } from './limits';
import type { On } from './registry';

/**
 * Added to the world's clock to say how long a Config is valid: fetched at 1000, it expires at
 * 4600.
 */
const CONFIG_SECONDS = 3600;
/**
 * Restricts the app config to what toJsonValue can convert. A bigint is not part of it, which is
 * why ids are turned into strings first.
 */
type Json = null | boolean | number | string | Json[] | { [key: string]: Json };

/**
 * A client that sends this number gets no settings, only word that nothing has changed. It
 * therefore has to change whenever APP_CONFIG does, or clients go on using the copy they have.
 */
const APP_CONFIG_HASH = 6;
/**
 * limitFields can be called here although it stands further down, because function declarations
 * are hoisted. Each of these calls adds two keys.
 */
const APP_CONFIG: { [key: string]: Json } = {
  reactions_uniq_max: 11,
  reactions_user_max_default: 1,
  reactions_user_max_premium: 3,
  emojies_send_dice: ['🎲'],
  chat_read_mark_expire_period: 604800,
  chat_read_mark_size_threshold: 100,
  stories_all_hidden: false,
  story_expire_period: 86400,
  story_viewers_expire_period: 86400,
  stories_changelog_user_id: 777000,
  autoarchive_setting_available: true,
  autologin_domains: [],
  url_auth_domains: [LOGIN_DOMAIN],
  ignore_restriction_reasons: [],
  ...limitFields('dialogs_pinned_limit', LIMITS.pinnedDialogs),
  ...limitFields('dialog_filters_limit', LIMITS.folders),
  ...limitFields('dialog_filters_chats_limit', LIMITS.folderChats),
  ...limitFields('chatlist_invites_limit', LIMITS.chatlistInvites),
  ...limitFields('chatlist_joined_limit', LIMITS.joinedChatlists),
  ...limitFields('channels_public_limit', LIMITS.publicChannels),
  ...limitFields('recommended_channels_limit', LIMITS.recommendedChannels),
  ...limitFields('caption_length_limit', LIMITS.captionLength),
  ...limitFields('about_length_limit', LIMITS.aboutLength),
  ...limitFields('upload_max_fileparts', LIMITS.fileParts),
  topics_pinned_limit: MAX_PINNED_TOPICS,
  hidden_members_group_size_min: MIN_SIZE_TO_HIDE_MEMBERS,
  premium_bot_username: PREMIUM_BOT,
};

/** The settings that every client asks for when it starts. */
export function addConfigurationMethods(on: On): void {
  on(Api.help.GetConfig, (_request, { world, possibleUserId }) => {
    // The request may come without a known user, so there may be no account to read the reaction
    // from.
    const name = possibleUserId === undefined ? '👍' : world.account(possibleUserId).defaultReaction;
    return new Api.Config({
      expires: world.now() + CONFIG_SECONDS,
      maxGroupSize: MAX_GROUP_SIZE,
      gifSearchUsername: 'gif',
      defaultReaction: reactionNamed(name),
    });
  });

  on(Api.help.GetAppConfig, ({ hash }, { world }) => {
    if (hash === APP_CONFIG_HASH) return new Api.help.AppConfigNotModified();
    // If no sticker set has this purpose, the id is sent as "0".
    const statuses = [...world.stickerSets.values()].find(({ purpose }) => purpose === 'EmojiDefaultStatuses');
    const config = {
      ...APP_CONFIG,
      emojies_sounds: emojiSounds(world),
      default_emoji_statuses_stickerset_id: String(statuses?.set.id ?? 0),
    };
    return new Api.help.AppConfig({ hash: APP_CONFIG_HASH, config: toJsonValue(config) });
  });

  on(Api.help.AcceptTermsOfService, () => true);
}

/**
 * Makes one pair of keys from a limit: the name "x" with free 5 and premium 10 gives { x_default:
 * 5, x_premium: 10 }.
 */
function limitFields(name: string, { free, premium }: { free: number; premium: number }) {
  return { [`${name}_default`]: free, [`${name}_premium`]: premium };
}

/**
 * Maps each emoticon to the document that holds its sound. Ids and access hashes are bigints and
 * travel as strings, since a JSON number could lose digits. A missing document gets the access
 * hash "0".
 */
function emojiSounds({ emojiSounds: sounds, documents }: World): Json {
  return Object.fromEntries(
    [...sounds.entries()].map(([emoticon, id]) => {
      const accessHash = String(documents.get(id)?.accessHash ?? 0n);
      return [emoticon, { id: String(id), access_hash: accessHash, file_reference_base64: '' }];
    }),
  );
}

/**
 * Converts a value and everything nested in it by calling itself for items and fields. Null and
 * arrays have to be caught before the last step, because typeof calls both "object":
 * Object.entries would throw on null and would turn an array into an object with the keys "0", "1"
 * and so on.
 */
function toJsonValue(value: Json): Api.TypeJSONValue {
  if (value === null) return new Api.JsonNull();
  if (typeof value === 'boolean') return new Api.JsonBool({ value });
  if (typeof value === 'number') return new Api.JsonNumber({ value });
  if (typeof value === 'string') return new Api.JsonString({ value });
  if (Array.isArray(value)) return new Api.JsonArray({ value: value.map(toJsonValue) });
  return new Api.JsonObject({
    value: Object.entries(value).map(([key, item]) => new Api.JsonObjectValue({ key, value: toJsonValue(item) })),
  });
}
