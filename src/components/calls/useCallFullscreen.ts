import { useDeferredEffect, useFullscreen } from '../../framework';

/** The whole page goes full screen, since menus, questions and notes stand beside the window of a call. */
const PAGE = { current: document.documentElement };

/** Gives whether the page fills the screen, and what changes it where that is possible. */
export function useCallFullscreen(isOpen: boolean) {
  const [isFullscreen, enter, exit] = useFullscreen(PAGE);

  useDeferredEffect(() => {
    if (!isOpen && isFullscreen) exit?.();
  }, [isOpen]);

  return { isFullscreen: isOpen && isFullscreen, enter, exit };
}
