import { placeCaretAtEnd } from '../../../framework';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';

const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** What has been replaced in each input. */
const replacedTexts = new WeakMap<HTMLElement, Set<string>>();

/** Puts the text in place of what has just been typed. It can be undone. */
export function replaceBeforeCaret(input: HTMLElement, typed: string, text: AppFormattedText) {
  const selection = document.getSelection()!;
  if (input.contains(selection.focusNode)) selection.collapseToEnd();
  else placeCaretAtEnd(input, true);

  for (const _ of graphemes.segment(typed)) selection.modify('extend', 'backward', 'character');
  (replacedTexts.get(input) ?? watchUndo(input)).add(String(selection));
  document.execCommand('insertHTML', false, formattedTextToEditorHtml(text));
}

/** An undo brings back the selection too. Here nobody has made it, and the next letter would delete the text. */
function watchUndo(input: HTMLElement) {
  const texts = new Set<string>();
  replacedTexts.set(input, texts);
  input.addEventListener('input', (event) => {
    const selection = document.getSelection()!;
    const isUndone = (event as InputEvent).inputType === 'historyUndo' && texts.has(String(selection));
    if (isUndone) selection.collapseToEnd();
  });
  return texts;
}
