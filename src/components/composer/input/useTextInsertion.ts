import {
  getSelectedRange,
  isRangeInsideElement,
  type Signal,
  type SignalSetter,
  useStableCallback,
} from '../../../framework';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';
import { focusWhenWritten } from './focusWhenWritten';

/** Returns a function that inserts a text at the caret, or at the end if the caret isn't in the input. */
export function useTextInsertion(getHtml: Signal<string>, setHtml: SignalSetter<string>) {
  return useStableCallback((text: AppFormattedText, input: HTMLElement | undefined) => {
    // If only files are allowed here, the input can't be edited.
    if (!input?.isContentEditable) return;

    const html = formattedTextToEditorHtml(text);
    const range = getSelectedRange();
    if (range && isRangeInsideElement(range, input.id)) {
      // With `execCommand`, the user can undo the change.
      document.execCommand('insertHTML', false, html);
      return;
    }
    setHtml(getHtml() + html);
    focusWhenWritten({ current: input as HTMLDivElement });
  });
}
