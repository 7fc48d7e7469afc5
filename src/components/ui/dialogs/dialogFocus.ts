import { TEXT_FIELD_SELECTOR } from '../../../framework';
import { findLastPlace, giveFocus } from '../helpers/focusPlaces';

/**
 * Moves the focus into a dialog, unless it is already there. The returned function moves it back to where it was.
 * A dialog that the user hasn't asked for leaves the focus in a text field, so that no typed letter is lost.
 */
export function holdFocus(dialog: HTMLElement, isUnasked = false) {
  const activeElement = document.activeElement as HTMLElement;
  const isInside = dialog.contains(activeElement);
  // A menu closes when one of its items opens a dialog, so it can't take the focus back.
  const isFromMenu = activeElement.closest('[role="menu"]');
  const opener = isInside || isFromMenu ? findLastPlace((place) => !dialog.contains(place)) : activeElement;
  const isWriting = isUnasked && activeElement.matches(TEXT_FIELD_SELECTOR);
  if (!isInside && !isWriting) dialog.focus({ preventScroll: true });

  return () => {
    if (!opener?.isConnected) return;
    if (dialog.contains(document.activeElement) || document.activeElement === document.body) giveFocus(opener);
  };
}
