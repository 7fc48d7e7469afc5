import { placeCaretAtEnd, queueMeasureTask, queueReflowTask, type Ref } from '../../../framework';

/** Puts the caret behind the text that the input is about to get. */
export function focusWhenWritten(inputRef: Ref<HTMLDivElement | undefined>) {
  // The text is written in the next cycle.
  queueMeasureTask(() => {
    queueReflowTask(() => {
      if (inputRef.current) placeCaretAtEnd(inputRef.current, true);
    });
  });
}
