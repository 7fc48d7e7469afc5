/*
 * Converts account settings and related answers of the server: sessions, website logins,
 * notification settings, countries, wallpapers, language packs, colours and JSON values. Most
 * builders only pick and rename fields. toAppUrlAuthResult is the exception, since it also stores
 * the bot in the local database. Several return undefined for variants that the app has no form
 * for, so callers have to handle that.
 */
import { selectKeys } from '../../../shared/collections';
import type {
  AppCountry,
  AppLangPack,
  AppLangString,
  AppNotifySettings,
  AppSession,
  AppUrlAuthResult,
  AppWallpaper,
  AppWebSession,
} from '../../../shared/types';
import { Api } from '../../kordex';
import { addUserToLocalDb } from '../localDb';
import { peerIdOf, peerIdOfPeer } from '../peerIds';
import { ownMuteOf } from './chats';
import { toAppDocument } from './media';
import { toAppUser } from './users';

/**
 * The protocol says what is disabled and the app what is enabled, so the two request flags are
 * negated. An absent flag therefore means enabled. The hash becomes a string, as in
 * toAppWebSession.
 */
export function toAppSession(session: Api.Authorization): AppSession {
  return {
    isCurrent: Boolean(session.current),
    isOfficialApp: Boolean(session.officialApp),
    isPasswordPending: Boolean(session.passwordPending),
    hash: session.hash.toString(),
    areCallsEnabled: !session.callRequestsDisabled,
    areSecretChatsEnabled: !session.encryptedRequestsDisabled,
    isUnconfirmed: session.unconfirmed,
    ...selectKeys(session, [
      'deviceModel',
      'platform',
      'systemVersion',
      'appName',
      'appVersion',
      'dateCreated',
      'dateActive',
      'ip',
      'country',
      'region',
    ]),
  };
}

export function toAppWebSession(session: Api.WebAuthorization): AppWebSession {
  return {
    hash: session.hash.toString(),
    botId: peerIdOf(session.botId, 'user'),
    ...selectKeys(session, ['platform', 'browser', 'dateCreated', 'dateActive', 'ip', 'region', 'domain']),
  };
}

export function toAppUrlAuthResult(result: Api.TypeUrlAuthResult): AppUrlAuthResult | undefined {
  if (result instanceof Api.UrlAuthResultRequest) {
    const { domain, requestWriteAccess } = result;
    // Without a full user there is no bot to show, so the request is given up before anything is
    // stored.
    if (!(result.bot instanceof Api.User)) return undefined;

    // Stored as the protocol object, because the app's version of the user is all that the caller
    // receives.
    addUserToLocalDb(result.bot);
    return { type: 'request', domain, shouldRequestWriteAccess: requestWriteAccess, bot: toAppUser(result.bot) };
  }
  if (result instanceof Api.UrlAuthResultAccepted) return { type: 'accepted', url: result.url };
  return result instanceof Api.UrlAuthResultDefault ? { type: 'default' } : undefined;
}

/**
 * The mute state comes from ownMuteOf, whereas silence is decided by the sound alone. Previews are
 * included only when the peer has a setting for them, so an explicit false isn't confused with no
 * setting.
 */
export function toAppNotifySettings(settings: Api.PeerNotifySettings, peer: Api.TypePeer): AppNotifySettings {
  const { otherSound, showPreviews, muteUntil } = settings;
  // Both a missing sound and the explicit "none" count as silent.
  const hasSound = otherSound && !(otherSound instanceof Api.NotificationSoundNone);
  return {
    chatId: peerIdOfPeer(peer),
    isMuted: ownMuteOf(settings),
    ...(!hasSound && { isSilent: true }),
    ...(showPreviews !== undefined && { shouldShowPreviews: showPreviews }),
    muteUntil,
  };
}

/**
 * Joins a country with one of its calling codes, so a country with several codes needs a call for
 * each.
 */
export function toAppCountry(country: Api.help.Country, code: Api.help.CountryCode): AppCountry {
  return {
    isHidden: country.hidden,
    ...selectKeys(country, ['iso2', 'defaultName', 'name']),
    ...selectKeys(code, ['countryCode', 'prefixes', 'patterns']),
  };
}

export function toAppWallpaper(wallpaper: Api.TypeWallPaper): AppWallpaper | undefined {
  // A wallpaper without a file has no document, and the one below is also undefined if its
  // document can't be converted.
  if (wallpaper instanceof Api.WallPaperNoFile) return undefined;

  const document = toAppDocument(wallpaper.document);
  return document && { slug: wallpaper.slug, document };
}

/**
 * Deleted strings keep their key with an undefined value, which lets a caller tell a deletion from
 * a string that wasn't mentioned. If a key occurs twice, the later entry wins.
 */
export function toAppLangStrings({ strings }: { strings: readonly Api.TypeLangPackString[] }): AppLangPack {
  return Object.fromEntries(strings.map((string) => [string.key, toAppLangString(string)]));
}

export function toAppLangString(string: Api.TypeLangPackString): AppLangString | undefined {
  if (string instanceof Api.LangPackString) return string.value;
  if (!(string instanceof Api.LangPackStringPluralized)) return undefined;

  const { zeroValue, oneValue, twoValue, fewValue, manyValue, otherValue } = string;
  return { zeroValue, oneValue, twoValue, fewValue, manyValue, otherValue };
}

export function toColorList(set: Api.help.TypePeerColorSet): string[] | undefined {
  // Padding to six digits matters for colours with little red: 255 becomes '#0000ff' instead of
  // the invalid '#ff'.
  return set instanceof Api.help.PeerColorSet
    ? set.colors.map((color) => `#${color.toString(16).padStart(6, '0')}`)
    : undefined;
}

type PlainJson = undefined | string | boolean | number | PlainJson[] | { [key: string]: PlainJson };

/**
 * Calls itself for the members of arrays and objects, so nesting of any depth is unwrapped. Null
 * becomes undefined, but the key or place that held it stays.
 */
export function toPlainJson(json: Api.TypeJSONValue): PlainJson {
  if (json instanceof Api.JsonNull) return undefined;
  if (json instanceof Api.JsonArray) return json.value.map(toPlainJson);
  if (json instanceof Api.JsonObject) {
    return Object.fromEntries(json.value.map(({ key, value }) => [key, toPlainJson(value)]));
  }
  // Strings, numbers and booleans are left, and they hold their plain value directly.
  return json.value;
}
