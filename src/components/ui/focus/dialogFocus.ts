import { attachKeyHandlers, TEXT_FIELD_SELECTOR } from '../../../framework';
import { findLastPlace, giveFocus } from './focusPlaces';
import { findSingleStop, findTabStops } from './tabStops';

const trappingElements: HTMLElement[] = [];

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

/** The dialog or viewer that stands above all others. */
export function findFrontLayer() {
  return trappingElements.at(-1);
}

/**
 * Keeps the focus inside the element when Tab is pressed, until
 * the returned function is called. Only the newest trap is active.
 */
export function trapFocus(element: HTMLElement) {
  trappingElements.push(element);
  const detachHandlers = attachKeyHandlers({
    onTab(event) {
      event.preventDefault();

      const active = document.activeElement as HTMLElement;
      const list = findSingleStop(active);
      const focusable = orderAsSeen(findTabStops(element).filter((stop) => stop === active || !list?.contains(stop)));
      // The focus may be in a menu that is closing, whose items are no stops any more. It goes on from there.
      const isBefore = (stop: Node) => stop.compareDocumentPosition(active) & Node.DOCUMENT_POSITION_FOLLOWING;
      const index = focusable.indexOf(active);
      const passed = index < 0 ? focusable.filter(isBefore).length : index;
      const next = event.shiftKey ? passed - 1 : passed + (index < 0 ? 0 : 1);
      focusable.at(next % focusable.length)?.focus();
    },
  });
  return () => {
    trappingElements.splice(trappingElements.indexOf(element), 1);
    detachHandlers();
  };
}

/** The buttons of a dialog are laid out from its end, so the first one stands last. */
function orderAsSeen(stops: HTMLElement[]) {
  return stops.flatMap((stop, index) => {
    const row = stop.parentElement!;
    if (getComputedStyle(row).flexDirection !== 'row-reverse') return stop;
    return stops[index - 1]?.parentElement === row
      ? []
      : stops.filter((other) => other.parentElement === row).reverse();
  });
}
