const graphemes = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** Returns the HTML that remains when the last character is deleted. */
export function withoutLastSymbol(html: string) {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  let last: Node = body;
  // A mention is deleted as a whole.
  while (last.lastChild && (last as HTMLElement).contentEditable !== 'false') last = last.lastChild;
  if (last === body) return '';

  const rest =
    last instanceof Text ? Array.from(graphemes.segment(last.data), ({ segment }) => segment).slice(0, -1) : [];
  if (rest.length) {
    (last as Text).data = rest.join('');
    return body.innerHTML;
  }

  // Removes formatting elements that are empty now. The next letter would otherwise get their format.
  let parent = last.parentNode!;
  parent.removeChild(last);
  while (parent !== body && !parent.hasChildNodes()) {
    const empty = parent;
    parent = empty.parentNode!;
    parent.removeChild(empty);
  }
  return body.innerHTML;
}
