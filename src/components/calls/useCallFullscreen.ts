import { useDeferredEffect, useFullscreen } from '../../framework';

/** The whole page enters full screen, because menus, dialogs and toasts are outside of the call's window. */
const PAGE = { current: document.documentElement };

/** Returns whether the page is in full screen, and functions to change it if the browser supports that. */
export function useCallFullscreen(isOpen: boolean) {
  const [isFullscreen, enter, exit] = useFullscreen(PAGE);

  useDeferredEffect(() => {
    if (!isOpen && isFullscreen) exit?.();
  }, [isOpen]);

  return { isFullscreen: isOpen && isFullscreen, enter, exit };
}
