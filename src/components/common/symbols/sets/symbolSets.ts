import type { VexelNode } from '../../../../framework';
import { POPULAR_SYMBOL_SET_ID, RECENT_SYMBOL_SET_ID } from '../../../../shared/constants';
import type { AppSticker, AppStickerSet } from '../../../../shared/types';

/** What a picker shows under one title: a set as it comes from the server, or one that the client has put together. */
export type SymbolSet = Pick<AppStickerSet, 'id' | 'title'> &
  Partial<AppStickerSet> & {
    /** Stands for the set in the bar above the list, in place of the set's own picture. */
    cover?: VexelNode;
    hasNoTitle?: boolean;
    /** Cells of other kinds, each with a key, before the stickers. */
    leadingCells?: readonly VexelNode[];
    /** Offers to take a sticker out of the set. */
    onRemove?: (sticker: AppSticker) => void;
    /** Offers to empty the set, which the question is about. */
    onClear?: () => void;
    clearQuestion?: string;
  };

const PERSONAL_SET_IDS: ReadonlySet<string> = new Set([RECENT_SYMBOL_SET_ID, POPULAR_SYMBOL_SET_ID]);

/** Shows only its first rows until the user wants the rest. */
export function isSetShortened({ id, installedDate, isArchived }: SymbolSet) {
  return !PERSONAL_SET_IDS.has(id) && (!installedDate || Boolean(isArchived));
}

/** The user has not added it and may do so. */
export function isSetOffered(set: SymbolSet) {
  return Boolean(set.shortName) && isSetShortened(set);
}
