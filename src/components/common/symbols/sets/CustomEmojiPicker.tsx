/*
 * Joins the caller's sets with the user's added and the recommended emoji sets, and hands the
 * result to `StickerSetPicker`. The ids and sets come from global state through `withGlobal`, and
 * an effect requests the recommended ids if they are missing. When they arrive as new props, the
 * memo builds the list again.
 */
import Vexel, { memo, useDeferredEffect, useMemo, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import {
  selectCanPlayAnimatedEmojis,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
} from '../../../../global/selectors';
import { dedupe } from '../../../../shared/collections';
import type { AppSticker, AppStickerSet } from '../../../../shared/types';
import StickerSetPicker from './StickerSetPicker';
import type { SymbolSet } from './symbolSets';

type OwnProps = {
  className?: string;
  /** The chat to which the emoji will be sent, if there is one. */
  chatId?: string;
  /** Shown before the sets of the user. */
  firstSets: readonly SymbolSet[];
  selectedIds?: readonly string[];
  onSelect: (customEmoji: AppSticker) => void;
};

type StateProps = {
  setsById: Record<string, AppStickerSet>;
  addedSetIds?: string[];
  featuredSetIds?: string[];
  canAnimate: boolean;
  /**
   * False without a `chatId`. If true, `hasPremium` is set even without a subscription.
   */
  isSavedMessages: boolean;
  isCurrentUserPremium: boolean;
};

/** Offers the custom emoji of the user's sets, followed by recommended ones. */
const CustomEmojiPicker = ({
  className,
  firstSets,
  selectedIds,
  setsById,
  addedSetIds,
  featuredSetIds,
  canAnimate,
  isSavedMessages,
  isCurrentUserPremium,
  onSelect,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  useDeferredEffect(() => {
    if (!featuredSetIds) getActions().loadFeaturedEmojiStickers();
  }, []);

  const sets = useMemo(() => {
    // Undefined means that the added ids aren't known yet, unlike an empty list. Until then
    // `firstSets` are held back too.
    if (!addedSetIds) return undefined;
    // A set that is both added and recommended appears once: [a, b] and [b, c] give three ids, not
    // four.
    const ids = dedupe([...addedSetIds, ...(featuredSetIds ?? [])]);
    // An id without an entry in `setsById` yields an empty array, which `flatMap` leaves out.
    return [...firstSets, ...ids.flatMap((id) => (setsById[id] as AppStickerSet | undefined) ?? [])];
  }, [firstSets, addedSetIds, featuredSetIds, setsById]);

  return (
    <StickerSetPicker
      className={className}
      sets={sets}
      emptyText={translate('NoStickers')}
      noPlay={!canAnimate}
      hasPremium={isCurrentUserPremium || isSavedMessages}
      isCurrentUserPremium={isCurrentUserPremium}
      selectedIds={selectedIds}
      onSelect={onSelect}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const { stickers, customEmojis } = global;
    return {
      setsById: stickers.setsById,
      addedSetIds: customEmojis.added.setIds,
      featuredSetIds: customEmojis.featuredIds,
      canAnimate: selectCanPlayAnimatedEmojis(global),
      isSavedMessages: Boolean(chatId && selectIsCurrentUser(global, chatId)),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    };
  })(CustomEmojiPicker),
);
