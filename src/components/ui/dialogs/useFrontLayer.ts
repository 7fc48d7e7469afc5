import {
  attachKeyHandlers,
  enterOverlayLayer,
  leaveOverlayLayer,
  type Ref,
  startForegroundPlayback,
  useDeferredEffect,
  useMutatePhaseEffect,
} from '../../../framework';
import { holdFocus, trapFocus } from '../focus/dialogFocus';
import { useSecondPressGuard } from '../helpers/doubleClick';

let frontLayerCount = 0;

/**
 * Whether the media viewer or a story fills the window with black.
 * Dialogs above them are dark, because a light one would dazzle.
 */
export function isWindowBlack() {
  return frontLayerCount > 0;
}

/** For viewers that fill the window: they receive the keys and the focus, and media below them pauses. */
export function useFrontLayer(ref: Ref<HTMLElement | undefined>, isInFront: boolean, onEsc: () => void) {
  // The handler is attached in the frame in which the viewer opens. Otherwise the first key could reach the page below.
  useMutatePhaseEffect(() => (isInFront ? attachKeyHandlers({ onEsc }) : undefined), [isInFront]);
  useSecondPressGuard(ref, isInFront);

  useDeferredEffect(() => {
    if (!isInFront) return undefined;

    const releasers = [trapFocus(ref.current!), holdFocus(ref.current!), startForegroundPlayback()];
    enterOverlayLayer();
    frontLayerCount++;
    return () => {
      leaveOverlayLayer();
      frontLayerCount--;
      for (const release of releasers) release();
    };
  }, [isInFront]);
}
