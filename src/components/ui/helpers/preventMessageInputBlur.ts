import { PLATFORM_IS_IOS } from '../../../framework';
import { EDITABLE_INPUT_ID } from '../../../shared/constants';

/** Keeps the caret in the composer when the user presses something around it. For `mousedown` handlers. */
export function preventMessageInputBlur(event: MouseEvent, withBubbling = false) {
  if (PLATFORM_IS_IOS || document.activeElement?.id !== EDITABLE_INPUT_ID) return;
  if (withBubbling || event.target === event.currentTarget) event.preventDefault();
}

export function preventMessageInputBlurWithBubbling(event: MouseEvent) {
  preventMessageInputBlur(event, true);
}
