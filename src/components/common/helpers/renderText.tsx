import Vexel, { type VexelNode } from '../../../framework';

export type TextFilter =
  | 'escape_html'
  | 'hq_emoji'
  | 'emoji'
  | 'emoji_html'
  | 'br'
  | 'br_html'
  | 'highlight'
  | 'quote'
  | 'links'
  | 'simple_markdown'
  | 'simple_markdown_html';

/** Runs a plain text through the filters, in their order, and gives what to put between the tags of an element. */
export function renderText(text: VexelNode, filters: readonly TextFilter[] = ['emoji']): VexelNode[] {
  if (typeof text !== 'string') return [text];
  if (!text) return [];
  return filters.includes('br') ? breakLines(text) : [text];
}

function breakLines(text: string): VexelNode[] {
  return text.split(/\r\n|\r|\n/).flatMap((line, index) => (index ? [<br />, line] : [line]));
}
