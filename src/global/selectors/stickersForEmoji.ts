/*
 * Collects the stickers and custom emoji that fit an emoji. Favourites are filtered directly,
 * while added sets are searched through their packs, set by set in the order of their ids. Users
 * without premium get only the custom emoji that are free.
 */
import type { AppSticker, AppStickerSet } from '../../shared/types';
import type { GlobalState } from '../types';
import { selectIsCurrentUserPremium } from './currentUser';

const VARIATION_SELECTOR = '\uFE0F';

/** Favourite stickers first, then those of the added sets. */
export function selectStickersForEmoji(global: GlobalState, emoji: string): AppSticker[] {
  const { favorite, added } = global.stickers;
  return [
    ...favorite.stickers.filter((sticker) => sticker.emoji === emoji),
    ...readFromPacks(global, added.setIds, [emoji]),
  ];
}

export function selectCustomEmojiForEmoji(global: GlobalState, emoji: string): AppSticker[] {
  return selectCustomEmojisForEmojis(global, [emoji]);
}

export function selectCustomEmojisForEmojis(global: GlobalState, emojis: readonly string[]): AppSticker[] {
  const customEmojis = readFromPacks(global, global.customEmojis.added.setIds, emojis);
  return selectIsCurrentUserPremium(global) ? customEmojis : customEmojis.filter(({ isFree }) => isFree);
}

function readFromPacks(global: GlobalState, setIds: readonly string[] = [], emojis: readonly string[]) {
  // Each emoji is tried as given and without the variation selector; the Set removes the duplicate
  // if both are the same.
  const packKeys = new Set(emojis.flatMap((emoji) => [emoji, emoji.replace(VARIATION_SELECTOR, '')]));
  return setIds.flatMap((setId) => {
    // A listed set may have no record yet, in which case it is skipped.
    const packs = (global.stickers.setsById[setId] as AppStickerSet | undefined)?.packs;
    return packs ? Array.from(packKeys).flatMap((key) => packs[key] ?? []) : [];
  });
}
