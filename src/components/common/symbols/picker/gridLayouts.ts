/*
 * Chooses the cell size and gaps from which `useGridSight` works out its columns, rows and styles.
 * Emoji and stickers differ in size, while mobile only changes the gaps.
 */
import { scaleWithText } from '../../../../framework';
import type { GridLayout } from './useGridSight';

/**
 * Both sizes are computed once, when the module loads.
 */
const EMOJI_SIZE_PICKER = scaleWithText(36);
const STICKER_SIZE_PICKER = scaleWithText(72);

const LAYOUTS = {
  emoji: { itemSize: EMOJI_SIZE_PICKER, gapX: 10, gapY: 4 },
  emojiOnMobile: { itemSize: EMOJI_SIZE_PICKER, gapX: 8, gapY: 8 },
  stickers: { itemSize: STICKER_SIZE_PICKER, gapX: 4, gapY: 4 },
  stickersOnMobile: { itemSize: STICKER_SIZE_PICKER, gapX: 8, gapY: 8 },
} satisfies Record<string, GridLayout>;

export function getGridLayout(isEmoji: boolean, isMobile: boolean): GridLayout {
  if (isEmoji) return isMobile ? LAYOUTS.emojiOnMobile : LAYOUTS.emoji;
  return isMobile ? LAYOUTS.stickersOnMobile : LAYOUTS.stickers;
}
