import { type Ref, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';

/**
 * Whether the user has the list in hand, until somebody clears it. Everything else that moves the list, such as a picture
 * that loads, is no scrolling.
 */
export function useIsInHand(containerRef: Ref<HTMLElement | undefined>, onTaken: () => void) {
  const isInHandRef = usePersistentRef(false);

  const take = useStableCallback(() => {
    isInHandRef.current = true;
    onTaken();
  });
  useMountEffect(() => {
    const listeners = new AbortController();
    for (const name of ['wheel', 'touchstart', 'mousedown', 'keydown']) {
      containerRef.current!.addEventListener(name, take, { passive: true, signal: listeners.signal });
    }
    return () => listeners.abort();
  });

  return isInHandRef;
}
