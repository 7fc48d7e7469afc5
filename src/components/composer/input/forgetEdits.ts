/**
 * Makes the browser forget what it could undo in the input. This is needed when code has changed the content without a
 * command: Ctrl+Z would mix the former content with the new one. Browsers forget the changes of an element that leaves
 * the page.
 */
export function forgetEdits(input: HTMLElement) {
  const hasFocus = input === document.activeElement;
  const selection = document.getSelection()!;
  const { anchorNode, anchorOffset, focusNode, focusOffset } = selection;
  input.after(input);
  if (hasFocus) input.focus({ preventScroll: true });
  if (anchorNode && focusNode && input.contains(anchorNode)) {
    selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
  }
}
