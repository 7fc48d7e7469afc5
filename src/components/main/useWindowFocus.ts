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

/** Tells the other parts of the app whether the user looks at this tab, which may have been opened in the background. */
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

  // The window that tells of new messages has to know also of one that has the focus from the start.
  useMountEffect(() => {
    if (!IS_DESKTOP_SHELL && !isWindowUnfocused()) getActions().onTabFocusChange({ isBlurred: false });
  });
  useWindowFocusCallbacks(handleBlur, handleFocus, IS_DESKTOP_SHELL);
  useBeforeUnload(() => getActions().onTabFocusChange({ isBlurred: true }));
}
