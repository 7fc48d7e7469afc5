import { joinClassNames } from '../../../shared/classNames';
import type { NoneToVoid } from '../../../shared/schedulers';
import { usePersistentRef, useState } from '../../vexel/primitiveHooks';
import { useImmediateEffect } from '../state/effects';
import { useRerender } from '../state/useRerender';
import { useStableCallback } from '../state/useStableCallback';

const CLOSE_DURATION_MS = 350;

/**
 * Keeps content rendered until it has faded out. When it opens, its open class comes one render later, since a
 * browser fades only between two states that it has seen.
 */
export function useOpenCloseTransition(
  isOpen = false,
  onCloseEnd?: NoneToVoid,
  noMountAnimation = false,
  className: string | false = 'fast',
  noCloseTransition = false,
  closeDuration = CLOSE_DURATION_MS,
  withOpenClassOnOpen = false,
) {
  const rerender = useRerender();
  const [hasDelayedOpenClass, setHasDelayedOpenClass] = useState(isOpen && noMountAnimation);
  const isClosingRef = usePersistentRef(false);
  const handleCloseEnd = useStableCallback(onCloseEnd);

  useImmediateEffect(
    ([wasOpen]) => {
      setHasDelayedOpenClass(isOpen);
      if (isOpen || !wasOpen) {
        isClosingRef.current = false;
        return undefined;
      }

      isClosingRef.current = !noCloseTransition;
      const timer = setTimeout(
        () => {
          isClosingRef.current = false;
          rerender();
          handleCloseEnd();
        },
        noCloseTransition ? 0 : closeDuration,
      );
      return () => clearTimeout(timer);
    },
    [isOpen],
  );

  const isClosing = isClosingRef.current;
  const shouldRender = isOpen || isClosing;
  const hasOpenClass = isOpen && (hasDelayedOpenClass || withOpenClassOnOpen);

  const transitionClassNames = joinClassNames(
    className && 'opacity-transition',
    className,
    hasOpenClass ? 'open' : 'not-open',
    shouldRender ? 'shown' : 'not-shown',
    isClosing && 'closing',
  );

  return { shouldRender, transitionClassNames, hasShownClass: shouldRender, hasOpenClass, isClosing };
}

/** Returns class names that fade an element in when its content appears later, such as a picture that has to load. */
export function useOpenClassNames(value: unknown) {
  const isOpen = Boolean(value);
  return useOpenCloseTransition(isOpen, undefined, isOpen, 'slow').transitionClassNames;
}
