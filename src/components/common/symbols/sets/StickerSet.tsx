/*
 * Renders one section of a picker: a title row with its buttons, and a grid that contains only the
 * cells near the view. The cell count goes to `useGridSight`, which returns the index range to
 * render and styles that reserve the height of all cells. The same range decides when missing
 * stickers are requested and whether the shared canvas is present. A long set that may be
 * shortened ends with an expand button until the user presses it.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDelayedCall,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { getActions } from '../../../../global';
import { selectIsSetPremium } from '../../../../global/selectors';
import type { AppSticker } from '../../../../shared/types';
import Button from '../../../ui/Button';
import ConfirmPrompt from '../../../ui/dialogs/ConfirmPrompt';
import Icon from '../../../ui/Icon';
import IconButton from '../../../ui/IconButton';
import { renderText } from '../../helpers/renderText';
import { getGridLayout } from '../picker/gridLayouts';
import { countColumns, type PickerSight, useGridSight } from '../picker/useGridSight';
import StickerButton from './StickerButton';
import { isSetOffered, isSetShortened, type SymbolSet } from './symbolSets';
import './StickerSet.scss';

type OwnProps = {
  set: SymbolSet;
  sight: PickerSight;
  noPlay: boolean;
  /** The user can use premium sets, either with a subscription or as a trial in the chat with oneself. */
  hasPremium: boolean;
  isCurrentUserPremium: boolean;
  selectedIds?: readonly string[];
  onSelect: (sticker: AppSticker) => void;
};

/**
 * Includes the cell of the expand button.
 */
const COLLAPSED_ROWS = 3;
/** During fast scrolling, sets that only pass by aren't loaded. */
const LOAD_DELAY_MS = 150;

const StickerSet = ({ set, sight, noPlay, hasPremium, isCurrentUserPremium, selectedIds, onSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  // Nothing collapses the set again while the component stays mounted.
  const [isExpanded, expand] = useBooleanState();
  const [isClearPromptOpen, openClearPrompt, closeClearPrompt] = useBooleanState();

  const { id, accessHash, title, isEmoji = false, stickers, leadingCells = [], onRemove, onClear } = set;
  const isOffered = isSetOffered(set);
  // Sections without an `accessHash`, such as the recent stickers, never need premium as a whole.
  // Their single stickers can still be locked.
  const isPremiumNeeded = !isCurrentUserPremium && Boolean(accessHash) && selectIsSetPremium({ isEmoji, stickers });
  // With `hasPremium` but no subscription, the title shows no lock, yet adding the set still opens
  // the premium modal.
  const isLocked = isPremiumNeeded && !hasPremium;

  const layout = getGridLayout(isEmoji, isMobile);
  // Until the stickers are loaded, `count` stands in for them, so the grid already reserves their
  // height.
  const fullCount = leadingCells.length + (stickers?.length ?? set.count ?? 0);
  // One cell is kept for the expand button. With 8 columns this is 8 * 3 - 1 = 23, so a set of 30
  // shows 23 cells and a button with +7.
  const collapsedCount = countColumns(sight, layout) * COLLAPSED_ROWS - 1;
  const isCollapsed = isSetShortened(set) && !isExpanded && fullCount > collapsedCount;
  const { ref, firstIndex, endIndex, style } = useGridSight(
    sight,
    layout,
    isCollapsed ? collapsedCount + 1 : fullCount,
  );

  // False before the first report from `sight`, while the grid is far from the view, and some time
  // after the list is hidden.
  const isInSight = endIndex > firstIndex;
  useDelayedCall(
    () => getActions().loadStickers({ stickerSetInfo: { id, accessHash: accessHash! } }),
    isInSight && !stickers && accessHash ? LOAD_DELAY_MS : undefined,
  );

  const add = useStableCallback(() => {
    if (isPremiumNeeded) getActions().openPremiumModal({ initialSection: 'animated_emoji' });
    else getActions().toggleStickerSet({ stickerSetId: id });
  });

  // The prompt is only rendered for sets with `onClear`, so the handler exists here.
  const clear = useStableCallback(() => {
    closeClearPrompt();
    onClear!();
  });

  function renderSticker(sticker: AppSticker) {
    // Custom emoji get no badge. On stickers with an effect it becomes a lock without a
    // subscription, whatever `hasPremium` says.
    const withPremiumBadge = !isEmoji && sticker.hasEffect;
    return (
      <StickerButton
        key={sticker.id}
        sticker={sticker}
        size={layout.itemSize}
        tabIndex={-1}
        noPlay={noPlay}
        isSelected={selectedIds?.includes(sticker.id)}
        withPremiumBadge={withPremiumBadge}
        isLocked={withPremiumBadge && !isCurrentUserPremium}
        observe={sight.observe}
        sharedCanvasRef={canvasRef}
        onClick={onSelect}
        onRemove={onRemove}
      />
    );
  }

  function renderCells() {
    // `useGridSight` counts the expand button as a cell, so its range can reach one past the last
    // cell with content. Without this limit, a sticker would be rendered in addition to the
    // button.
    const lastIndex = isCollapsed ? Math.min(endIndex, collapsedCount) : endIndex;
    const leadingCount = leadingCells.length;
    // Indexes run through the leading cells first, then the stickers. With 2 leading cells, the
    // range 8 to 16 takes stickers 6 to 13. `Math.max` is needed because `slice` counts negative
    // indexes from the end.
    return [
      isInSight && <canvas key="canvas" ref={canvasRef} className="shared-canvas" />,
      ...leadingCells.slice(firstIndex, lastIndex),
      ...(stickers ?? [])
        .slice(Math.max(0, firstIndex - leadingCount), Math.max(0, lastIndex - leadingCount))
        .map(renderSticker),
      isCollapsed && endIndex > collapsedCount && (
        <Button key="expand" className="picker-expand-button" round color="translucent" tabIndex={-1} onClick={expand}>
          +{fullCount - collapsedCount}
        </Button>
      ),
    ].filter(Boolean);
  }

  // The buttons have `tabIndex={-1}`, as `useArrowGrid` requires for a single Tab stop. The class
  // `picker-section-title` makes its up and down keys skip those beside the title.
  return (
    <>
      {!set.hasNoTitle && (
        <div className="picker-section-title StickerSet-header">
          {isLocked && <Icon name="lock-badge" />}
          <h3 dir="auto">{renderText(title)}</h3>
          {(isOffered || isLocked) && stickers && (
            <span className="sticker-count">
              {translate(isEmoji ? 'EmojiCount' : 'Stickers', stickers.length, 'i')}
            </span>
          )}
          {(isOffered || isLocked) && (
            <Button
              className="add-button"
              size="tiny"
              pill
              fluid
              withPremiumGradient={isPremiumNeeded}
              tabIndex={-1}
              onClick={add}
            >
              {translate(isLocked ? (isOffered ? 'Unlock' : 'lng_emoji_premium_restore') : 'Add')}
            </Button>
          )}
          {onClear && (
            <IconButton
              icon="close"
              className="clear-button"
              faded
              size="tiny"
              ariaLabel={translate('Delete')}
              tabIndex={-1}
              onClick={openClearPrompt}
            />
          )}
        </div>
      )}
      <div ref={ref} className="picker-grid" style={style} vexelFastList>
        {renderCells()}
      </div>
      {onClear && (
        <ConfirmPrompt
          isOpen={isClearPromptOpen}
          text={set.clearQuestion}
          confirmIsDestructive
          confirmHandler={clear}
          onClose={closeClearPrompt}
        />
      )}
    </>
  );
};

export default memo(StickerSet);
