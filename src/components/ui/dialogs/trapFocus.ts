import { attachKeyHandlers } from '../../../framework';

const FOCUSABLE_SELECTOR = ':is(button, [href], input, select, textarea, [tabindex]):not([tabindex="-1"])';

/** Keeps the Tab key inside the element, until the returned function is called. Of several traps the newest works. */
export function trapFocus(element: HTMLElement) {
  return attachKeyHandlers({
    onTab(event) {
      event.preventDefault();

      const focusable = Array.from(element.querySelectorAll<HTMLElement>(FOCUSABLE_SELECTOR)).filter(canTakeFocus);
      const current = focusable.indexOf(document.activeElement as HTMLElement);
      const next = current === -1 ? 0 : current + (event.shiftKey ? -1 : 1);
      focusable.at(next % focusable.length)?.focus();
    },
  });
}

function canTakeFocus(element: HTMLElement) {
  return !element.matches(':disabled') && element.getClientRects().length > 0;
}
