const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** What the Backspace key would leave of a text with the caret at its end. */
export function withoutLastSymbol(html: string) {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  let last: Node = body;
  // A mention goes as a whole.
  while (last.lastChild && (last as HTMLElement).contentEditable !== 'false') last = last.lastChild;
  if (last === body) return '';

  const rest =
    last instanceof Text ? Array.from(graphemes.segment(last.data), ({ segment }) => segment).slice(0, -1) : [];
  if (rest.length) {
    (last as Text).data = rest.join('');
    return body.innerHTML;
  }

  // Formats without a text would wait there for the next letter.
  let parent = last.parentNode!;
  parent.removeChild(last);
  while (parent !== body && !parent.hasChildNodes()) {
    const empty = parent;
    parent = empty.parentNode!;
    parent.removeChild(empty);
  }
  return body.innerHTML;
}
