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

/** Gives the function that puts a text where the caret is, or behind the rest when the user is elsewhere. */
export function useTextInsertion(getHtml: Signal<string>, setHtml: SignalSetter<string>) {
  return useStableCallback((text: AppFormattedText, input: HTMLElement | undefined) => {
    // Only files may be sent here.
    if (!input?.isContentEditable) return;

    const html = formattedTextToEditorHtml(text);
    const range = getSelectedRange();
    if (range && isRangeInsideElement(range, input.id)) {
      // This way it can be undone.
      document.execCommand('insertHTML', false, html);
      return;
    }
    setHtml(getHtml() + html);
    focusWhenWritten({ current: input as HTMLDivElement });
  });
}
