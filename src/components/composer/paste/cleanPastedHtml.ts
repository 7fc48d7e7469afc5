import { ApiMessageEntityTypes } from '../../../shared/constants';
import { ENTITY_TYPE_BY_TAG } from '../../../text/formattedTextFromHtml';
import { readInputText } from '../input/readInputText';
import { type LineWriter, makeLineWriter } from './lineWriter';

const { Blockquote, Bold, Code, CustomEmoji, Italic, Pre, Spoiler, Strike, Underline } = ApiMessageEntityTypes;

const FORMATS = new Set<string | undefined>([Blockquote, Bold, Code, Italic, Pre, Spoiler, Strike, Underline]);

/** A block quote of a message isn't included, since the line break after it is part of the message's text. */
const BLOCK_SELECTOR =
  'address, article, aside, blockquote:not([data-entity-type]), dd, details, div, dl, dt, fieldset, figcaption, ' +
  'figure, footer, form, h1, h2, h3, h4, h5, h6, header, hr, li, main, nav, ol, p, pre, section, summary, table, tr, ul';
const INVISIBLE_SELECTOR = 'head, noscript, script, style, template, title, [data-ignore-on-paste]';
const FURTHER_CELL_SELECTOR = ':is(td, th) + :is(td, th)';
const LINK_SCHEME = /^(?:https?|ftp|mailto|tel):/i;

type Context = {
  writer: LineWriter;
  isPreformatted: boolean;
  /** The text comes from an online word processor that only uses styles for its formats. */
  isOnlineDocument: boolean;
};

/**
 * Converts HTML from another page to what a message can contain. The source can't be trusted, so it's parsed in a
 * document in which nothing is loaded or run, and all elements are created anew.
 */
export function cleanPastedHtml(html: string, plainText = '') {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  // A copied message also contains the name of its sender and the time. Only its text is used.
  const source = Array.from(body.querySelectorAll<HTMLElement>('.text-content')).at(-1) ?? body;

  const result = body.ownerDocument.createElement('div');
  copyContent(source, result, {
    writer: makeLineWriter(),
    // Firefox doesn't mark the line breaks of a message input as preformatted. The plain text shows whether they are.
    isPreformatted: readInputText(source) === plainText.replace(/[\r\u200B]/g, ''),
    isOnlineDocument: Boolean(body.querySelector('[id^="docs-internal-guid"]')),
  });
  return result.innerHTML;
}

/** Whether the HTML contains more than pictures. */
export function hasWords(html: string) {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  for (const element of body.querySelectorAll(INVISIBLE_SELECTOR)) element.remove();
  return Boolean(body.textContent.trim());
}

function copyContent(source: HTMLElement, target: Element, context: Context) {
  const { writer } = context;
  const isPreformatted = readIsPreformatted(source) ?? context.isPreformatted;

  for (const node of source.childNodes) {
    if (node instanceof Text) writer.addText(target, node.data, isPreformatted);
    else if (node instanceof HTMLElement) copyElement(node, target, { ...context, isPreformatted });
  }
}

function copyElement(element: HTMLElement, target: Element, context: Context) {
  const { writer } = context;
  if (element.matches(INVISIBLE_SELECTOR)) return;

  const emoji = makeCustomEmoji(element);
  if (emoji) {
    writer.addNode(target, emoji);
  } else if (element instanceof HTMLImageElement) {
    writer.addText(target, element.alt, true);
  } else if (element instanceof HTMLBRElement) {
    writer.endLine();
    target.append(document.createElement('br'));
  } else if (element.matches(BLOCK_SELECTOR)) {
    const block = document.createElement('div');
    target.append(block);
    writer.endLine();
    if (isEmptyLine(element)) block.append(document.createElement('br'));
    copyContent(element, wrap(block, element, context), context);
    writer.endLine();
  } else {
    if (element.matches(FURTHER_CELL_SELECTOR)) writer.addText(target, ' ', false);
    copyContent(element, wrap(target, element, context), context);
  }
}

/** Word processors put a space into an empty line, which gives it a height. */
function isEmptyLine(element: HTMLElement) {
  const { textContent } = element;
  return textContent.includes('\u00A0') && !textContent.trim() && !element.querySelector(`img, br, ${BLOCK_SELECTOR}`);
}

function readIsPreformatted({ tagName, style: { whiteSpace } }: HTMLElement) {
  if (whiteSpace) return whiteSpace.startsWith('pre');
  return tagName === 'PRE' ? true : undefined;
}

/** In messages, this is an element that contains an image. */
function makeCustomEmoji(element: HTMLElement) {
  const { entityType, documentId = '', alt = element.getAttribute('alt') } = element.dataset;
  if (entityType !== CustomEmoji || !alt || !/^\d+$/.test(documentId)) return undefined;

  const image = document.createElement('img');
  image.alt = alt;
  image.dataset.entityType = CustomEmoji;
  image.dataset.documentId = documentId;
  return image;
}

/**
 * Adds elements for the formats of the source element to the target. Returns the innermost one, to which the content is
 * added.
 */
function wrap(target: Element, element: HTMLElement, { isOnlineDocument }: Context) {
  // Web pages nest other elements in a block of code, for example to colour its words. They are ignored.
  if (target.closest(`[data-entity-type="${Pre}"]`)) return target;

  const address = element.getAttribute('href') ?? '';
  const format = readFormat(element);
  const wrappers = [
    element.tagName === 'A' && LINK_SCHEME.test(address) && makeLink(address),
    format && makeFormat(format, element.dataset.language),
    ...(isOnlineDocument ? readStyles(element.style).map((type) => makeFormat(type)) : []),
  ].filter((wrapper) => wrapper instanceof HTMLElement);

  return wrappers.reduce((outer: Element, inner) => {
    outer.append(inner);
    return inner;
  }, target);
}

function readFormat({ tagName, style, dataset }: HTMLElement) {
  // Some programs wrap everything that they copy into a `b` element with normal weight.
  if (tagName === 'B' && style.fontWeight === 'normal') return undefined;
  const type = dataset.entityType ?? ENTITY_TYPE_BY_TAG[tagName];
  return FORMATS.has(type) ? type : undefined;
}

function readStyles({ fontWeight, fontStyle, textDecoration }: CSSStyleDeclaration): string[] {
  const types: string[] = [];
  if (Number(fontWeight) >= 600) types.push(Bold);
  if (fontStyle === 'italic') types.push(Italic);
  if (textDecoration.includes('underline')) types.push(Underline);
  if (textDecoration.includes('line-through')) types.push(Strike);
  return types;
}

function makeLink(address: string) {
  const link = document.createElement('a');
  link.setAttribute('href', address);
  return link;
}

function makeFormat(type: string, language?: string) {
  const element = document.createElement('span');
  element.dataset.entityType = type;
  if (language) element.dataset.language = language;
  return element;
}
