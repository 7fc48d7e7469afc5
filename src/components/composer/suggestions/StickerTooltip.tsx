/*
 * Shows the stickers that were found for an emoji as a grid of buttons and decides what a click on
 * one does. The parent decides when the tooltip is open and which stickers it gets. A chosen
 * sticker goes back through onStickerSelect, unless it needs premium that the user lacks, in which
 * case the premium modal opens instead. The list element is shared by the arrow key grid and the
 * intersection observer through one ref.
 */
import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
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
import { useTypingSender } from '../useTypingSender';
import { OBSERVE_THROTTLE_MS } from './CustomEmojiTooltip';
import './StickerTooltip.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  isOpen: boolean;
  stickers: readonly AppSticker[];
  isCurrentUserPremium: boolean;
  onStickerSelect: (sticker: AppSticker) => void;
  onClose: () => void;
};

/** The size in px. */
const STICKER_SIZE = 72;

/** Suggests stickers for the single emoji in the input. */
const StickerTooltip = ({
  chatId,
  threadId,
  isOpen,
  stickers,
  isCurrentUserPremium,
  onStickerSelect,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({
    rootRef: listRef,
    throttleMs: OBSERVE_THROTTLE_MS,
    isDisabled: !isOpen,
  });
  const sendAction = useTypingSender(chatId, threadId);
  // Moving the mouse over the stickers reports to the chat that the user is choosing one.
  const tellOfChoice = useStableCallback(() => sendAction({ type: 'chooseSticker' }));
  const grid = useArrowGrid(listRef);
  // The effect below depends on isOpen alone. This stable wrapper lets its Esc handler reach the
  // current onClose without being attached again.
  const close = useStableCallback(() => onClose());
  useDeferredEffect(() => (isOpen ? attachEscHandler(close) : undefined), [isOpen]);

  const choose = useStableCallback((sticker: AppSticker) => {
    // A click that arrives while the tooltip is closed neither sends a sticker nor opens the
    // modal.
    if (!isOpen) return;
    // A sticker with an effect opens the modal for a user without premium, and isn't sent. With
    // premium, it takes the same path as a plain one.
    if (sticker.hasEffect && !isCurrentUserPremium) {
      getActions().openPremiumModal({ initialSection: 'premium_stickers' });
    } else {
      onStickerSelect(sticker);
    }
  });

  return (
    <ComposerTooltip
      ref={listRef}
      className="StickerTooltip"
      isOpen={isOpen}
      ariaLabel={translate('AccDescrStickers')}
      onMouseMove={tellOfChoice}
      {...grid}
    >
      {stickers.map((sticker) => (
        <StickerButton
          key={sticker.id}
          sticker={sticker}
          size={STICKER_SIZE}
          tabIndex={-1}
          withPremiumBadge={sticker.hasEffect}
          isLocked={sticker.hasEffect && !isCurrentUserPremium}
          observe={observe}
          onClick={choose}
        />
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(StickerTooltip));
