import { HAS_COARSE_POINTER, PointerButton } from '../../page/environment';
import { useStableCallback } from '../state/useStableCallback';

type PressHandler = (event: MouseEvent) => void;

/**
 * Calls the handler as soon as the mouse button goes down. On touch screens it waits for the
 * click, since the finger may be about to scroll.
 */
export function useImmediatePress(handler?: PressHandler): {
  handleClick?: PressHandler;
  handleMouseDown?: PressHandler;
} {
  const handlePress = useStableCallback((event: MouseEvent) => {
    if (event.type === 'mousedown' && event.button !== PointerButton.Main) return;
    handler?.(event);
  });

  if (!handler) return {};
  return HAS_COARSE_POINTER ? { handleClick: handlePress } : { handleMouseDown: handlePress };
}
