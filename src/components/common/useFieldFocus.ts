import { HAS_COARSE_POINTER, type Ref, useDelayedCall, useLayoutFlags } from '../../framework';

// Focusing a field while its screen is still sliding in makes the page jump.
const FOCUS_DELAY_MS = 400;
const MOBILE_FOCUS_DELAY_MS = 550;

/**
 * Focuses a field when its screen has finished sliding in. On touch screens this is skipped, since the keyboard would
 * cover the screen.
 */
export function useFieldFocus(fieldRef: Ref<HTMLInputElement | undefined>, isActive: boolean) {
  const { isMobile } = useLayoutFlags();
  const delay = isMobile ? MOBILE_FOCUS_DELAY_MS : FOCUS_DELAY_MS;
  useDelayedCall(() => fieldRef.current!.focus(), isActive && !HAS_COARSE_POINTER ? delay : undefined);
}
