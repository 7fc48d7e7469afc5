import { HAS_COARSE_POINTER, type Ref, useDelayedCall, useLayoutFlags } from '../../framework';

// Focusing a field while its screen still slides in makes the page jump.
const FOCUS_DELAY_MS = 400;
const MOBILE_FOCUS_DELAY_MS = 550;

/** Puts the caret into the field of a screen as soon as that has come to rest. Touch screens would cover it with keys. */
export function useFieldFocus(fieldRef: Ref<HTMLInputElement | undefined>, isActive: boolean) {
  const { isMobile } = useLayoutFlags();
  const delay = isMobile ? MOBILE_FOCUS_DELAY_MS : FOCUS_DELAY_MS;
  useDelayedCall(() => fieldRef.current!.focus(), isActive && !HAS_COARSE_POINTER ? delay : undefined);
}
