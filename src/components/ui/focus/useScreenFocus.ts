import { queueMutateTask, type Ref, useEffectWithPrevious, usePersistentRef } from '../../../framework';
import { findLastPlace, focusHolder, giveFocus } from './focusPlaces';

/**
 * For screens in the slots of a `Transition`, where deeper screens have greater keys. When
 * a keyboard user opens a screen, it receives the focus. On the way back, the control that
 * opened it does. Otherwise the focus would stay on a control that is hidden.
 */
export function useScreenFocus(ref: Ref<HTMLElement | undefined>, activeKey: number) {
  const openers = usePersistentRef(new Map<number, HTMLElement | undefined>()).current;

  useEffectWithPrevious(
    ([previousKey = -1]) => {
      const isWayBack = activeKey < previousKey;
      if (!isWayBack) openers.set(activeKey, findLastPlace());

      const container = ref.current!;
      const activeElement = document.activeElement!;
      const screen = container.childNodes[activeKey] as HTMLElement | undefined;
      if (!screen || screen.contains(activeElement)) return;
      // If the screens were still loading, an element around them has the focus.
      const isHere = container.contains(activeElement) || activeElement.contains(container);
      if (!isHere || !activeElement.matches(':focus-visible')) return;

      const opener = isWayBack ? openers.get(previousKey) : undefined;
      const isOpenerShown = opener && (screen.contains(opener) || !container.contains(opener));
      queueMutateTask(() => {
        if (!isOpenerShown || !giveFocus(opener)) focusHolder(screen);
      });
    },
    [activeKey],
  );
}
