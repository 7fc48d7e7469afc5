import {
  animateValue,
  type Ref,
  timingFunctions,
  usePersistentRef,
  useSignalEffect,
  viewportTracker,
} from '../../../framework';
import type { NoneToVoid } from '../../../shared/schedulers';
import { getZoomRequest } from '../zoomRequest';
import type { SlideMotion } from './slideMotion';

const DURATION_MS = 350;
const MIN_SCALE = 0.6;
const MAX_SCALE = 12;
const STEP = 99;
/** At the lowest zoom, the picture gets a little smaller and springs back, to show that this is the limit. */
const STEP_BELOW_REST = 19;

/** The zoom buttons simulate the mouse wheel, so that the gestures handle both in the same way. */
export function useZoomSteps(ref: Ref<HTMLElement | undefined>, motion: SlideMotion, isEnabled: boolean) {
  const stopRef = usePersistentRef<NoneToVoid>();

  useSignalEffect(() => {
    const slides = ref.current;
    const { scale } = motion.getTransform();
    const isCloser = getZoomRequest() > 0;
    if (!slides || !isEnabled || (isCloser ? scale >= MAX_SCALE : scale <= MIN_SCALE)) return;

    stopRef.current?.();
    const { width, height } = viewportTracker.get();
    let turned = 0;
    stopRef.current = animateValue({
      from: 0,
      to: isCloser ? -STEP : scale > 1 ? STEP : STEP_BELOW_REST,
      duration: DURATION_MS,
      timing: timingFunctions.easeOutQuart,
      onUpdate(value) {
        const deltaY = Math.round((value - turned) * 100) / 100;
        turned += deltaY;
        if (!deltaY) return;
        const centre = { clientX: width / 2, clientY: height / 2 };
        slides.dispatchEvent(new WheelEvent('wheel', { ...centre, deltaY, ctrlKey: true, cancelable: true }));
      },
    });
  }, [getZoomRequest]);
}
