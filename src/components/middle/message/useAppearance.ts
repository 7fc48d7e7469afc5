import { useMountEffect, useOpenCloseTransition, usePersistentRef, useState } from '../../../framework';

const STEP_MS = 10;

/** Lets messages that are there when a chat opens appear one after the other, from the newest up. */
export function useAppearance(appearanceOrder: number, isJustAdded: boolean) {
  // Later renders count anew, but an entry appears only once.
  const { current: delay } = usePersistentRef(isJustAdded ? 0 : Math.max(0, appearanceOrder) * STEP_MS);
  const [isShown, setIsShown] = useState(!delay);

  useMountEffect(() => {
    if (!delay) return undefined;
    const timer = setTimeout(() => setIsShown(true), delay);
    return () => clearTimeout(timer);
  });

  return useOpenCloseTransition(isShown, undefined, !delay, false).transitionClassNames;
}
