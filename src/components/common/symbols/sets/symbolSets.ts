import type { VexelNode } from '../../../../framework';
import { POPULAR_SYMBOL_SET_ID, RECENT_SYMBOL_SET_ID } from '../../../../shared/constants';
import type { AppSticker, AppStickerSet } from '../../../../shared/types';

/** A section of a picker: a set from the server, or one that the client has put together. */
export type SymbolSet = Pick<AppStickerSet, 'id' | 'title'> &
  Partial<AppStickerSet> & {
    /** Shown in the bar above the list instead of the set's own cover. */
    cover?: VexelNode;
    hasNoTitle?: boolean;
    /** Other cells before the stickers. Each needs a key. */
    leadingCells?: readonly VexelNode[];
    /** If set, stickers can be removed from the section. */
    onRemove?: (sticker: AppSticker) => void;
    /** If set, a button clears the section after asking `clearQuestion`. */
    onClear?: () => void;
    clearQuestion?: string;
  };

const PERSONAL_SET_IDS: ReadonlySet<string> = new Set([RECENT_SYMBOL_SET_ID, POPULAR_SYMBOL_SET_ID]);

/** Whether only the first rows are shown until the user expands the set. */
export function isSetShortened({ id, installedDate, isArchived }: SymbolSet) {
  return !PERSONAL_SET_IDS.has(id) && (!installedDate || Boolean(isArchived));
}

/** Whether the user can add the set. */
export function isSetOffered(set: SymbolSet) {
  return Boolean(set.shortName) && isSetShortened(set);
}
