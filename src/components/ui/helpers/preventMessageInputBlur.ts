import { PLATFORM_IS_IOS } from '../../../framework';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';

/** Lets people press what surrounds the composer without losing the caret in it. For the handlers of mouse-down events. */
export function preventMessageInputBlur(event: MouseEvent, withBubbling = false) {
  if (PLATFORM_IS_IOS || document.activeElement?.id !== EDITABLE_INPUT_ID) return;
  if (withBubbling || event.target === event.currentTarget) event.preventDefault();
}

export function preventMessageInputBlurWithBubbling(event: MouseEvent) {
  preventMessageInputBlur(event, true);
}
