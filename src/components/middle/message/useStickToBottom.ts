/*
 * Keeps a message list at its end while its last message gets higher. A throttled resize handler
 * compares the new height with the one noted before, and focuses the last message if the list
 * stood at its end until then.
 */
import {
  isScrollAnimationRunning,
  type Ref,
  startHeavyAnimation,
  usePersistentRef,
  useSharedResizeObserver,
  useThrottledFunction,
} from '../../../framework';
import { getActions } from '../../../global';

const INTERVAL_MS = 300;
const TOLERANCE_PX = 5;
const SCROLL_DURATION_MS = 400;

/** When the last message grows, such as by a link preview, a list that stood at its end stays there. */
export function useStickToBottom(ref: Ref<HTMLElement | undefined>, isLastInList: boolean) {
  const heightRef = usePersistentRef<number>();

  const handleResize = useThrottledFunction(
    () => {
      const list = ref.current?.closest<HTMLElement>('.MessageList');
      if (!ref.current || !list) return;

      const oldHeight = heightRef.current;
      const height = ref.current.offsetHeight;
      heightRef.current = height;
      if (!oldHeight || height <= oldHeight || isScrollAnimationRunning()) return;

      // If the message grew by 150 px and the end is now 152 px away, the distance was 2 px
      // before, which is within the tolerance.
      const distanceBefore = list.scrollHeight - list.scrollTop - list.offsetHeight - (height - oldHeight);
      if (distanceBefore > TOLERANCE_PX) return;

      startHeavyAnimation(SCROLL_DURATION_MS);
      getActions().focusLastMessage();
    },
    [],
    INTERVAL_MS,
  );

  useSharedResizeObserver(ref, handleResize, !isLastInList);
}
