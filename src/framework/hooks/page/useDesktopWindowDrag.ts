/*
 * Tells a drag from a click by how far the window itself travels on the screen while the main
 * button is down. The mouse handlers share the last position, the distance so far and the dragged
 * mark, and the click that ends the drag uses up the mark. It applies only in the desktop shell on
 * macOS.
 */
import { cancelEvent } from '../../page/domHelpers';
import { IS_DESKTOP_SHELL, PLATFORM_IS_MACOS, PointerButton } from '../../page/environment';
import { type Ref, useDeferredEffect } from '../../vexel/primitiveHooks';

const DRAG_THRESHOLD_PX = 5;

/** Keeps a drag of the window by its header from counting as a click on what lies there. */
export function useDesktopWindowDrag(ref: Ref<HTMLElement | undefined>) {
  useDeferredEffect(() => {
    const element = ref.current;
    if (!element || !IS_DESKTOP_SHELL || !PLATFORM_IS_MACOS) return undefined;

    let lastX = window.screenX;
    let lastY = window.screenY;
    let distance = 0;
    let isDragged = false;

    function handleMouseDown(event: MouseEvent) {
      if (isDragged) event.preventDefault();
      lastX = window.screenX;
      lastY = window.screenY;
      distance = 0;
    }

    function handleMouseMove(event: MouseEvent) {
      if (event.buttons !== 1) return;
      // The path is summed, not the net offset: steps of 3 across and 2 down give 5, which is
      // still a click, and one more pixel makes it a drag.
      distance += Math.abs(window.screenX - lastX) + Math.abs(window.screenY - lastY);
      lastX = window.screenX;
      lastY = window.screenY;
      if (distance > DRAG_THRESHOLD_PX) isDragged = true;
    }

    function handleClick(event: MouseEvent) {
      if (isDragged) cancelEvent(event);
      isDragged = false;
      distance = 0;
    }

    function handleDoubleClick(event: MouseEvent) {
      if (event.target === event.currentTarget && event.button === PointerButton.Main) {
        void window.desktopBridge?.handleDoubleClick();
      }
    }

    const listeners = new AbortController();
    const { signal } = listeners;
    element.addEventListener('mousedown', handleMouseDown, { signal });
    element.addEventListener('mousemove', handleMouseMove, { signal });
    // Capturing lets this handler run before the click listeners of elements inside the header.
    element.addEventListener('click', handleClick, { signal, capture: true });
    element.addEventListener('dblclick', handleDoubleClick, { signal });
    return () => listeners.abort();
  }, [ref]);
}
