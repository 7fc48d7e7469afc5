import { ApiMessageEntityTypes } from '../../../shared/constants';
import { ENTITY_TYPE_BY_TAG } from '../../../text/formattedTextFromHtml';
import { readInputText } from '../input/readInputText';
import { type LineWriter, makeLineWriter } from './lineWriter';

const { Blockquote, Bold, Code, CustomEmoji, Italic, Pre, Spoiler, Strike, Underline } = ApiMessageEntityTypes;

const FORMATS = new Set<string | undefined>([Blockquote, Bold, Code, Italic, Pre, Spoiler, Strike, Underline]);

/** In a message, the line break behind a quote is one of its text. */
const BLOCK_SELECTOR =
  'address, article, aside, blockquote:not([data-entity-type]), dd, details, div, dl, dt, fieldset, figcaption, ' +
  'figure, footer, form, h1, h2, h3, h4, h5, h6, header, hr, li, main, nav, ol, p, pre, section, summary, table, tr, ul';
const INVISIBLE_SELECTOR = 'head, noscript, script, style, template, title, [data-ignore-on-paste]';
const FURTHER_CELL_SELECTOR = ':is(td, th) + :is(td, th)';
const LINK_SCHEME = /^(?:https?|ftp|mailto|tel):/i;

type Context = {
  writer: LineWriter;
  isPreformatted: boolean;
  /** From an online word processor, which formats by styles alone. */
  isOnlineDocument: boolean;
};

/**
 * Leaves of another page's HTML what a message can show, as the message input holds it. It comes from anywhere, so it
 * is read in a document of its own, where nothing is loaded or run, and all that stays is built anew.
 */
export function cleanPastedHtml(html: string, plainText = '') {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  // Around a copied message there are names and times as well.
  const source = Array.from(body.querySelectorAll<HTMLElement>('.text-content')).at(-1) ?? body;

  const result = body.ownerDocument.createElement('div');
  copyContent(source, result, {
    writer: makeLineWriter(),
    // Firefox doesn't say that the line breaks of a message input are real ones.
    isPreformatted: readInputText(source) === plainText.replace(/[\r\u200B]/g, ''),
    isOnlineDocument: Boolean(body.querySelector('[id^="docs-internal-guid"]')),
  });
  return result.innerHTML;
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
    copyContent(element, wrap(block, element, context), context);
    writer.endLine();
  } else {
    if (element.matches(FURTHER_CELL_SELECTOR)) writer.addText(target, ' ', false);
    copyContent(element, wrap(target, element, context), context);
  }
}

function readIsPreformatted({ tagName, style: { whiteSpace } }: HTMLElement) {
  if (whiteSpace) return whiteSpace.startsWith('pre');
  return tagName === 'PRE' ? true : undefined;
}

/** In a message it is an element around an image. */
function makeCustomEmoji(element: HTMLElement) {
  const { entityType, documentId = '', alt = element.getAttribute('alt') } = element.dataset;
  if (entityType !== CustomEmoji || !alt || !/^\d+$/.test(documentId)) return undefined;

  const image = document.createElement('img');
  image.alt = alt;
  image.dataset.entityType = CustomEmoji;
  image.dataset.documentId = documentId;
  return image;
}

/** Gives the target the formats of the element, and returns the innermost, into which the content goes. */
function wrap(target: Element, element: HTMLElement, { isOnlineDocument }: Context) {
  // Pages put another element into a block of code, and colour its words.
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
  // Some programs wrap all they copy in a bold element that is not bold.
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
