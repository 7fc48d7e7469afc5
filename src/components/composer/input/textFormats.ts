import { selectRange } from '../../../framework';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { escapeHtmlAttribute, ZERO_WIDTH_SPACE } from '../../../text/html';

export type TextFormat = 'spoiler' | 'bold' | 'italic' | 'underline' | 'strikethrough' | 'monospace';

export const FORMATS_BY_KEY: Readonly<Record<string, TextFormat | undefined>> = {
  b: 'bold',
  u: 'underline',
  i: 'italic',
  m: 'monospace',
  s: 'strikethrough',
  p: 'spoiler',
};

/** In these one can go on writing. */
export function isTypedFormat(format?: TextFormat): format is 'bold' | 'italic' | 'underline' {
  return format === 'bold' || format === 'italic' || format === 'underline';
}

const TAGS: Record<TextFormat, string> = {
  spoiler: `span[data-entity-type="${ApiMessageEntityTypes.Spoiler}"]`,
  bold: 'b, strong',
  italic: 'i, em',
  underline: 'u, ins',
  strikethrough: 'del, s, strike',
  monospace: 'code',
};

const ALL_FORMATS = Object.keys(TAGS) as TextFormat[];

/** The formats that all of the selected text has. */
export function readFormats(range: Range) {
  const leaves = getLeaves(range);
  return new Set(leaves.length ? ALL_FORMATS.filter((format) => leaves.every((leaf) => findTag(leaf, format))) : []);
}

/** Takes the elements of a format away and leaves what is in them, selected as before. */
export function removeFormatTags(range: Range, format: TextFormat) {
  const { startContainer, startOffset, endContainer, endOffset } = range;
  const leaves = getLeaves(range);
  const first = leaves[0];
  const last = leaves[leaves.length - 1];
  for (const leaf of leaves) {
    const tag = findTag(leaf, format);
    tag?.replaceWith(...tag.childNodes);
  }

  const newRange = document.createRange();
  newRange.setStartBefore(first);
  newRange.setEndAfter(last);
  if (first === startContainer) newRange.setStart(startContainer, startOffset);
  if (last === endContainer) newRange.setEnd(endContainer, endOffset);
  selectRange(newRange);
  return newRange;
}

/** The selected text in an element of the format, which takes the place of those that it has in parts already. */
export function wrapInFormat(range: Range, format: 'spoiler' | 'strikethrough' | 'monospace') {
  const content = cloneContent(range);
  for (const tag of content.querySelectorAll(TAGS[format])) tag.replaceWith(...tag.childNodes);
  if (format === 'monospace') replaceCustomEmoji(content);

  const html = content.innerHTML.replaceAll(ZERO_WIDTH_SPACE, '');
  const element = {
    spoiler: `<span class="spoiler" data-entity-type="${ApiMessageEntityTypes.Spoiler}">${html}</span>`,
    strikethrough: `<del>${html}</del>`,
    monospace: `<code class="text-entity-code" dir="auto">${html}</code>`,
  }[format];
  return element + ZERO_WIDTH_SPACE;
}

export function wrapInLink(range: Range, url: string) {
  const content = cloneContent(range);
  for (const link of content.querySelectorAll('a')) link.replaceWith(...link.childNodes);
  replaceCustomEmoji(content);
  return `<a href="${escapeHtmlAttribute(url)}" class="text-entity-link" dir="auto">${content.innerHTML}</a>`;
}

function cloneContent(range: Range) {
  const element = document.createElement('div');
  element.append(range.cloneContents());
  return element;
}

/** Only the emoji that they stand for remain. */
function replaceCustomEmoji(element: HTMLElement) {
  for (const image of element.querySelectorAll<HTMLImageElement>('img[data-document-id]')) image.replaceWith(image.alt);
}

/** The pieces of text and the images that are selected, whatever is around them. */
function getLeaves(range: Range) {
  const { commonAncestorContainer: root, startContainer, startOffset, endContainer, endOffset } = range;
  const nodes = document.createNodeIterator(root, NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT);
  const leaves: (Text | HTMLImageElement)[] = [];
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    if (!range.intersectsNode(node)) continue;

    if (node instanceof HTMLImageElement) {
      leaves.push(node);
    } else if (node instanceof Text) {
      const start = node === startContainer ? startOffset : 0;
      const end = node === endContainer ? endOffset : node.length;
      if (node.data.slice(start, end).replaceAll(ZERO_WIDTH_SPACE, '')) leaves.push(node);
    }
  }
  return leaves;
}

function findTag(leaf: ChildNode, format: TextFormat) {
  return leaf.parentElement?.closest(`[contenteditable="true"] :is(${TAGS[format]})`);
}
