import { getDomPhase, measureDuringMutate, mutateDuringMeasure } from '../../../framework';

/**
 * Makes the browser forget what it could undo in the input. This is needed when code has changed the content without a
 * command: Ctrl+Z would mix the former content with the new one. Browsers forget the changes of an element that leaves
 * the page. The caret only returns if the input has the focus, since it would bring the focus along.
 */
export function forgetEdits(input: HTMLElement) {
  if (getDomPhase() === 'mutate') {
    measureDuringMutate(() => forgetEdits(input));
    return;
  }

  const selection = document.getSelection()!;
  const { anchorNode, anchorOffset, focusNode, focusOffset } = selection;
  const hasFocus = input === document.activeElement;
  mutateDuringMeasure(() => input.after(input), input.parentElement!);
  if (!hasFocus) return;

  input.focus({ preventScroll: true });
  if (anchorNode && focusNode) selection.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset);
}
