import { type ApiMessageEntityType, ApiMessageEntityTypes } from '../shared/constants';
import type { AppFormattedText, AppMessageEntity } from '../shared/types';
import { ZERO_WIDTH_SPACE } from './html';
import { getLinkMeaning } from './links/linkMeaning';
import { applyMarkdown } from './markdown';
import { cutText, type EntityMeaning, type Mark, type MarkedText } from './markedText';

const { Blockquote, Bold, Code, CustomEmoji, Italic, MentionName, Pre, Strike, TextUrl, Underline } =
  ApiMessageEntityTypes;

/** Tags that mean an entity without further attributes. */
export const ENTITY_TYPE_BY_TAG: Readonly<Record<string, ApiMessageEntityType | undefined>> = {
  B: Bold,
  STRONG: Bold,
  I: Italic,
  EM: Italic,
  INS: Underline,
  U: Underline,
  S: Strike,
  STRIKE: Strike,
  DEL: Strike,
  CODE: Code,
  PRE: Pre,
  BLOCKQUOTE: Blockquote,
};

/** Tags that are nested deeper than this are ignored. */
const MAX_TAG_DEPTH = 3;
const NO_BREAK_SPACE = '\u00A0';

const entityTypes = new Set<string>(Object.values(ApiMessageEntityTypes));

/** Reads the HTML of the message input, including the markdown that the user has typed. */
export function formattedTextFromHtml(html: string, withMarkdownLinks = false, skipMarkdown = false): AppFormattedText {
  const markedText = readHtml(html);
  return toFormattedText(trim(skipMarkdown ? markedText : applyMarkdown(markedText, withMarkdownLinks)));
}

/** Reads a text that the user will continue. It keeps the blanks at its end, but no entity contains them. */
export function unfinishedTextFromHtml(html: string): AppFormattedText {
  const markedText = applyMarkdown(readHtml(html), false);
  const { text, marks } = trim(markedText);
  // A code block ends with a line break of its own.
  const blockEnd = markedText.marks.findLast(({ entity }) => entity.type === Pre)?.end;
  const blanks = /\s*$/.exec(markedText.text.slice(blockEnd))![0];
  return toFormattedText({ text: text && text + blanks, marks });
}

function readHtml(html: string) {
  // `DOMParser` neither loads nor runs anything from the HTML.
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  fixImageContent(body);
  return readContent(body);
}

/** Replaces images by the text that they stand for. Custom emoji keep their element around the text. */
export function fixImageContent(container: ParentNode) {
  for (const image of container.querySelectorAll('img')) {
    if (image.dataset.documentId) image.textContent = image.alt;
    else image.replaceWith(image.alt);
  }
}

function readContent(container: Node): MarkedText {
  const marks: Mark[] = [];
  const openMarks: Mark[] = [];
  let text = '';
  let hasLineBegun = false;
  let isBreakDue = false;

  function write(added: string) {
    if (isBreakDue) {
      for (const mark of openMarks) if (mark.start === text.length) mark.start++;
      text += '\n';
      isBreakDue = false;
    }
    text += added;
    hasLineBegun = !added.endsWith('\n');
  }

  /**
   * Text before and after a `<div>` is on lines of its own. A `<br>` at the end
   * of a `<div>` adds no further line: browsers need it to show an empty line.
   */
  function endLine() {
    isBreakDue ||= hasLineBegun;
    hasLineBegun = false;
  }

  function read(node: Node) {
    if (node instanceof Text) {
      const added = node.data.replaceAll(ZERO_WIDTH_SPACE, '').replaceAll(NO_BREAK_SPACE, ' ');
      if (added) write(added);
    } else if (node instanceof HTMLBRElement) {
      write('\n');
    } else if (node instanceof HTMLDivElement) {
      endLine();
      node.childNodes.forEach(read);
      endLine();
    } else {
      readMarked(node);
    }
  }

  function readMarked(node: Node) {
    const entity = node instanceof HTMLElement && getMeaning(node);
    if (!entity) {
      node.childNodes.forEach(read);
      return;
    }

    const mark = { entity, start: text.length, end: 0 };
    marks.push(mark);
    openMarks.push(mark);
    node.childNodes.forEach(read);
    openMarks.pop();
    mark.end = text.length;
  }

  container.childNodes.forEach(read);
  return { text, marks: marks.filter(({ start, end }) => start < end) };
}

function getMeaning(element: HTMLElement): EntityMeaning | undefined {
  const { entityType, userId, documentId, language } = element.dataset;
  const address = element.getAttribute('href');
  const type = entityType ?? (documentId ? CustomEmoji : ENTITY_TYPE_BY_TAG[element.tagName]);
  switch (type) {
    case undefined:
      return address ? getLinkMeaning(address, element.textContent) : undefined;
    case MentionName:
      return userId ? { type, userId } : undefined;
    case CustomEmoji:
      return documentId ? { type, documentId } : undefined;
    case TextUrl:
      return address ? { type, url: address } : undefined;
    case Pre:
      return language === undefined ? { type } : { type, language };
    default:
      return entityTypes.has(type) ? ({ type } as EntityMeaning) : undefined;
  }
}

function trim(markedText: MarkedText) {
  const { text } = markedText;
  const start = text.length - text.trimStart().length;
  const end = Math.max(text.trimEnd().length, start);
  return cutText(markedText, [
    [0, start],
    [end, text.length],
  ]);
}

function toFormattedText({ text, marks }: MarkedText): AppFormattedText {
  return marks.length ? { text, entities: toEntities(marks) } : { text };
}

function toEntities(marks: readonly Mark[]) {
  let around: Mark[] = [];
  return marks
    .filter((mark) => {
      around = around.filter(({ end }) => end > mark.start);
      return around.length <= MAX_TAG_DEPTH && around.push(mark);
    })
    .map(({ entity, start, end }) => ({ ...entity, offset: start, length: end - start }) as AppMessageEntity);
}
