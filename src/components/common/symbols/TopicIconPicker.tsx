/*
 * Offers the stickers of the default topic icon set, with a reset button in front of them, through
 * the firstSets of CustomEmojiPicker. A chosen sticker passes a Premium check before its id
 * reaches onSelect, while the reset button calls onSelect with undefined and no check. The set
 * comes from the global state and may be undefined.
 */
import defaultIconUrl from '../../../assets/pictures/topics/default.svg';
import Vexel, { memo, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium, selectStickerSet } from '../../../global/selectors';
import { DEFAULT_TOPIC_ICON_STICKER_ID, RECENT_SYMBOL_SET_ID } from '../../../shared/constants';
import type { AppSticker, AppStickerSet } from '../../../shared/types';
import Icon from '../../ui/Icon';
import CustomEmojiPicker from './sets/CustomEmojiPicker';
import type { SymbolSet } from './sets/symbolSets';
import './TopicIconPicker.scss';

type OwnProps = {
  selectedId?: string;
  /** Called without an id if the topic should have the first letter of its title as its icon. */
  onSelect: (customEmojiId: string | undefined) => void;
};

type StateProps = { defaultSet?: AppStickerSet };

/** Lets the user choose a custom emoji as the icon of a forum topic. */
const TopicIconPicker = ({ selectedId, defaultSet, onSelect }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Reads the Premium status at the moment of the choice, so the component needs no prop for it. A
  // sticker that isn't free, chosen without Premium, opens the Premium dialog, and onSelect isn't
  // called.
  const select = useStableCallback(({ id, isFree }: AppSticker) => {
    if (isFree || selectIsCurrentUserPremium(getGlobal())) onSelect(id);
    else getActions().openPremiumModal({ initialSection: 'animated_emoji' });
  });
  const reset = useStableCallback(() => onSelect(undefined));

  const firstSets = useMemo((): SymbolSet[] => {
    // The reset button belongs to this set, so it appears together with the default stickers and
    // not before them.
    if (!defaultSet?.stickers?.length) return [];
    const icons: SymbolSet = {
      id: RECENT_SYMBOL_SET_ID,
      title: translate('RecentStickers'),
      cover: <Icon name="recent" />,
      hasNoTitle: true,
      isEmoji: true,
      stickers: defaultSet.stickers,
      leadingCells: [
        <button
          key={DEFAULT_TOPIC_ICON_STICKER_ID}
          type="button"
          className="StickerButton default-topic-icon"
          tabIndex={-1}
          onClick={reset}
        >
          <img src={defaultIconUrl} alt={translate('Reset')} draggable={false} />
        </button>,
      ],
    };
    return [icons];
  }, [defaultSet, translate]);

  // The memo keeps the same array until the id changes; a literal in the JSX would be a new array
  // on each render.
  const selectedIds = useMemo(() => (selectedId ? [selectedId] : undefined), [selectedId]);
  return (
    <CustomEmojiPicker className="TopicIconPicker" firstSets={firstSets} selectedIds={selectedIds} onSelect={select} />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { defaultTopicIconsId } = global;
    return { defaultSet: defaultTopicIconsId ? selectStickerSet(global, defaultTopicIconsId) : undefined };
  })(TopicIconPicker),
);
