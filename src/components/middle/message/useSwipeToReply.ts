import {
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  type Ref,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';

const MIN_SWIPE_DURATION_MS = 150;

/** On touch screens a message that is drawn to the left is answered when it is let go. */
export function useSwipeToReply(ref: Ref<HTMLElement | undefined>, getCanSwipe: () => boolean, reply: () => void) {
  const [isSwiped, setIsSwiped] = useState(false);
  const swipedAtRef = usePersistentRef<number>();

  const handleSwipe = useStableCallback((direction: GestureDirection) => {
    if (direction !== GestureDirection.Left || !getCanSwipe()) return false;
    swipedAtRef.current ??= Date.now();
    setIsSwiped(true);
    return true;
  });

  const handleRelease = useStableCallback(() => {
    const swipedAt = swipedAtRef.current;
    if (!swipedAt) return;

    swipedAtRef.current = undefined;
    reply();
    setTimeout(() => setIsSwiped(false), Math.max(0, swipedAt + MIN_SWIPE_DURATION_MS - Date.now()));
  });

  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !ref.current) return undefined;
    return attachGestureCapture(ref.current, {
      selectorToPreventScroll: '.MessageList',
      // Code that does not fit scrolls sideways.
      excludedClosestSelector: '.no-word-wrap',
      onSwipe: (_event, direction) => handleSwipe(direction),
      onRelease: handleRelease,
    });
  }, []);

  return isSwiped;
}
