/*
 * Converts updates about the account itself: configuration, privacy, new sessions, sticker lists
 * and bot menus. Many of them carry no data and merely tell the page that a list has changed.
 * `UpdateConfig` also has an effect in the worker, as it passes the own user's premium state to
 * the client. Large numeric ids and hashes leave here as text.
 */
import { Api } from '../../../kordex';
import { toAppMenuButton } from '../../builders/bots';
import { toAppStickerSet } from '../../builders/media';
import { privacyKeyName, toAppPrivacyRules } from '../../builders/privacy';
import { setClientPremium } from '../../client';
import { getOwnUserId } from '../../ownUser';
import { peerIdOf } from '../../peerIds';
import type { Converters } from './types';

/** Updates about the account's settings and lists: privacy, sessions, stickers, bots. */
export const settingsConverters: Converters = {
  // `convertUpdate` has saved the entities already; here they are searched for the own user. If
  // that user isn't among them, the client keeps its premium state.
  UpdateConfig(_update, entities = []) {
    const ownUser = entities.find(
      (entity): entity is Api.User => entity instanceof Api.User && peerIdOf(entity.id, 'user') === getOwnUserId(),
    );
    if (ownUser) setClientPremium({ isPremium: ownUser.premium });
    return { '@type': 'updateConfig' };
  },

  UpdatePrivacy({ key, rules }) {
    const name = privacyKeyName(key);
    // A key without a name gives a falsy result, which `convertUpdate` doesn't queue.
    return name && { '@type': 'updatePrivacy', key: name, rules: toAppPrivacyRules(rules) };
  },

  // `hash` is turned into text, the form in which the page gets it.
  UpdateNewAuthorization: ({ hash, date, device, location, unconfirmed }) => ({
    '@type': 'updateNewAuthorization',
    hash: hash.toString(),
    date,
    device,
    location,
    isUnconfirmed: unconfirmed,
  }),

  // Orders of mask sets are ignored. The rest are either custom emoji or ordinary stickers, told
  // apart by `isCustomEmoji`.
  UpdateMoveStickerSetToTop: ({ masks, emojis, stickerset }) =>
    masks ? undefined : { '@type': 'updateMoveStickerSetToTop', isCustomEmoji: emojis, id: stickerset.toString() },

  UpdateStickerSetsOrder: ({ masks, emojis, order }) =>
    masks ? undefined : { '@type': 'updateStickerSetsOrder', order: order.map(String), isCustomEmoji: emojis },

  UpdateNewStickerSet({ stickerset }) {
    // Other forms of the answer lack the full set that `toAppStickerSet` is given here.
    if (!(stickerset instanceof Api.messages.StickerSet)) return undefined;
    const stickerSet = toAppStickerSet(stickerset.set);
    return { '@type': 'updateStickerSet', id: stickerSet.id, stickerSet };
  },

  // These seven name no items, so the page learns that the list is out of date but not what
  // changed.
  UpdateFavedStickers: () => ({ '@type': 'updateFavoriteStickers' }),
  UpdateRecentStickers: () => ({ '@type': 'updateRecentStickers' }),
  UpdateRecentReactions: () => ({ '@type': 'updateRecentReactions' }),
  UpdateStickerSets: () => ({ '@type': 'updateStickerSets' }),
  UpdateSavedGifs: () => ({ '@type': 'updateSavedGifs' }),
  UpdateRecentEmojiStatuses: () => ({ '@type': 'updateRecentEmojiStatuses' }),
  UpdateAttachMenuBots: () => ({ '@type': 'updateAttachMenuBots' }),

  UpdateWebViewResultSent: ({ queryId }) => ({ '@type': 'updateWebViewResultSent', queryId: queryId.toString() }),

  UpdateBotMenuButton: ({ botId, button }) => ({
    '@type': 'updateBotMenuButton',
    botId: peerIdOf(botId, 'user'),
    button: toAppMenuButton(button),
  }),
};
