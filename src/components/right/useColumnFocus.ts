import { queueMutateTask, type Ref, useEffectWithPrevious } from '../../framework';
import type { RightColumnContent } from '../../shared/enums';
import { findLastPlace, focusHolder, giveFocus } from '../ui/focus/focusPlaces';
import { isReachedByKeyboard } from '../ui/focus/keyboardUse';

const CONTENT_SELECTOR = ':is(.Transition_slide-active, .Transition_slide-to) > .right-content';

/**
 * When a keyboard user opens the column or changes its content, the new content receives
 * the focus. When the column closes, the focus returns to its last place outside.
 */
export function useColumnFocus(columnRef: Ref<HTMLElement | undefined>, content: RightColumnContent | undefined) {
  useEffectWithPrevious(
    ([previousContent]) => {
      if (content === previousContent) return;

      const column = columnRef.current!;
      const { activeElement, body } = document;
      const wasHere = activeElement === body || column.contains(activeElement);
      if (content === undefined) {
        if (wasHere) findLastPlace((place) => !column.contains(place) && giveFocus(place));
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
