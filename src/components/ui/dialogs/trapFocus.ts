import { attachKeyHandlers } from '../../../framework';
import { findSingleStop, findTabStops } from '../helpers/tabStops';

/**
 * Keeps the focus inside the element when Tab is pressed, until
 * the returned function is called. Only the newest trap is active.
 */
export function trapFocus(element: HTMLElement) {
  return attachKeyHandlers({
    onTab(event) {
      event.preventDefault();

      const active = document.activeElement as HTMLElement;
      const list = findSingleStop(active);
      const focusable = findTabStops(element).filter((stop) => stop === active || !list?.contains(stop));
      // The focus may be in a menu that is closing, whose items are no stops any more. It goes on from there.
      const isBefore = (stop: Node) => stop.compareDocumentPosition(active) & Node.DOCUMENT_POSITION_FOLLOWING;
      const passed = focusable.filter(isBefore).length;
      const next = event.shiftKey ? passed - 1 : passed + (focusable[passed] === active ? 1 : 0);
      focusable.at(next % focusable.length)?.focus();
    },
  });
}
