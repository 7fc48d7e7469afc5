/**
 * The keyboard of iOS still offers to correct the last word when its text has been sent. Another field takes the focus
 * for a moment, so that it lets go of the word but stays on the screen.
 */
export function endIosCorrection(input: HTMLElement) {
  const otherField = document.createElement('input');
  otherField.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 1rem';
  document.body.append(otherField);
  otherField.focus({ preventScroll: true });
  input.focus({ preventScroll: true });
  otherField.remove();
}
