import { HAS_COARSE_POINTER } from '../../../framework';
import { findLastPlace } from '../helpers/focusPlaces';

/** Moves the focus into a dialog, unless something in there has it already, and back to where it was at the end. */
export function holdFocus(dialog: HTMLElement) {
  const activeElement = document.activeElement as HTMLElement;
  const isInside = dialog.contains(activeElement);
  // The menu that led here closes as well.
  const isFromMenu = activeElement.closest('[role="menu"]');
  const opener = isInside || isFromMenu ? findLastPlace((place) => !dialog.contains(place)) : activeElement;
  if (!isInside) dialog.focus({ preventScroll: true });

  return () => {
    // On a touch screen the keyboard would come up again.
    if (HAS_COARSE_POINTER || !opener?.isConnected) return;
    if (dialog.contains(document.activeElement) || document.activeElement === document.body) {
      opener.focus({ preventScroll: true });
    }
  };
}
