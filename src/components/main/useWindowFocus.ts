import { setFaviconUnread } from '../../app/page/pageTitle';
import { IS_DESKTOP_SHELL, isWindowUnfocused, useBeforeUnload, useMountEffect } from '../../framework';
import { getActions } from '../../global';
import { INACTIVE_MARKER } from '../../shared/constants';

/** Tells the other parts of the app whether the user looks at this tab. */
export function useWindowFocus() {
  useMountEffect(() => {
    if (IS_DESKTOP_SHELL) return undefined;

    function handleBlur() {
      getActions().onTabFocusChange({ isBlurred: true });
    }
    function handleFocus() {
      const { onTabFocusChange, updatePageTitle } = getActions();
      onTabFocusChange({ isBlurred: false });
      if (!document.title.includes(INACTIVE_MARKER)) updatePageTitle();
      setFaviconUnread(false);
    }

    // The tab may have been opened in the background.
    if (isWindowUnfocused()) handleBlur();
    window.addEventListener('blur', handleBlur);
    window.addEventListener('focus', handleFocus);
    return () => {
      window.removeEventListener('blur', handleBlur);
      window.removeEventListener('focus', handleFocus);
    };
  });

  useBeforeUnload(() => getActions().onTabFocusChange({ isBlurred: true }));
}
