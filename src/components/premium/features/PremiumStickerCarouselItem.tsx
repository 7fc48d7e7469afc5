/*
 * Places one sticker on a wheel and plays it once when it is at the front. The parent sets the
 * position and gets a call to onEnded when the sticker has played, which is how the wheel keeps
 * turning. Playback waits until the page is active and the sticker has had time to arrive.
 */
import Vexel, { memo, useDeferredEffect, useMediaHashUrl, useState } from '../../../framework';
import type { AppSticker } from '../../../shared/types';
import AnimatedSticker from '../../common/stickers/AnimatedSticker';

type OwnProps = {
  sticker: AppSticker;
  index: number;
  /** The position on the wheel. 0 is at the front. */
  position: number;
  count: number;
  /** The width of the dialog in px. */
  size: number;
  isActive: boolean;
  onClick: (index: number) => void;
  onEnded: () => void;
};

const ARRIVAL_MS = 300;

const PremiumStickerCarouselItem = ({
  sticker,
  index,
  position,
  count,
  size,
  isActive,
  onClick,
  onEnded,
}: OwnProps) => {
  const isInFront = position === 0;
  const [hasArrived, setHasArrived] = useState(false);
  const stickerUrl = useMediaHashUrl(`sticker${sticker.id}`);
  const effectUrl = useMediaHashUrl(`sticker${sticker.id}?size=f`, !isInFront);

  // Leaving the front resets the flag, so the sticker waits again on its next visit. The cleanup
  // stops a timer that is still running if the sticker leaves within ARRIVAL_MS.
  useDeferredEffect(() => {
    if (!isInFront) {
      setHasArrived(false);
      return undefined;
    }
    const timer = setTimeout(() => setHasArrived(true), ARRIVAL_MS);
    return () => clearTimeout(timer);
  }, [isInFront]);

  const unit = 0.4 * size;
  // Position 0 gives angle 0. For a size of 400 the unit is 160, so x is 480 - 448 = 32 and y is
  // 0.
  const angle = (position / count) * 2 * Math.PI;
  const x = Math.cos(angle) * 3 * unit - 2.8 * unit;
  const y = Math.sin(angle) * 3.2 * unit;
  const shouldPlay = isActive && hasArrived;

  return (
    // biome-ignore lint/a11y: only decoration, and each sticker also comes to the front by itself
    <div
      className="carousel-item"
      style={`transform: translate(-50%, -50%) translate(${x}px, ${y}px); opacity: ${isInFront ? 1 : 0.66}`}
      onClick={() => onClick(index)}
    >
      {stickerUrl && (
        <AnimatedSticker vxsUrl={stickerUrl} size={0.6 * size} play={shouldPlay} noLoop onEnded={onEnded} />
      )}
      {shouldPlay && effectUrl && (
        <AnimatedSticker className="effect" vxsUrl={effectUrl} size={0.8 * size} play noLoop isLowPriority />
      )}
    </div>
  );
};

export default memo(PremiumStickerCarouselItem);
