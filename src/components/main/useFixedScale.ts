import { IS_INSTALLED_APP, PLATFORM_IS_IOS, useMountEffect } from '../../framework';

/** On iOS two fingers enlarge the page whatever it says of its scale, and then the columns do not fit the screen. */
export function useFixedScale() {
  useMountEffect(() => {
    if (!PLATFORM_IS_IOS || IS_INSTALLED_APP) return undefined;

    const keepScale = (event: Event) => event.preventDefault();
    document.addEventListener('gesturestart', keepScale);
    return () => document.removeEventListener('gesturestart', keepScale);
  });
}
