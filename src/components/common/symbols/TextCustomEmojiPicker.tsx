/*
 * Turns the ids of recently used custom emoji into a set of stickers and hands it to
 * CustomEmojiPicker through firstSets. The global state supplies the ids and a lookup table, two
 * memos build the set from them, and the other props, among them onSelect, are passed on
 * unchanged.
 */
import Vexel, { memo, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { RECENT_SYMBOL_SET_ID } from '../../../shared/constants';
import type { AppSticker } from '../../../shared/types';
import Icon from '../../ui/Icon';
import CustomEmojiPicker from './sets/CustomEmojiPicker';
import type { SymbolSet } from './sets/symbolSets';

type OwnProps = {
  className?: string;
  chatId: string;
  onSelect: (customEmoji: AppSticker) => void;
};

type StateProps = { recentIds: string[]; customEmojisById: Record<string, AppSticker> };

/** Offers the custom emoji that can be inserted in a text. Recently used ones come first. */
const TextCustomEmojiPicker = ({ recentIds, customEmojisById, ...pickerProps }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Keeps the order of recentIds and drops ids that have no sticker in the table: with ids 5 and 7
  // and only 7 known, the result is the sticker of 7 alone.
  const stickers = useMemo(
    () => recentIds.flatMap((id) => (customEmojisById[id] as AppSticker | undefined) ?? []),
    [recentIds, customEmojisById],
  );
  const firstSets = useMemo((): SymbolSet[] => {
    // No known recent sticker means no set at all, rather than a titled set with nothing in it.
    if (!stickers.length) return [];
    const recent: SymbolSet = {
      id: RECENT_SYMBOL_SET_ID,
      title: translate('RecentStickers'),
      cover: <Icon name="recent" />,
      isEmoji: true,
      stickers,
      clearQuestion: translate('ClearRecentStickersAlertMessage'),
      onClear: () => getActions().clearRecentCustomEmoji(),
    };
    return [recent];
  }, [stickers, translate]);

  return <CustomEmojiPicker {...pickerProps} firstSets={firstSets} />;
};

export default memo(
  withGlobal<OwnProps>(
    ({ recentCustomEmojis, customEmojis }): StateProps => ({
      recentIds: recentCustomEmojis,
      customEmojisById: customEmojis.byId,
    }),
  )(TextCustomEmojiPicker),
);
