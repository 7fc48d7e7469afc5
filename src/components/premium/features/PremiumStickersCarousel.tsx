/*
 * Turns a wheel of stickers by changing one number, the offset, from which each item gets its
 * position. An item that has played calls turn, which moves the wheel after a short pause, and a
 * click calls bringToFront, which sets the offset directly. Both share one timer.
 */
import Vexel, {
  memo,
  useMemo,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import type { AppSticker } from '../../../shared/types';
import PremiumStickerCarouselItem from './PremiumStickerCarouselItem';
import './PremiumStickersCarousel.scss';

type OwnProps = { stickers: readonly AppSticker[]; isActive: boolean };

const MAX_STICKERS = 15;
const PAUSE_MS = 150;

/** A rotating carousel of stickers. After the sticker at the front has played, the next one moves there. */
const PremiumStickersCarousel = ({ stickers, isActive }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const timerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  const [size, setSize] = useState(0);
  const [offset, setOffset] = useState(0);
  const shown = useMemo(() => stickers.slice(0, MAX_STICKERS), [stickers]);
  const count = shown.length;

  // The items are sized from the dialog, so none are rendered until this has run. The component
  // must be inside a .modal-dialog element.
  useMountEffect(() => {
    setSize(ref.current!.closest('.modal-dialog')!.clientWidth);
    return () => clearTimeout(timerRef.current);
  });

  // Dropping the pending turn keeps the chosen sticker at the front. An offset of -index gives
  // that item position 0.
  const bringToFront = useStableCallback((index: number) => {
    clearTimeout(timerRef.current);
    setOffset(-index);
  });

  const turn = useStableCallback(() => {
    timerRef.current = setTimeout(() => setOffset((current) => (current + 1 + count) % count), PAUSE_MS);
  });

  return (
    <div ref={ref} className="PremiumStickersCarousel" aria-hidden>
      {size > 0 &&
        shown.map((sticker, index) => (
          <PremiumStickerCarouselItem
            key={sticker.id}
            sticker={sticker}
            index={index}
            position={(index + offset + count) % count}
            count={count}
            size={size}
            isActive={isActive}
            onClick={bringToFront}
            onEnded={turn}
          />
        ))}
    </div>
  );
};

export default memo(PremiumStickersCarousel);
