/*
 * Opens something when the pointer enters a button, and also on a normal press. The first hover
 * acts at once, and later ones wait 200 ms. With a coarse pointer, only presses count.
 */
import Vexel, { HAS_COARSE_POINTER, usePersistentRef, useStableCallback } from '../../framework';
import Button, { type ButtonProps } from './Button';
import { isPointerResting } from './helpers/restingPointer';

type OwnProps = Omit<ButtonProps, 'onClick' | 'onMouseEnter' | 'onMouseLeave'> & {
  onActivate: (event: MouseEvent) => void;
};

const HOVER_DELAY_MS = 200;

// All buttons share this state. If the pointer passes over several buttons, only the last one opens its menu.
let isFirstHover = true;
let activationTimer: ReturnType<typeof setTimeout> | undefined;

const HoverActivateButton = ({ onActivate, ...buttonProps }: OwnProps) => {
  const isHoveredRef = usePersistentRef(false);

  const activate = useStableCallback(onActivate);

  const handleMouseEnter = useStableCallback((event: MouseEvent) => {
    // A resting pointer returns before any state changes, so it doesn't use up the immediate first
    // hover.
    if (isPointerResting(event)) return;
    isHoveredRef.current = true;

    if (isFirstHover) {
      isFirstHover = false;
      activate(event);
      return;
    }

    clearTimeout(activationTimer);
    // The timer isn't cancelled when the pointer leaves. Instead, the ref is checked once the
    // delay is over.
    activationTimer = setTimeout(() => {
      if (isHoveredRef.current) activate(event);
    }, HOVER_DELAY_MS);
  });

  const handleMouseLeave = useStableCallback(() => {
    isHoveredRef.current = false;
  });

  return (
    <Button
      {...buttonProps}
      onClick={activate}
      onMouseEnter={HAS_COARSE_POINTER ? undefined : handleMouseEnter}
      onMouseLeave={HAS_COARSE_POINTER ? undefined : handleMouseLeave}
    />
  );
};

export default HoverActivateButton;
