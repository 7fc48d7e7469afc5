/*
 * Keeps a tab's searches for stickers and GIFs, and the sets that are open.
 */
import type { AppVideo } from '../../../shared/types';

export interface StickersTabState {
  stickerSearch: { query?: string; hash?: string; resultIds?: string[] };
  gifSearch: { query?: string; offset?: string; results?: AppVideo[] };
  openedStickerSetShortName?: string;
  openedCustomEmojiSetIds?: string[];
}
