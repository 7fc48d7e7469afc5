import { HAS_COARSE_POINTER, type Ref, useDeferredEffect } from '../../framework';

/** When the column closes, the focus goes back to where it was last beside it. */
export function useColumnFocus(columnRef: Ref<HTMLElement | undefined>, isOpen: boolean) {
  useDeferredEffect(() => {
    // On a touch screen the keyboard would come up.
    if (!isOpen || HAS_COARSE_POINTER) return undefined;

    const column = columnRef.current!;
    let last = document.activeElement as HTMLElement;
    const noteFocus = ({ target }: FocusEvent) => {
      if (!column.contains(target as Node)) last = target as HTMLElement;
    };
    document.addEventListener('focusin', noteFocus);
    return () => {
      document.removeEventListener('focusin', noteFocus);
      const { activeElement, body } = document;
      if (activeElement === body || column.contains(activeElement)) last.focus({ preventScroll: true });
    };
  }, [isOpen]);
}
