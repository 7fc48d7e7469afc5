import { getSelectedRange } from '../../../framework';
import { ZERO_WIDTH_SPACE } from '../../../text/html';

/** Replaces custom emoji where they must not be found by the emoji that they stand for. */
const OBJECT_SIGN = '\uFFFC';
const NO_BREAK_SPACE = '\u00A0';

type Options = {
  /** The text is only read up to this position. If it's missing, the whole input is read. */
  caret?: Range;
  withCustomEmoji?: boolean;
};

/** Returns the text of the message input. Emoji images count as emoji. */
export function readInputText(input: HTMLElement, { caret, withCustomEmoji }: Options = {}) {
  const nodes = document.createTreeWalker(input, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
  let text = '';
  for (let node = nodes.nextNode(); node && !(caret && caret.comparePoint(node, 0) > 0); node = nodes.nextNode()) {
    if (node instanceof Text) {
      text += node === caret?.startContainer ? node.data.slice(0, caret.startOffset) : node.data;
    } else if (node instanceof HTMLImageElement) {
      text += node.dataset.documentId && !withCustomEmoji ? OBJECT_SIGN : node.alt;
    } else if (node instanceof HTMLBRElement || (node instanceof HTMLDivElement && text)) {
      text += '\n';
    }
  }
  return text.replaceAll(ZERO_WIDTH_SPACE, '').replaceAll(NO_BREAK_SPACE, ' ');
}

/** Returns undefined if text is selected, or if the caret isn't in the input. */
export function readTextBeforeCaret(input: HTMLElement | undefined) {
  const range = getSelectedRange();
  const isCaret = input && range?.collapsed && input.contains(range.startContainer);
  return isCaret ? readInputText(input, { caret: range }) : undefined;
}
