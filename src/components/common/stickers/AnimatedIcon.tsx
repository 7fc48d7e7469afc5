/*
 * Wraps `AnimatedSticker` so that it fades in once loaded and restarts on a click. Each restart
 * comes from a new unique key that is passed as `play`. The handlers of the caller run after the
 * own ones.
 */
import Vexel, { memo, useOpenClassNames, useStableCallback, useState } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { makeUniqueId } from '../../../shared/uniqueId';
import AnimatedSticker, { type AnimatedStickerProps } from './AnimatedSticker';

export type AnimatedIconProps = AnimatedStickerProps & {
  /** Shows the icon without fading it in. */
  noTransition?: boolean;
  nonInteractive?: boolean;
};

const DEFAULT_SIZE = 150;

/** An animated icon that plays once when it appears, and again after each click. */
const AnimatedIcon = ({
  size = DEFAULT_SIZE,
  play = true,
  noLoop = true,
  className,
  noTransition = false,
  nonInteractive = false,
  onLoad,
  onClick,
  ...stickerProps
}: AnimatedIconProps) => {
  const [isLoaded, setIsLoaded] = useState(false);
  const [playKey, setPlayKey] = useState(makeUniqueId());
  // With `noTransition`, the icon counts as open from the first render, without waiting for the
  // load.
  const transitionClassNames = useOpenClassNames(noTransition || isLoaded);

  const handleLoad = useStableCallback(() => {
    setIsLoaded(true);
    onLoad?.();
  });

  // The new key only has an effect if `play` is true, since other values, such as false, are
  // passed on unchanged.
  const handleClick = useStableCallback((event: MouseEvent) => {
    setPlayKey(makeUniqueId());
    onClick?.(event);
  });

  return (
    <AnimatedSticker
      {...stickerProps}
      className={joinClassNames(className, transitionClassNames)}
      size={size}
      play={play === true ? playKey : play}
      noLoop={noLoop}
      onLoad={handleLoad}
      onClick={nonInteractive ? undefined : handleClick}
    />
  );
};

export default memo(AnimatedIcon);
