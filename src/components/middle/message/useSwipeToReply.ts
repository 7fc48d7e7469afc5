/*
 * Recognises a swipe to the left on an element and calls the given reply function on release. The
 * capture notes where the finger started, the swipe checks whether a reply is possible, and later
 * movements update the returned state. The time in swipedAtRef marks a swipe in progress, and
 * without it, drags and releases have no effect.
 */
import {
  attachGestureCapture,
  GestureDirection,
  type GestureEvent,
  HAS_COARSE_POINTER,
  type Ref,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';

const MIN_SWIPE_PX = 20;
const MIN_SWIPE_DURATION_MS = 150;

/** On touch screens, a swipe to the left starts a reply when the finger is lifted. */
export function useSwipeToReply(ref: Ref<HTMLElement | undefined>, getCanSwipe: () => boolean, reply: () => void) {
  const [isSwiped, setIsSwiped] = useState(false);
  const swipedAtRef = usePersistentRef<number>();

  const handleSwipe = useStableCallback((direction: GestureDirection) => {
    if (direction !== GestureDirection.Left || !getCanSwipe()) return false;
    swipedAtRef.current = Date.now();
    setIsSwiped(true);
    return true;
  });

  const handleDrag = useStableCallback((isDrawnAside: boolean) => {
    if (swipedAtRef.current) setIsSwiped(isDrawnAside);
  });

  const handleRelease = useStableCallback((isDrawnAside: boolean) => {
    const swipedAt = swipedAtRef.current;
    if (!swipedAt) return;

    swipedAtRef.current = undefined;
    if (isDrawnAside) reply();
    // If the finger is lifted after 40 ms, the swiped state lasts another 110 ms. After 200 ms the
    // delay is negative, which setTimeout treats as 0.
    setTimeout(() => setIsSwiped(false), isDrawnAside ? swipedAt + MIN_SWIPE_DURATION_MS - Date.now() : 0);
  });

  useDeferredEffect(() => {
    const element = ref.current;
    if (!HAS_COARSE_POINTER || !element) return undefined;

    let start = { x: 0, y: 0, top: 0 };
    const getTop = () => element.getBoundingClientRect().top;

    // Scrolling may begin with a slanted movement. So a swipe only counts if the finger ends far enough to the left and
    // the list hasn't scrolled.
    function isDrawnAside({ type, pageX, pageY }: GestureEvent) {
      const distance = start.x - pageX;
      // A finger that moves 30 px to the left and 10 px down counts. With 35 px down it doesn't,
      // although 30 px would be far enough.
      const isAside = distance >= MIN_SWIPE_PX && distance > Math.abs(pageY - start.y);
      return type !== 'touchcancel' && isAside && getTop() === start.top;
    }

    return attachGestureCapture(element, {
      selectorToPreventScroll: '.MessageList',
      withNativeDrag: true,
      onCapture({ pageX, pageY }) {
        start = { x: pageX, y: pageY, top: getTop() };
      },
      onSwipe: (_event, direction) => handleSwipe(direction),
      onDrag: (event) => handleDrag(isDrawnAside(event)),
      onRelease: (event) => handleRelease(isDrawnAside(event)),
    });
  }, []);

  return isSwiped;
}
