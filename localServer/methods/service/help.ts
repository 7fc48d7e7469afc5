/*
 * Gives clients their general settings, the country list, the name colours and the support
 * contact. Most answers come from constants in this module, while the config's expiry and the
 * support user come from the world. Several answers carry a hash, and a client that sends the
 * current one back gets a short "not modified" instead of the data. The app config is kept as a
 * plain object and turned into the schema's JSON types by toJsonValue when it is sent.
 */
import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { listCountries } from '../../world/countries';
import { badRequest } from '../failure';
import type { On } from '../registry';
import { SERVICE_USER_ID } from '../signIn/signIn';

/**
 * Added to the world's clock for each request, so every config answer runs for an hour from the
 * moment it was asked for.
 */
const CONFIG_SECONDS = 3600;
/**
 * Only reported to clients here; no handler in this module enforces it.
 */
const MAX_GROUP_SIZE = 200;

/** Accent colours of names, as light and dark red-green-blue numbers. */
const PEER_COLORS: [light: number[], dark?: number[]][] = [
  [[0xcc5049]],
  [[0xd67722]],
  [[0x955cdb]],
  [[0x40a920]],
  [[0x309eba]],
  [[0x368ad1]],
  [[0xc7508b]],
  [
    [0xe15052, 0xf9ae63],
    [0xff9380, 0x992f37],
  ],
  [
    [0xe0802b, 0xfac534],
    [0xecb04e, 0xc35714],
  ],
  [
    [0xa05ff3, 0xf48fff],
    [0xc697ff, 0x5e31c8],
  ],
  [
    [0x27a910, 0xa7dc57],
    [0xa7eb6e, 0x167e2d],
  ],
  [
    [0x27acce, 0x82e8d6],
    [0x40d8d0, 0x045c7f],
  ],
  [
    [0x3391d4, 0x7dd3f0],
    [0x52bfff, 0x0b5494],
  ],
  [
    [0xdd4371, 0xffbe9f],
    [0xff86a6, 0x8e366e],
  ],
];

/** What every client asks before and beside everything else. */
export function addHelpMethods(on: On): void {
  on(
    Api.help.GetConfig,
    (_request, call) =>
      new Api.Config({
        expires: call.world.now() + CONFIG_SECONDS,
        maxGroupSize: MAX_GROUP_SIZE,
        gifSearchUsername: 'gif',
        defaultReaction: new Api.ReactionEmoji({ emoticon: '👍' }),
      }),
  );

  on(Api.help.GetNearestDc, () => new Api.NearestDc({ country: 'US' }));

  on(Api.help.GetCountriesList, ({ langCode, hash }) => {
    const list = listCountries(langCode);
    // The list has to be built first, because its hash belongs to the language asked for.
    return hash === list.hash ? new Api.help.CountriesListNotModified() : list;
  });

  on(Api.help.GetAppConfig, ({ hash }) => {
    if (hash === APP_CONFIG_HASH) return new Api.help.AppConfigNotModified();
    return new Api.help.AppConfig({ hash: APP_CONFIG_HASH, config: toJsonValue(APP_CONFIG) });
  });

  on(Api.help.GetPeerColors, ({ hash }) => {
    // The hash is the number of entries, 14 at present, so it changes only when colours are added
    // or removed.
    if (hash === PEER_COLORS.length) return new Api.help.PeerColorsNotModified();
    // A colour's id is its position in the list. New colours belong at the end, since one put in
    // between would renumber all that follow.
    return new Api.help.PeerColors({
      hash: PEER_COLORS.length,
      colors: PEER_COLORS.map(
        ([light, dark], colorId) =>
          new Api.help.PeerColorOption({
            colorId,
            // The first seven are drawn in the colours of the theme.
            colors: colorId < 7 ? undefined : new Api.help.PeerColorSet({ colors: light }),
            darkColors: dark && new Api.help.PeerColorSet({ colors: dark }),
          }),
      ),
    });
  });

  on(Api.help.GetSupport, (_request, call) => {
    // A user marked as support is preferred, and the service account steps in if there is none.
    // The request fails only when both are absent.
    const user = [...call.world.users.values()].find(({ isSupport }) => isSupport) ?? call.world.user(SERVICE_USER_ID);
    if (!user) throw badRequest('USER_ID_INVALID');
    return new Api.help.Support({ user: userView(call.world, call.userId, user) });
  });

  on(Api.help.AcceptTermsOfService, () => true);
}

type Json = null | boolean | number | string | Json[] | { [key: string]: Json };

/**
 * Has to change with every edit of APP_CONFIG, or clients that already hold this number are told
 * that nothing is new.
 */
const APP_CONFIG_HASH = 1;
const APP_CONFIG: Json = {
  reactions_uniq_max: 11,
  reactions_user_max_default: 1,
  reactions_user_max_premium: 3,
  emojies_send_dice: ['🎲'],
  emojies_sounds: {},
  chat_read_mark_expire_period: 604800,
  chat_read_mark_size_threshold: 100,
  stories_all_hidden: false,
  story_expire_period: 86400,
  story_viewers_expire_period: 86400,
  stories_changelog_user_id: 777000,
  autologin_domains: [],
  url_auth_domains: [],
  ignore_restriction_reasons: [],
  dialogs_pinned_limit_default: 5,
  dialogs_pinned_limit_premium: 10,
  dialog_filters_limit_default: 10,
  dialog_filters_limit_premium: 20,
  dialog_filters_chats_limit_default: 100,
  dialog_filters_chats_limit_premium: 200,
  upload_max_fileparts_default: 4000,
  upload_max_fileparts_premium: 8000,
  caption_length_limit_default: 1024,
  caption_length_limit_premium: 2048,
  about_length_limit_default: 70,
  about_length_limit_premium: 140,
};

/**
 * The order of the checks matters. Null has the type "object" in JavaScript, and Object.entries
 * would throw on it, so it comes first. Arrays have to be caught before the last line, which would
 * turn them into objects with the keys "0", "1" and so on. Nested values take the same path: ['🎲']
 * becomes a JsonArray with one JsonString.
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
