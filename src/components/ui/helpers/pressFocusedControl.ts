import { PointerButton } from '../../../framework';

const CONTROL_SELECTOR = 'button, a[href], [role="button"], [role^="menuitem"], [role="option"]';

/** Finds the focused control inside the element, which Enter would press by default. */
export function findFocusedControl(element?: HTMLElement) {
  const { activeElement } = document;
  return element?.contains(activeElement) && activeElement!.matches(CONTROL_SELECTOR)
    ? (activeElement as HTMLElement)
    : undefined;
}

/** Simulates all events of a mouse click, because some controls act on `mousedown` and others on `click`. */
export function pressControl(control: HTMLElement) {
  control.dispatchEvent(new MouseEvent('mousedown', { button: PointerButton.Main, bubbles: true, cancelable: true }));
  control.click();
}
