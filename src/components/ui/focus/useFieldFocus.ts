import {
  HAS_COARSE_POINTER,
  type Ref,
  TEXT_FIELD_SELECTOR,
  useDeferredEffect,
  useLayoutFlags,
} from '../../../framework';

// Focusing a field while its screen is still sliding in makes the page jump.
const FOCUS_DELAY_MS = 400;
const MOBILE_FOCUS_DELAY_MS = 550;

/**
 * Focuses a field when its screen has finished sliding in. On touch screens this is skipped, since the keyboard would
 * cover the screen.
 */
export function useFieldFocus(fieldRef: Ref<HTMLInputElement | undefined>, isActive = true) {
  const { isMobile } = useLayoutFlags();

  useDeferredEffect(() => {
    if (!isActive || HAS_COARSE_POINTER) return undefined;

    const { activeElement } = document;
    function focus() {
      // The user may have gone to another field in the meantime.
      const isElsewhere = document.activeElement!.matches(`${TEXT_FIELD_SELECTOR}, select`);
      if (!isElsewhere || document.activeElement === activeElement) fieldRef.current?.focus({ preventScroll: true });
    }
    const timer = setTimeout(focus, isMobile ? MOBILE_FOCUS_DELAY_MS : FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, [isActive]);
}
