import { attachKeyHandlers } from '../../../framework';
import { findTabStops } from '../helpers/tabStops';

/** Keeps the Tab key inside the element, until the returned function is called. Of several traps the newest works. */
export function trapFocus(element: HTMLElement) {
  return attachKeyHandlers({
    onTab(event) {
      event.preventDefault();

      const focusable = findTabStops(element);
      const current = focusable.indexOf(document.activeElement as HTMLElement);
      const next = current === -1 ? 0 : current + (event.shiftKey ? -1 : 1);
      focusable.at(next % focusable.length)?.focus();
    },
  });
}
