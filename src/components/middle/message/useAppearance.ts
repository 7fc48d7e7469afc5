import { useMountEffect, useOpenCloseTransition, usePersistentRef, useState } from '../../../framework';

const STEP_MS = 10;

/** Lets the messages of a newly opened chat appear one after the other, starting with the newest. */
export function useAppearance(appearanceOrder: number, isJustAdded: boolean) {
  // The order may change in later renders, but each entry appears only once.
  const { current: delay } = usePersistentRef(isJustAdded ? 0 : Math.max(0, appearanceOrder) * STEP_MS);
  const [isShown, setIsShown] = useState(!delay);

  useMountEffect(() => {
    if (!delay) return undefined;
    const timer = setTimeout(() => setIsShown(true), delay);
    return () => clearTimeout(timer);
  });

  return useOpenCloseTransition(isShown, undefined, !delay, false).transitionClassNames;
}
