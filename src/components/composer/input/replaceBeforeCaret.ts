import { placeCaretAtEnd } from '../../../framework';
import type { AppFormattedText } from '../../../shared/types';
import { formattedTextToEditorHtml } from '../../common/formattedText/editorHtml';

const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** For each input, the texts that were replaced. */
const replacedTexts = new WeakMap<HTMLElement, Set<string>>();

/** Replaces the text that has just been typed. The user can undo this. */
export function replaceBeforeCaret(input: HTMLElement, typed: string, text: AppFormattedText) {
  const selection = document.getSelection()!;
  if (input.contains(selection.focusNode)) selection.collapseToEnd();
  else placeCaretAtEnd(input, true);

  for (const _ of graphemes.segment(typed)) selection.modify('extend', 'backward', 'character');
  (replacedTexts.get(input) ?? watchUndo(input)).add(String(selection));
  document.execCommand('insertHTML', false, formattedTextToEditorHtml(text));
}

/**
 * An undo also selects the restored text, since it was selected for the replacement. The next letter would delete it,
 * so the selection is removed.
 */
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
