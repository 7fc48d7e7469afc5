import { HAS_COARSE_POINTER, queueMutateTask, type Ref, useDeferredEffect, usePersistentRef } from '../../../framework';

/**
 * For screens in the slots of a Transition: takes the focus of who uses the keyboard to the screen that opens, and on the
 * way back to what led away from there. It would stay on a control that has gone.
 */
export function useScreenFocus(ref: Ref<HTMLElement | undefined>, activeKey: number) {
  const lastFocused = usePersistentRef(new WeakMap<Node, HTMLElement>()).current;

  useDeferredEffect(() => {
    const container = ref.current!;
    const noteFocus = ({ target }: FocusEvent) => {
      const control = target as HTMLElement;
      // A menu gives the focus back to what opened it.
      if (!control.matches(':focus-visible') || control.closest('[role="menu"]')) return;
      const screen = Array.from(container.childNodes).find((node) => node.contains(control));
      if (screen) lastFocused.set(screen, control);
    };
    container.addEventListener('focusin', noteFocus);
    return () => container.removeEventListener('focusin', noteFocus);
  }, []);

  useDeferredEffect(() => {
    const container = ref.current!;
    const { activeElement } = document;
    const screen = container.childNodes[activeKey] as HTMLElement | undefined;
    // On a touch screen the keyboard would come up.
    if (HAS_COARSE_POINTER || !screen || screen.contains(activeElement)) return;
    if (!container.contains(activeElement) || !activeElement!.matches(':focus-visible')) return;

    queueMutateTask(() => {
      const lastControl = lastFocused.get(screen);
      if (!lastControl?.isConnected) screen.tabIndex = -1;
      (lastControl?.isConnected ? lastControl : screen).focus({ preventScroll: true });
    });
  }, [activeKey]);
}
