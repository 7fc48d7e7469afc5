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
  /** The button is in a list from which the keys of a text field choose. */
  isOption?: boolean;
  /** Marks a sticker with an effect that needs premium. */
  withPremiumBadge?: boolean;
  isLocked?: boolean;
  /** Reports when the button is visible. The sticker is only loaded and played then. */
  observe?: ObserveFn;
  sharedCanvasRef?: Ref<HTMLCanvasElement | undefined>;
  onClick?: (sticker: AppSticker) => void;
  /** If set, a button removes the sticker from the list. */
  onRemove?: (sticker: AppSticker) => void;
};

/** A sticker or custom emoji in a picker. Its context menu comes from the `StickerMenu` around it. */
const StickerButton = ({
  sticker,
  size,
  className,
  title,
  tabIndex,
  noPlay,
  isSelected,
  isOption,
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
      {...(isOption ? { role: 'option', 'aria-selected': isSelected } : { 'aria-pressed': isSelected })}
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
        // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users have the same action in the context menu
        <span className="sticker-remove-button" onClick={remove} onMouseDown={cancelEvent}>
          <Icon name="close" />
        </span>
      )}
    </button>
  );
};

/** Keeps the caret in the input, where the emoji will be inserted. */
function keepFocus(event: MouseEvent) {
  event.preventDefault();
}

export default memo(StickerButton);
