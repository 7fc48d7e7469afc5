import { HAS_COARSE_POINTER, queueMutateTask, type Ref, useEffectWithPrevious } from '../../framework';
import type { RightColumnContent } from '../../shared/enums';
import { findLastPlace, focusHolder } from '../ui/helpers/focusPlaces';
import { isReachedByKeyboard } from '../ui/menus/menuFocus';

const CONTENT_SELECTOR = ':is(.Transition_slide-active, .Transition_slide-to) > .right-content';

/** Takes the focus of who uses the keyboard to what the column shows, and at the end back to where it was beside it. */
export function useColumnFocus(columnRef: Ref<HTMLElement | undefined>, content: RightColumnContent | undefined) {
  useEffectWithPrevious(
    ([previousContent]) => {
      // On a touch screen the keyboard would come up.
      if (HAS_COARSE_POINTER || content === previousContent) return;

      const column = columnRef.current!;
      const { activeElement, body } = document;
      const wasHere = activeElement === body || column.contains(activeElement);
      if (content === undefined) {
        if (wasHere) findLastPlace((place) => !column.contains(place))?.focus({ preventScroll: true });
      } else if (previousContent === undefined ? isReachedByKeyboard(activeElement) : wasHere) {
        queueMutateTask(() => {
          const panel = column.querySelector<HTMLElement>(CONTENT_SELECTOR);
          if (panel && !panel.contains(document.activeElement)) focusHolder(panel);
        });
      }
    },
    [content],
  );
}
