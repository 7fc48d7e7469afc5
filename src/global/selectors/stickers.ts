/*
 * Finds stickers, custom emoji and sticker sets in the state by emoji, id or short name. Emoji are
 * compared without the variation selector, so that both spellings match. Lookups in added sets go
 * through the packs of each set, whereas the animated emoji and gifts use an index that is built
 * once per list of stickers. Custom emoji that are not free are returned to premium users only.
 */
import { memoizeByObject } from '../../shared/memoize';
import type { AppSticker, AppStickerSet, AppStickerSetInfo } from '../../shared/types';
import type { GlobalState } from '../types';
import { selectIsCurrentUserPremium } from './currentUser';

const DEFAULT_EMOJI_STATUS_SET_ID = '7173162320003080';
const VARIATION_SELECTOR = '\uFE0F';
const KEYCAP = '\u20E3';
/**
 * Other durations, such as 2 months, have no digit here.
 */
const KEYCAP_DIGITS_BY_MONTHS: Record<number, number | undefined> = { 1: 1, 3: 2, 6: 3, 12: 4, 24: 5 };

/** Returns favourite stickers first, then those of the user's sets. */
export function selectStickersForEmoji(global: GlobalState, emoji: string): AppSticker[] {
  const { favorite, added } = global.stickers;
  const plainEmoji = toPlainEmoji(emoji);
  return [
    ...favorite.stickers.filter((sticker) => sticker.emoji && toPlainEmoji(sticker.emoji) === plainEmoji),
    ...readFromPacks(global, added.setIds, [emoji]),
  ];
}

export function selectCustomEmojiForEmoji(global: GlobalState, emoji: string): AppSticker[] {
  return selectCustomEmojisForEmojis(global, [emoji]);
}

export function selectCustomEmojisForEmojis(global: GlobalState, emojis: readonly string[]): AppSticker[] {
  // The ids of the added sets may still be undefined; the default in readFromPacks then gives an
  // empty list.
  const customEmojis = readFromPacks(global, global.customEmojis.added.setIds, emojis);
  return selectIsCurrentUserPremium(global) ? customEmojis : customEmojis.filter(({ isFree }) => isFree);
}

function readFromPacks(global: GlobalState, setIds: readonly string[] = [], emojis: readonly string[]) {
  // Packs may be keyed by either spelling, so both are tried. The Set keeps an emoji without the
  // selector from being looked up twice, which would return its stickers twice.
  const packKeys = new Set(emojis.flatMap((emoji) => [emoji, toPlainEmoji(emoji)]));
  return setIds.flatMap((setId) => {
    // The cast admits that a set can be missing from setsById although its id is listed. Such a
    // set adds nothing.
    const packs = (global.stickers.setsById[setId] as AppStickerSet | undefined)?.packs;
    return packs ? Array.from(packKeys).flatMap((key) => packs[key] ?? []) : [];
  });
}

export function selectStickerSet(global: GlobalState, set: string | AppStickerSetInfo): AppStickerSet | undefined {
  const { setsById } = global.stickers;
  if (typeof set === 'string') return setsById[set];
  // An id takes precedence: if its set is not there, the short name is not tried.
  if (set.id) return setsById[set.id];
  return set.shortName ? indexByShortName(setsById).get(set.shortName.toLowerCase()) : undefined;
}

/**
 * A Map keeps the last value written for a key, so the list is reversed to let the first set win.
 * With the sets 1 and 2 both called Cats, 2 is written first and then replaced by 1. Object.values
 * returns a new array, so reversing it leaves the state alone.
 */
const indexByShortName = memoizeByObject(
  // If several sets have the same name, the first one is used.
  (setsById: Record<string, AppStickerSet>) =>
    new Map(
      Object.values(setsById)
        .reverse()
        .map((set) => [set.shortName.toLowerCase(), set]),
    ),
);

export function selectIsSetPremium({ isEmoji, stickers }: Pick<AppStickerSet, 'isEmoji' | 'stickers'>) {
  // One sticker that is not free is enough. Without stickers the result is false.
  return Boolean(isEmoji && stickers?.some(({ isFree }) => !isFree));
}

export function selectIsDefaultEmojiStatusPack({ appConfig }: GlobalState, { id }: { id?: string }) {
  // Without the check of id, a missing id would equal a missing setting in the config and give
  // true.
  return Boolean(id && (id === appConfig?.defaultEmojiStatusesStickerSetId || id === DEFAULT_EMOJI_STATUS_SET_ID));
}

export function selectAnimatedEmoji({ animatedEmojis }: GlobalState, emoji: string) {
  return findStickerByEmoji(animatedEmojis, emoji);
}

export function selectAnimatedEmojiEffect({ animatedEmojiEffects }: GlobalState, emoji: string) {
  return findStickerByEmoji(animatedEmojiEffects, emoji);
}

/** Returns the id of an audio document. */
export function selectAnimatedEmojiSound({ appConfig }: GlobalState, emoji: string): string | undefined {
  return appConfig?.emojiSounds[toPlainEmoji(emoji)];
}

/** The gift stickers are assigned to the keycap emoji 1 to 5, for 1, 3, 6, 12 and 24 months. */
export function selectPremiumGiftSticker({ premiumGifts }: GlobalState, months = 1): AppSticker | undefined {
  const digit = KEYCAP_DIGITS_BY_MONTHS[months];
  const sticker = digit && findStickerByEmoji(premiumGifts, `${digit}${VARIATION_SELECTOR}${KEYCAP}`);
  // Covers both a duration without a digit and a digit without a sticker.
  return sticker || premiumGifts?.stickers?.[0];
}

function findStickerByEmoji(set: AppStickerSet | undefined, emoji: string) {
  return set?.stickers && indexByEmoji(set.stickers).get(toPlainEmoji(emoji));
}

// Memoized, because every message that consists of one emoji calls this after each change of the global.
const indexByEmoji = memoizeByObject((stickers: readonly AppSticker[]) => {
  const stickersByEmoji = new Map<string, AppSticker>();
  for (const sticker of stickers) {
    const emoji = sticker.emoji && toPlainEmoji(sticker.emoji);
    // The first sticker for an emoji wins, and those without an emoji are left out.
    if (emoji && !stickersByEmoji.has(emoji)) stickersByEmoji.set(emoji, sticker);
  }
  return stickersByEmoji;
});

/** Removes the variation selector, which some texts have and others lack. */
function toPlainEmoji(emoji: string) {
  return emoji.replace(VARIATION_SELECTOR, '');
}
