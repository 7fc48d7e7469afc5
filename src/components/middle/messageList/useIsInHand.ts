import { type Ref, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';

/**
 * Tells whether the user has moved the list since the ref was last reset. Other movements, for example by a picture
 * that has loaded, don't count.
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
