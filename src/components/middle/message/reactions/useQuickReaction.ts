/*
 * Follows the pointer over a message and tells whether its quick reaction should be rendered and
 * shown. The first move finds no element to measure and only changes 'absent' to 'hidden', which
 * lets the caller render the button. Later moves can then measure it through `ref`.
 */
import {
  HAS_COARSE_POINTER,
  queueMeasureTask,
  REM,
  usePersistentRef,
  useStableCallback,
  useState,
  useThrottledFunction,
} from '../../../../framework';

/**
 * Both distances are counted from the centre of the button, to either side.
 */
const NEAR_X = 3 * REM;
const NEAR_Y = REM;

/**
 * Shows the quick reaction when the pointer is near its place. It isn't rendered before the pointer has been over the
 * message.
 */
export function useQuickReaction(isOffered: boolean) {
  const ref = usePersistentRef<HTMLButtonElement>();
  const [state, setState] = useState<'absent' | 'hidden' | 'visible'>('absent');

  const follow = useThrottledFunction(
    ({ clientX, clientY }: MouseEvent) => {
      const place = ref.current?.getBoundingClientRect();
      const isNear =
        place &&
        Math.abs(place.left + place.width / 2 - clientX) < NEAR_X &&
        Math.abs(place.top + place.height / 2 - clientY) < NEAR_Y;
      setState(isNear ? 'visible' : 'hidden');
    },
    [],
    queueMeasureTask,
  );
  // Keeps 'absent' as it is, so that leaving a message doesn't render a button that was never
  // needed.
  const hide = useStableCallback(() => {
    if (state !== 'absent') queueMeasureTask(() => setState('hidden'));
  });

  const isActive = isOffered && !HAS_COARSE_POINTER;
  return {
    ref,
    isPresent: isActive && state !== 'absent',
    isVisible: state === 'visible',
    handleMouseMove: isActive ? follow : undefined,
    hide,
  };
}
