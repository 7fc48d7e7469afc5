import { placeCaretAtEnd, queueMeasureTask, queueReflowTask, type Ref } from '../../../framework';

/** Puts the caret at the end of the text that is about to be written into the input. */
export function focusWhenWritten(inputRef: Ref<HTMLDivElement | undefined>) {
  // The text is written in the next update cycle.
  queueMeasureTask(() => {
    queueReflowTask(() => {
      if (inputRef.current) placeCaretAtEnd(inputRef.current, true);
    });
  });
}
