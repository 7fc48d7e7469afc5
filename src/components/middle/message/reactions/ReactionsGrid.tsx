/*
 * Renders one button per sticker inside a scrollable toolbar. A single ref ties the parts
 * together: its element is the root of the intersection pool whose `observe` goes to the buttons,
 * and also the element that the arrow grid hook gets. The selection belongs to the caller: the
 * grid only compares ids and hands a click on through `onSelect`.
 */
import Vexel, { scaleWithText, useIntersectionPool, usePersistentRef } from '../../../../framework';
import { getGlobal } from '../../../../global';
import { selectCanPlayAnimatedEmojis } from '../../../../global/selectors';
import type { AppSticker } from '../../../../shared/types';
import { useArrowGrid } from '../../../common/symbols/picker/useArrowGrid';
import StickerButton from '../../../common/symbols/sets/StickerButton';

type OwnProps = {
  stickers: readonly AppSticker[];
  selectedIds: readonly string[];
  onSelect: (sticker: AppSticker) => void;
};

const ITEM_SIZE = scaleWithText(36);

/** The reactions to choose from in a chat that allows only some. */
const ReactionsGrid = ({ stickers, selectedIds, onSelect }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: ref });
  // Read during render without a subscription, so a change of the setting doesn't rerender the
  // grid by itself.
  const noPlay = !selectCanPlayAnimatedEmojis(getGlobal());

  return (
    <div ref={ref} className="ReactionsGrid custom-scroll" role="toolbar" data-menu-focus {...useArrowGrid(ref)}>
      {stickers.map((sticker) => (
        <StickerButton
          key={sticker.id}
          sticker={sticker}
          size={ITEM_SIZE}
          tabIndex={-1}
          noPlay={noPlay}
          isSelected={selectedIds.includes(sticker.id)}
          observe={observe}
          onClick={onSelect}
        />
      ))}
    </div>
  );
};

export default ReactionsGrid;
