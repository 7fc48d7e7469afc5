import { setFaviconUnread } from '../../app/page/pageTitle';
import {
  IS_DESKTOP_SHELL,
  isWindowUnfocused,
  useBeforeUnload,
  useMountEffect,
  useWindowFocusCallbacks,
} from '../../framework';
import { getActions } from '../../global';
import { INACTIVE_MARKER } from '../../shared/constants';

/** Tells the rest of the app whether this tab has the focus. */
export function useWindowFocus() {
  function handleBlur() {
    getActions().onTabFocusChange({ isBlurred: true });
  }
  function handleFocus() {
    const { onTabFocusChange, updatePageTitle } = getActions();
    onTabFocusChange({ isBlurred: false });
    if (!document.title.includes(INACTIVE_MARKER)) updatePageTitle();
    setFaviconUnread(false);
  }

  // If the tab already has the focus, there is no event. The
  // focus is reported here, because notifications depend on it.
  useMountEffect(() => {
    if (!IS_DESKTOP_SHELL && !isWindowUnfocused()) getActions().onTabFocusChange({ isBlurred: false });
  });
  useWindowFocusCallbacks(handleBlur, handleFocus, IS_DESKTOP_SHELL);
  useBeforeUnload(() => getActions().onTabFocusChange({ isBlurred: true }));
}
