import { type Ref, useDeferredEffect } from '../../vexel/primitiveHooks';

const WHEEL_FACTOR = 1 / 4;

/** Lets a mouse wheel, which only turns vertically, scroll a row horizontally. */
export function useHorizontalWheelScroll(
  ref: Ref<HTMLElement | undefined>,
  isDisabled = false,
  shouldPreventDefault = false,
) {
  useDeferredEffect(() => {
    const element = ref.current;
    if (!element || isDisabled) return undefined;

    function handleWheel(event: WheelEvent) {
      if (event.deltaX) return;
      // In right-to-left languages the row continues to the left.
      const direction = getComputedStyle(element!).direction === 'rtl' ? -1 : 1;
      element!.scrollLeft += direction * event.deltaY * WHEEL_FACTOR;
      if (shouldPreventDefault) event.preventDefault();
    }

    element.addEventListener('wheel', handleWheel, { passive: !shouldPreventDefault });
    return () => element.removeEventListener('wheel', handleWheel);
  }, [isDisabled, shouldPreventDefault]);
}
