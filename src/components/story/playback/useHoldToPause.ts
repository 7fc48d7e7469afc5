import { PointerButton, type Ref, useDeferredEffect, useStableCallback } from '../../../framework';

const HOLD_MS = 250;
/**
 * Elements that handle a press themselves. The two halves that
 * change the story don't count, because they cover it completely.
 */
const CONTROL_SELECTOR = 'a, button:not(.story-step), input, textarea, [contenteditable], [role="button"]';

/** Pauses a story while it is pressed. The click after a long press is ignored. */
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

    // On touch screens, a long press would open the browser's menu, which ends the touch.
    function keepFinger(event: Event) {
      if (timer) event.preventDefault();
    }

    element.addEventListener('pointerdown', press, { signal });
    element.addEventListener('contextmenu', keepFinger, { signal });
    element.addEventListener('click', swallowClick, { signal, capture: true });
    // The pointer may be released outside of the story.
    window.addEventListener('pointerup', release, { signal });
    window.addEventListener('pointercancel', release, { signal });
    return () => {
      listeners.abort();
      release();
    };
  }, []);
}
