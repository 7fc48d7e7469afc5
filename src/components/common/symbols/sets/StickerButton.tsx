import { translate } from '../../../../app/localization';
import Vexel, {
  cancelEvent,
  memo,
  type ObserveFn,
  type Ref,
  useComputedColor,
  usePersistentRef,
  useStableCallback,
} from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppSticker } from '../../../../shared/types';
import Icon from '../../../ui/Icon';
import StickerView from '../../stickers/StickerView';
import './StickerButton.scss';

type OwnProps = {
  sticker: AppSticker;
  /** In px. */
  size: number;
  className?: string;
  title?: string;
  tabIndex?: number;
  noPlay?: boolean;
  isSelected?: boolean;
  /** Others need premium for what this one does. */
  withPremiumBadge?: boolean;
  isLocked?: boolean;
  /** Loads and plays while this finds the button in sight. */
  observe?: ObserveFn;
  sharedCanvasRef?: Ref<HTMLCanvasElement | undefined>;
  onClick?: (sticker: AppSticker) => void;
  /** Offers to take it out of the list. */
  onRemove?: (sticker: AppSticker) => void;
};

/** A sticker or custom emoji to choose. What a right click offers comes from a `StickerMenu` around it. */
const StickerButton = ({
  sticker,
  size,
  className,
  title,
  tabIndex,
  noPlay,
  isSelected,
  withPremiumBadge,
  isLocked,
  observe,
  sharedCanvasRef,
  onClick,
  onRemove,
}: OwnProps) => {
  const ref = usePersistentRef<HTMLButtonElement>();
  const textColor = useComputedColor(ref, !sticker.shouldUseTextColor);
  const choose = useStableCallback(() => onClick?.(sticker));

  const remove = useStableCallback((event: MouseEvent) => {
    cancelEvent(event);
    onRemove!(sticker);
  });

  return (
    <button
      ref={ref}
      type="button"
      className={joinClassNames('StickerButton', isSelected && 'selected', className)}
      style={`width: ${size}px; height: ${size}px`}
      title={title}
      aria-label={title || sticker.emoji || translate('AttachSticker')}
      aria-pressed={isSelected}
      tabIndex={tabIndex}
      data-sticker-id={sticker.id}
      onClick={choose}
      onMouseDown={keepFocus}
    >
      <StickerView
        containerRef={ref}
        sticker={sticker}
        isSmall
        size={size}
        noPlay={noPlay}
        shouldLoop
        shouldPreloadPreview
        withTranslucentThumb
        customColor={textColor}
        observeIntersectionForLoading={observe}
        observeIntersectionForPlaying={observe}
        sharedCanvasRef={sharedCanvasRef}
      />
      {(isLocked || withPremiumBadge) && (
        <Icon name={isLocked ? 'lock-badge' : 'favorite-filled'} className="sticker-badge" />
      )}
      {onRemove && (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the menu offers the same by keyboard
        <span className="sticker-remove-button" onClick={remove} onMouseDown={cancelEvent}>
          <Icon name="close" />
        </span>
      )}
    </button>
  );
};

/** The caret stays where the emoji is to go. */
function keepFocus(event: MouseEvent) {
  event.preventDefault();
}

export default memo(StickerButton);
