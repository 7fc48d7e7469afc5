/**
 * After a text was sent, the keyboard of iOS would still offer to correct its last word. Focusing another field for a
 * moment ends this, and keeps the keyboard open.
 */
export function endIosCorrection(input: HTMLElement) {
  const otherField = document.createElement('input');
  otherField.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 1rem';
  document.body.append(otherField);
  otherField.focus({ preventScroll: true });
  input.focus({ preventScroll: true });
  otherField.remove();
}
