import { animateScrollLeft, animateScrollTop, queueMeasureTask, type Ref, useDeferredEffect } from '../../../framework';

const MARGIN = 10;

/** Scrolls the list so that the selected item is visible. `selector` finds the items. */
export function useSelectionInView(
  containerRef: Ref<HTMLElement | undefined>,
  selector: string,
  selectedIndex: number,
  isHorizontal = false,
) {
  useDeferredEffect(() => {
    if (selectedIndex < 0) return;
    queueMeasureTask(() => {
      const container = containerRef.current;
      const item = container?.querySelectorAll<HTMLElement>(selector)[selectedIndex];
      if (!container || !item) return;

      const frame = container.getBoundingClientRect();
      const place = item.getBoundingClientRect();
      if (isHorizontal) {
        if (place.left >= frame.left && place.right <= frame.right) return;
        // The first items are shown with the list scrolled to its start.
        const left = container.scrollLeft + place.left - frame.left;
        void animateScrollLeft(container, Math.abs(left) + place.width <= container.clientWidth ? 0 : left);
      } else if (place.top < frame.top) {
        animateScrollTop(container, item, 'end', MARGIN);
      } else if (place.bottom > frame.bottom) {
        animateScrollTop(container, item, 'start', MARGIN);
      }
    });
  }, [selectedIndex]);
}
