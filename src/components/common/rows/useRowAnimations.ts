/*
 * Compares the rendered rows before and after a change of order, and lets each row fade in, slide
 * or stay. The differences come from diffRowOrder and decide both the kind of animation and the
 * distance of a slide.
 */
import { isWindowUnfocused, type Ref, useEffectWithPreviousDeps } from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsPageTransitionEnabled } from '../../../global/selectors';
import { diffRowOrder, pickRowAnimations, RowAnimation, type RowWindow } from './rowOrder';

const ANIMATION: KeyframeAnimationOptions = { duration: 200, easing: 'ease-out' };

/**
 * Animates rows to their new places when the order changes. There is no animation while the user scrolls, while the
 * window is inactive, or when the list becomes visible.
 */
export function useRowAnimations(
  containerRef: Ref<HTMLElement | undefined>,
  ids: readonly string[] | undefined,
  rowWindow: RowWindow | undefined,
  rowHeight: number,
  scrolledBy: number,
  isInSight?: boolean,
) {
  useEffectWithPreviousDeps(
    ([previousIds, previousWindow, wasInSight]) => {
      // Scrolling alone changes the window but not the ids, so it ends here. Rows can only be
      // compared if both windows exist.
      if (ids === previousIds || isInSight !== wasInSight || !rowWindow || !previousWindow) return;
      if (isWindowUnfocused() || !selectIsPageTransitionEnabled(getGlobal())) return;

      const diffs = diffRowOrder(previousWindow, rowWindow, scrolledBy);
      const animations = pickRowAnimations(diffs);
      for (const row of containerRef.current!.querySelectorAll<HTMLElement>('[data-row-id]')) {
        const id = row.dataset.rowId!;
        // The row is already at its new place, so it starts from the old one: moved down by 2 rows
        // of 72 px, it starts at -144 px. New rows, whose difference is infinite, always fade in.
        if (animations.get(id) === RowAnimation.Opacity) appear(row);
        else if (animations.get(id) === RowAnimation.Move) slide(row, -diffs.get(id)! * rowHeight);
      }
    },
    [ids, rowWindow, isInSight],
  );
}

function appear(row: HTMLElement) {
  row.animate([{ opacity: 0 }, { opacity: 1 }], ANIMATION);
}

function slide(row: HTMLElement, from: number) {
  row.animate([{ transform: `translate3d(0, ${from}px, 0)` }, { transform: 'translate3d(0, 0, 0)' }], ANIMATION);
}
