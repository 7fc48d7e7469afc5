/*
 * Draws two animations of the same size inside `MonkeyFrame` and swaps them through their class
 * names. The first closes the eyes. After a fixed delay the second takes its place, and plays
 * forward or backward depending on `isPasswordVisible`.
 */
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import Vexel, { memo, useDelayedCall, useLayoutFlags, useState } from '../../../framework';
import type { RLottieSegment } from '../../../lib/stickerPlayer';
import { STICKER_SIZE_AUTH, STICKER_SIZE_AUTH_MOBILE } from '../../../shared/constants';
import AnimatedSticker from '../stickers/AnimatedSticker';
import MonkeyFrame from './MonkeyFrame';

const STICKER_SIZE_AUTH_BIG = 160;

type OwnProps = { isPasswordVisible: boolean; isBig?: boolean };

const CLOSE_SEGMENT: RLottieSegment = [0, 50];
const PEEK_SEGMENT: RLottieSegment = [0, 20];
/**
 * The frames of `PEEK_SEGMENT` in reverse, from 20 back to 0, so that hiding undoes the peek.
 */
const HIDE_SEGMENT: RLottieSegment = [20, 0];
const PEEK_DELAY_MS = 2000;

/** A monkey that covers its eyes, and peeks while the password is visible. */
const PasswordMonkey = ({ isPasswordVisible, isBig }: OwnProps) => {
  const { isMobile } = useLayoutFlags();
  // Only the first animation sets this. While `MonkeyFrame` holds its children back, nothing
  // loads, so the picture stays.
  const [isLoaded, setIsLoaded] = useState(false);
  const [hasClosedEyes, setHasClosedEyes] = useState(false);
  useDelayedCall(() => setHasClosedEyes(true), PEEK_DELAY_MS);

  const usualSize = isMobile ? STICKER_SIZE_AUTH_MOBILE : STICKER_SIZE_AUTH;
  // `isBig` wins over the layout, so a big monkey measures 160 on mobile too.
  const size = isBig ? STICKER_SIZE_AUTH_BIG : usualSize;

  return (
    <MonkeyFrame size={size} isBig={isBig} hasPreview={!isLoaded}>
      <AnimatedSticker
        size={size}
        className={hasClosedEyes ? 'hidden' : 'shown'}
        vxsUrl={LOCAL_VXS_ANIMATIONS.MonkeyClose}
        playSegment={CLOSE_SEGMENT}
        noLoop
        onLoad={() => setIsLoaded(true)}
      />
      <AnimatedSticker
        size={size}
        className={hasClosedEyes ? 'shown' : 'hidden'}
        vxsUrl={LOCAL_VXS_ANIMATIONS.MonkeyPeek}
        playSegment={isPasswordVisible ? PEEK_SEGMENT : HIDE_SEGMENT}
        noLoop
      />
    </MonkeyFrame>
  );
};

export default memo(PasswordMonkey);
