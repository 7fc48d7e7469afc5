import { ApiMessageEntityTypes } from '../../../shared/constants';
import { escapeHtmlAttribute, ZERO_WIDTH_SPACE } from '../../../text/html';
import { readSelectedPart, selectPart } from './selectedPart';

export type TextFormat = 'spoiler' | 'bold' | 'italic' | 'underline' | 'strikethrough' | 'monospace';

export const FORMATS_BY_KEY: Readonly<Record<string, TextFormat | undefined>> = {
  b: 'bold',
  u: 'underline',
  i: 'italic',
  m: 'monospace',
  s: 'strikethrough',
  p: 'spoiler',
};

/** Whether the format also applies to the text that is typed next. */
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

/** Returns the formats that the whole selected text has. */
export function readFormats(range: Range) {
  const leaves = getLeaves(range);
  return new Set(leaves.length ? ALL_FORMATS.filter((format) => leaves.every((leaf) => findTag(leaf, format))) : []);
}

/** Removes a format from the selected text, which stays selected. */
export function removeFormatTags(input: HTMLElement, range: Range, format: TextFormat) {
  const tags = new Set(getLeaves(range).map((leaf) => findTag(leaf, format)));
  const copy = input.cloneNode(true) as HTMLElement;
  const copies = copy.querySelectorAll('*');
  input.querySelectorAll('*').forEach((element, index) => {
    if (tags.has(element)) copies[index].replaceWith(...copies[index].childNodes);
  });

  const [start, end] = readSelectedPart(input, range);
  // Browsers can only take back what was changed by a command. For elements around the selection, the only reliable one
  // is to insert the whole content anew.
  document.getSelection()!.selectAllChildren(input);
  document.execCommand('insertHTML', false, copy.innerHTML);
  return selectPart(input, start, end);
}

/** Returns the selected text in an element of the given format. Elements of the same format inside are removed. */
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

/** Replaces custom emoji by the usual emoji that they stand for. */
function replaceCustomEmoji(element: HTMLElement) {
  for (const image of element.querySelectorAll<HTMLImageElement>('img[data-document-id]')) image.replaceWith(image.alt);
}

/** Returns the selected text nodes and images. */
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
