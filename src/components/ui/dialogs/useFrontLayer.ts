import {
  attachKeyHandlers,
  enterOverlayLayer,
  leaveOverlayLayer,
  type Ref,
  startForegroundPlayback,
  useDeferredEffect,
  useMutatePhaseEffect,
} from '../../../framework';
import { useSecondPressGuard } from '../helpers/doubleClick';
import { holdFocus } from './dialogFocus';
import { trapFocus } from './trapFocus';

let frontLayerCount = 0;

/** Pictures and stories fill the window with black, and a white dialog over them would dazzle. */
export function isWindowBlack() {
  return frontLayerCount > 0;
}

/** While something fills the whole window, keys and the focus belong to it, and what plays below it is quiet. */
export function useFrontLayer(ref: Ref<HTMLElement | undefined>, isInFront: boolean, onEsc: () => void) {
  // At once: a key that comes in the first frame would reach what is below.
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
