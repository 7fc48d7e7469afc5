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

/** For an input whose text was sent. The browser shows the message first, unless there is a key before that. */
export function forgetEditsAfterPaint(input: HTMLElement) {
  const controller = new AbortController();
  const forget = () => {
    if (!controller.signal.aborted && input.isConnected) forgetEdits(input);
    controller.abort();
  };
  window.addEventListener('keydown', forget, { capture: true, signal: controller.signal });
  requestAnimationFrame(() => setTimeout(forget));
}
