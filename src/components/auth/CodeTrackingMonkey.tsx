/*
 * Turns the number of typed digits into a piece of the tracking animation. While the count is
 * zero, there is no segment, so the idle sticker plays and the tracking one is hidden. With the
 * first digit the two swap, but both stay mounted.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../assets/localAnimations';
import Vexel, { memo, useLayoutFlags, useMemo, usePersistentRef, useState } from '../../framework';
import type { RLottieSegment } from '../../lib/stickerPlayer';
import { STICKER_SIZE_AUTH, STICKER_SIZE_AUTH_MOBILE } from '../../shared/constants';
import MonkeyFrame from '../common/monkey/MonkeyFrame';
import AnimatedSticker from '../common/stickers/AnimatedSticker';

type OwnProps = { digitCount: number; codeLength: number };

const FIRST_DIGIT_FRAME = 15;
const LAST_FRAME = 180;
const SPEED = 2;

/** A monkey whose eyes follow the typed digits. */
const CodeTrackingMonkey = ({ digitCount, codeLength }: OwnProps) => {
  const { isMobile } = useLayoutFlags();
  const [isLoaded, setIsLoaded] = useState(false);
  const lastCountRef = usePersistentRef(0);

  const segment = useMemo(() => {
    // The ref still holds the count of the previous calculation, so it must be read before the
    // next line overwrites it. Renders with an unchanged count reuse the segment.
    const isBackwards = digitCount < lastCountRef.current;
    lastCountRef.current = digitCount;
    return digitCount ? getSegment(digitCount, codeLength, isBackwards) : undefined;
  }, [digitCount, codeLength]);

  const size = isMobile ? STICKER_SIZE_AUTH_MOBILE : STICKER_SIZE_AUTH;

  return (
    <MonkeyFrame size={size} hasPreview={!isLoaded}>
      <AnimatedSticker
        size={size}
        className={segment && 'hidden'}
        vxsUrl={LOCAL_VXS_ANIMATIONS.MonkeyIdle}
        play={!segment}
        onLoad={() => setIsLoaded(true)}
      />
      <AnimatedSticker
        size={size}
        className={segment ? 'shown' : 'hidden'}
        vxsUrl={LOCAL_VXS_ANIMATIONS.MonkeyTracking}
        playSegment={segment}
        speed={SPEED}
        noLoop
      />
    </MonkeyFrame>
  );
};

function getSegment(digitCount: number, codeLength: number, isBackwards: boolean): RLottieSegment {
  // With 5 digits, each one gets (180 - 15) / 5 = 33 frames. The first digit plays from 0 to 48,
  // the second from 48 to 81, and the fifth ends at 180.
  const framesPerDigit = (LAST_FRAME - FIRST_DIGIT_FRAME) / codeLength;
  const end = FIRST_DIGIT_FRAME + framesPerDigit * digitCount;
  // For the first digit, the animation also includes the movement from the resting position.
  const start = digitCount > 1 || isBackwards ? end - framesPerDigit : 0;
  return isBackwards ? [end, start] : [start, end];
}

export default memo(CodeTrackingMonkey);
