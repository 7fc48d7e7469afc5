/*
 * Shows a strip of custom emoji above the input and hands the chosen one to the parent. The parent
 * decides what is suggested and when the strip is open, and this component keeps no state of its
 * own. The scrolling, the observer and the Escape handler are active only while it's open. A
 * choice is inserted first and then added to the recent ones.
 */
import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
  useHorizontalWheelScroll,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import type { AppSticker } from '../../../shared/types';
import { useArrowGrid } from '../../common/symbols/picker/useArrowGrid';
import StickerButton from '../../common/symbols/sets/StickerButton';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import ComposerTooltip from '../tooltips/ComposerTooltip';

type OwnProps = {
  isOpen: boolean;
  customEmojis: readonly AppSticker[];
  onCustomEmojiSelect: (customEmoji: AppSticker) => void;
  onClose: () => void;
};

/** The size in px. */
export const CUSTOM_EMOJI_SIZE = 32;
/**
 * Shared with EmojiTooltip, like the size, so both strips behave alike.
 */
export const OBSERVE_THROTTLE_MS = 200;

/** Suggests custom emoji that match the emoji before the caret. */
const CustomEmojiTooltip = ({ isOpen, customEmojis, onCustomEmojiSelect, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const stripRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({
    rootRef: stripRef,
    throttleMs: OBSERVE_THROTTLE_MS,
    isDisabled: !isOpen,
  });
  useHorizontalWheelScroll(stripRef, !isOpen, true);
  const grid = useArrowGrid(stripRef);
  // onClose may be a new function on each render. This wrapper always calls the newest one, so the
  // Escape handler needn't be attached again.
  const close = useStableCallback(() => onClose());
  useDeferredEffect(() => (isOpen ? attachEscHandler(close) : undefined), [isOpen]);

  const choose = useStableCallback((customEmoji: AppSticker) => {
    // A click can still arrive when the strip has just been closed. It must neither insert
    // anything nor change the recent emoji.
    if (!isOpen) return;
    onCustomEmojiSelect(customEmoji);
    getActions().addRecentCustomEmoji({ documentId: customEmoji.id });
  });

  return (
    <ComposerTooltip
      ref={stripRef}
      className="CustomEmojiTooltip"
      isOpen={isOpen}
      isStrip
      ariaLabel={translate('Custom emoji')}
      {...grid}
    >
      {customEmojis.map((customEmoji) => (
        <StickerButton
          key={customEmoji.id}
          sticker={customEmoji}
          size={CUSTOM_EMOJI_SIZE}
          tabIndex={-1}
          observe={observe}
          onClick={choose}
        />
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(CustomEmojiTooltip));
