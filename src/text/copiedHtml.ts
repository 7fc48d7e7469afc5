/*
 * Builds clipboard HTML from a text and its entities. `organizeEntities` nests the entities, then
 * `toHtml` and `entityToHtml` call each other down the tree, so inner content is finished before
 * the tag around it. Strings are escaped where the tree ends and attribute values in `element`, so
 * finished HTML is never escaped twice.
 */
import { type ApiMessageEntityType, ApiMessageEntityTypes } from '../shared/constants';
import type { AppFormattedText } from '../shared/types';
import { escapeHtml, escapeHtmlAttribute } from './html';
import { ensureProtocol } from './links/urls';
import { type OrganizedEntity, type OrganizedText, organizeEntities } from './organizeEntities';

const TAG_BY_ENTITY_TYPE: Partial<Record<ApiMessageEntityType, string>> = {
  [ApiMessageEntityTypes.Bold]: 'b',
  [ApiMessageEntityTypes.Italic]: 'i',
  [ApiMessageEntityTypes.Underline]: 'u',
  [ApiMessageEntityTypes.Strike]: 's',
  [ApiMessageEntityTypes.Code]: 'code',
  [ApiMessageEntityTypes.Blockquote]: 'blockquote',
};

/**
 * Returns the text as HTML for the clipboard. Formats without an HTML tag, such as spoilers,
 * get marks that only the message input knows; other applications show them as plain text.
 */
export function formattedTextToCopiedHtml(formattedText: AppFormattedText) {
  // The end of a quote is a line break already.
  const html = toHtml(organizeEntities(formattedText)).replaceAll('</blockquote><br>', '</blockquote>');
  // `escapeHtml` has turned line breaks into `<br>`; `pre-wrap` keeps runs of blanks, which HTML
  // would otherwise collapse.
  return `<span style="white-space: pre-wrap">${html}</span>`;
}

function toHtml(parts: readonly OrganizedText[]): string {
  return parts.map((part) => (typeof part === 'string' ? escapeHtml(part) : entityToHtml(part))).join('');
}

function entityToHtml({ entity, text, content }: OrganizedEntity) {
  const html = toHtml(content);
  const tag = TAG_BY_ENTITY_TYPE[entity.type];
  // Types in the table end here, so the switch only gets those that need attributes or have no tag
  // of their own.
  if (tag) return element(tag, {}, html);

  const marks = { 'data-entity-type': entity.type };
  switch (entity.type) {
    case ApiMessageEntityTypes.Pre:
      return element('pre', { 'data-language': entity.language }, html);
    case ApiMessageEntityTypes.Url:
      return element('a', { href: ensureProtocol(text) }, html);
    case ApiMessageEntityTypes.TextUrl:
      // An empty `url` also falls back to the visible text.
      return element('a', { href: ensureProtocol(entity.url || text) }, html);
    case ApiMessageEntityTypes.MentionName:
      return element('span', { ...marks, 'data-user-id': entity.userId }, html);
    case ApiMessageEntityTypes.CustomEmoji:
      return element('span', { ...marks, 'data-document-id': entity.documentId, 'data-alt': text }, html);
    case ApiMessageEntityTypes.Spoiler:
      return element('span', marks, html);
    default:
      // Other types lose their mark, but their content, with the formats inside it, stays.
      return html;
  }
}

/**
 * `content` must be HTML already. An `undefined` value drops its attribute, while an empty string
 * is written as `name=""`.
 */
function element(tag: string, attributes: Record<string, string | undefined>, content: string) {
  const attributesHtml = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${escapeHtmlAttribute(value!)}"`);
  return `<${tag}${attributesHtml.join('')}>${content}</${tag}>`;
}
