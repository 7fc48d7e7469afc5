import type { IconName } from '../../../shared/types';

export enum SymbolMenuTab {
  Emoji = 0,
  CustomEmoji = 1,
  Stickers = 2,
  GIFs = 3,
}

export type SymbolMenuTabButton = { tab: SymbolMenuTab; langKey: string; icon: IconName };

/** The tabs with symbols that are inserted in a text. */
export const TEXT_TABS: readonly SymbolMenuTabButton[] = [
  { tab: SymbolMenuTab.Emoji, langKey: 'Emoji', icon: 'smile' },
  { tab: SymbolMenuTab.CustomEmoji, langKey: 'StickersList.EmojiItem', icon: 'favorite' },
];

/** The tabs with media that are sent at once. */
export const MEDIA_TABS: readonly SymbolMenuTabButton[] = [
  { tab: SymbolMenuTab.Stickers, langKey: 'AccDescrStickers', icon: 'stickers' },
  { tab: SymbolMenuTab.GIFs, langKey: 'GifsTab', icon: 'gifs' },
];
