import { PointerButton } from '../../../framework';

const CONTROL_SELECTOR = 'button, a[href], [role="button"], [role^="menuitem"], [role="option"]';

/** The control inside the element that Enter would press if nobody else took the key. */
export function findFocusedControl(element?: HTMLElement) {
  const { activeElement } = document;
  return element?.contains(activeElement) && activeElement!.matches(CONTROL_SELECTOR)
    ? (activeElement as HTMLElement)
    : undefined;
}

/** Does what a mouse would do: some controls act when its button goes down, others when it has come up again. */
export function pressControl(control: HTMLElement) {
  control.dispatchEvent(new MouseEvent('mousedown', { button: PointerButton.Main, bubbles: true, cancelable: true }));
  control.click();
}
