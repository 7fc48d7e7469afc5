import { PointerButton, type Ref, useDeferredEffect, useStableCallback } from '../../../framework';

const HOLD_MS = 250;
/** What has a press of its own. Behind all that lie the halves that lead to other stories. */
const CONTROL_SELECTOR = 'a, button:not(.story-step), input, textarea, [contenteditable], [role="button"]';

/** A story stands still as long as it is held. The click at the end of that leads nowhere. */
export function useHoldToPause(ref: Ref<HTMLElement | undefined>, onChange: (isHeld: boolean) => void) {
  const handleChange = useStableCallback(onChange);

  useDeferredEffect(() => {
    const element = ref.current!;
    const listeners = new AbortController();
    const { signal } = listeners;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isHeld = false;
    let wasHeld = false;

    function press({ button, target }: PointerEvent) {
      wasHeld = false;
      if (button !== PointerButton.Main || timer || (target as Element).closest(CONTROL_SELECTOR)) return;
      timer = setTimeout(() => {
        isHeld = true;
        handleChange(true);
      }, HOLD_MS);
    }

    function release() {
      clearTimeout(timer);
      timer = undefined;
      if (!isHeld) return;
      isHeld = false;
      wasHeld = true;
      handleChange(false);
    }

    function swallowClick(event: MouseEvent) {
      if (wasHeld) event.stopPropagation();
      wasHeld = false;
    }

    // A finger that rests would call the browser's menu, and that takes the finger away.
    function keepFinger(event: Event) {
      if (timer) event.preventDefault();
    }

    element.addEventListener('pointerdown', press, { signal });
    element.addEventListener('contextmenu', keepFinger, { signal });
    element.addEventListener('click', swallowClick, { signal, capture: true });
    // Wherever the finger is by then.
    window.addEventListener('pointerup', release, { signal });
    window.addEventListener('pointercancel', release, { signal });
    return () => {
      listeners.abort();
      release();
    };
  }, []);
}
