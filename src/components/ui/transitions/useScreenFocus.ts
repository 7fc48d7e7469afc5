import {
  HAS_COARSE_POINTER,
  queueMutateTask,
  type Ref,
  useEffectWithPrevious,
  usePersistentRef,
} from '../../../framework';
import { findLastPlace, focusHolder, giveFocus } from '../helpers/focusPlaces';

/**
 * For screens in the slots of a Transition, of which the deeper have the greater keys: takes the focus of who uses the
 * keyboard to the screen that opens, and on the way back to what had it before. It would stay on a control that has gone.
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
      // On a touch screen the keyboard would come up.
      if (HAS_COARSE_POINTER || !screen || screen.contains(activeElement)) return;
      // What is around the screens has it when they were still to be loaded.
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
