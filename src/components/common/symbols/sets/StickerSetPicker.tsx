/*
 * Connects the general symbol picker to sticker sets. The sets are handed over as sections, along
 * with two callbacks: one draws the button in the bar of covers, the other the section with the
 * stickers. The picker supplies what depends on scrolling and selection, while settings such as
 * `noPlay` come from the props here. A chosen sticker goes from its section straight to
 * `onSelect`.
 */
import Vexel, { memo, useStableCallback, type VexelNode } from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppSticker } from '../../../../shared/types';
import Button from '../../../ui/Button';
import SymbolPicker, { type CoverState } from '../picker/SymbolPicker';
import type { PickerSight } from '../picker/useGridSight';
import StickerSet from './StickerSet';
import StickerSetCover from './StickerSetCover';
import type { SymbolSet } from './symbolSets';

type OwnProps = {
  className?: string;
  /** Undefined while the sets are loading. */
  sets?: readonly SymbolSet[];
  /** Shown if there are no sets. */
  emptyText: string;
  noPlay: boolean;
  hasPremium: boolean;
  isCurrentUserPremium: boolean;
  selectedIds?: readonly string[];
  onSelect: (sticker: AppSticker) => void;
  onMouseMove?: () => void;
  children?: VexelNode;
};

/** Lets the user choose a sticker or custom emoji from several sets. */
const StickerSetPicker = ({ className, sets, emptyText, onSelect, onMouseMove, ...setProps }: OwnProps) => {
  const { noPlay, hasPremium, isCurrentUserPremium, selectedIds } = setProps;

  // Two different callbacks are called `onSelect` here. The one from the cover state takes no
  // sticker and belongs to the button in the bar, so it's renamed to `select` to keep it apart
  // from the prop.
  const renderCover = useStableCallback((set: SymbolSet, { isActive, observe, onSelect: select }: CoverState) => (
    <Button
      key={set.id}
      className={joinClassNames('picker-cover', isActive && 'activated')}
      round
      faded={Boolean(set.cover)}
      color="translucent"
      ariaLabel={set.title}
      tabIndex={-1}
      onClick={select}
    >
      {set.cover ?? <StickerSetCover set={set} noPlay={noPlay} observe={observe} />}
    </Button>
  ));

  const renderSection = useStableCallback((set: SymbolSet, sight: PickerSight) => (
    <StickerSet
      set={set}
      sight={sight}
      noPlay={noPlay}
      hasPremium={hasPremium}
      isCurrentUserPremium={isCurrentUserPremium}
      selectedIds={selectedIds}
      onSelect={onSelect}
    />
  ));

  // Only a loaded, empty list gives the text. While `sets` is undefined, the picker is rendered
  // with undefined sections.
  if (sets && !sets.length) return <div className="picker-disabled">{emptyText}</div>;
  return (
    <SymbolPicker
      className={className}
      sections={sets}
      renderCover={renderCover}
      renderSection={renderSection}
      onMouseMove={onMouseMove}
    />
  );
};

export default memo(StickerSetPicker);
