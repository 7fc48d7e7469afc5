import {
  attachGestureCapture,
  type DragOffsets,
  type GestureEvent,
  lockPageScroll,
  MIN_DRAG_PX,
  PLATFORM_IS_IOS,
  placeCaretAtEnd,
  queueMutateTask,
  type Ref,
  toggleKeptClass,
  unlockPageScroll,
  useDeferredEffect,
  useStableCallback,
  viewportTracker,
} from '../../../framework';
import { EDITABLE_STORY_INPUT_ID } from '../../../shared/constants';
import { clampValue } from '../../../shared/numbers';

const RELEASE_PX = 50;
const WHEEL_RELEASE_PX = 100;
/** Some mouse wheels and touchpads keep sending events for a while. */
const WHEEL_REST_MS = 1500;
const IOS_EDGE_PX = 20;
const EXCLUDED_SELECTOR = '.Composer, .StoryCaption.expanded';

/** Pulling a story down closes the viewer, and pushing it up opens the composer. */
export function useSlideDrag(ref: Ref<HTMLElement | undefined>, onClose: () => void) {
  const close = useStableCallback(onClose);

  useDeferredEffect(() => {
    const element = ref.current!;
    let offset = 0;
    let isVertical = false;
    let isOver = false;

    function follow(event: GestureEvent, start: GestureEvent, { dragOffsetY }: DragOffsets) {
      const isWheel = event.type === 'wheel';
      if (isOver || event.type === 'mousemove' || (!isWheel && isAtSystemEdge(start))) return;
      const distance = Math.abs(dragOffsetY);
      // A shorter movement counts as a press, so the story must not move.
      isVertical ||= distance >= MIN_DRAG_PX;
      if (!isVertical) return;

      const { height } = viewportTracker.get();
      offset = clampValue(dragOffsetY, -height, height);
      moveTo(Math.max(offset, 0));
      if (isWheel && distance > WHEEL_RELEASE_PX) release(event);
    }

    function release(event: GestureEvent) {
      if (isOver) return;
      isOver = true;
      if (offset < -RELEASE_PX) {
        const input = document.getElementById(EDITABLE_STORY_INPUT_ID);
        if (input) placeCaretAtEnd(input);
      } else if (offset > RELEASE_PX) {
        if (event.type === 'wheel') {
          lockPageScroll();
          setTimeout(unlockPageScroll, WHEEL_REST_MS);
        }
        close();
      } else {
        moveTo(0, true);
      }
    }

    function moveTo(distance: number, isAnimated = false) {
      queueMutateTask(() => {
        toggleKeptClass(element, 'settling', isAnimated);
        element.style.setProperty('--slide-translate-y', `${distance}px`);
      });
    }

    return attachGestureCapture(element, {
      withNativeDrag: true,
      withWheelDrag: true,
      isNotPassive: true,
      excludedClosestSelector: EXCLUDED_SELECTOR,
      onCapture() {
        offset = 0;
        isVertical = false;
        isOver = false;
      },
      onDrag: follow,
      onRelease: release,
    });
  }, []);
}

/** At the edges of the screen, iOS itself handles the swipe and goes back in history. */
function isAtSystemEdge({ pageX }: GestureEvent) {
  return PLATFORM_IS_IOS && (pageX < IOS_EDGE_PX || pageX > viewportTracker.get().width - IOS_EDGE_PX);
}
