import { placeCaretAtEnd } from '../../../framework';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';

const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** Puts the text in place of what has just been typed. It can be undone. */
export function replaceBeforeCaret(input: HTMLElement, typed: string, text: AppFormattedText) {
  const selection = document.getSelection()!;
  if (input.contains(selection.focusNode)) selection.collapseToEnd();
  else placeCaretAtEnd(input, true);

  for (const _ of graphemes.segment(typed)) selection.modify('extend', 'backward', 'character');
  document.execCommand('insertHTML', false, formattedTextToEditorHtml(text));
}
