import { selectRange } from '../../../framework';
import { ApiMessageEntityTypes } from '../../../shared/constants';

export type TextFormat = 'spoiler' | 'bold' | 'italic' | 'underline' | 'strikethrough' | 'monospace';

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

/** The HTML of a selection. Custom emoji can be left out: only the emoji that they stand for remain. */
export function getRangeHtml(range: Range, withCustomEmoji: boolean) {
  const scratch = document.createElement('div');
  scratch.append(range.cloneContents());
  if (!withCustomEmoji) {
    for (const image of scratch.querySelectorAll<HTMLImageElement>('img[data-document-id]')) {
      image.replaceWith(image.alt);
    }
  }
  return scratch.innerHTML;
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
      if (start < end) leaves.push(node);
    }
  }
  return leaves;
}

function findTag(leaf: ChildNode, format: TextFormat) {
  return leaf.parentElement?.closest(`[contenteditable="true"] :is(${TAGS[format]})`);
}
