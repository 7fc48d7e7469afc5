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
      const current = focusable.indexOf(active);
      const next = current === -1 ? 0 : current + (event.shiftKey ? -1 : 1);
      focusable.at(next % focusable.length)?.focus();
    },
  });
}
