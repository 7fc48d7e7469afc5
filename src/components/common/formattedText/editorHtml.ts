/*
 * Turns a text with entities into HTML for the message input. organizeEntities nests the flat list
 * of entities, then toHtml and entityToHtml call each other down this tree, so content is already
 * HTML when a tag is put around it. Strings are escaped in textToHtml, and addresses, user ids and
 * languages where they are written into the HTML.
 */
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppFormattedText } from '../../../shared/types';
import { emojiToHtml, escapeHtml, escapeHtmlAttribute, lineBreaksToHtml, ZERO_WIDTH_SPACE } from '../../../text/html';
import { type OrganizedEntity, type OrganizedText, organizeEntities } from '../../../text/organizeEntities';
import { buildCustomEmojiHtmlFromEntity } from '../customEmoji/customEmojiHtml';

const FENCE = '```';
/** Text that is typed after these entities shouldn't belong to them. */
const CLOSED_TYPES = new Set<string>([ApiMessageEntityTypes.Code, ApiMessageEntityTypes.Spoiler]);

/** Returns the HTML of a text for the message input. Parsing this HTML results in the same text and entities. */
export function formattedTextToEditorHtml(formattedText: AppFormattedText | undefined) {
  if (!formattedText?.text) return '';
  const parts = organizeEntities(formattedText, true);
  // Without a character after the closing tag, the cursor at the end of the text would have no
  // place outside the entity.
  return toHtml(parts) + (isClosedAtEnd(parts) ? ZERO_WIDTH_SPACE : '');
}

function isClosedAtEnd(parts: OrganizedText[]): boolean {
  const last = parts.at(-1);
  // Only the last part counts, at any depth: code at the end of a bold text is found through the
  // content of the bold part. An empty list gives false.
  return typeof last === 'object' && (CLOSED_TYPES.has(last.entity.type) || isClosedAtEnd(last.content));
}

function toHtml(parts: OrganizedText[]): string {
  return parts.map((part) => (typeof part === 'string' ? textToHtml(part) : entityToHtml(part))).join('');
}

function textToHtml(text: string) {
  // Escaping has to come first, otherwise the image tags that replace emoji would be escaped as
  // well.
  return emojiToHtml(escapeHtml(text)).map(lineBreaksToHtml).join('');
}

function entityToHtml(part: OrganizedEntity): string {
  const { entity, text } = part;
  const content = toHtml(part.content);
  switch (entity.type) {
    case ApiMessageEntityTypes.Bold:
      return `<b>${content}</b>`;
    case ApiMessageEntityTypes.Italic:
      return `<i>${content}</i>`;
    case ApiMessageEntityTypes.Underline:
      return `<u>${content}</u>`;
    case ApiMessageEntityTypes.Strike:
      return `<del>${content}</del>`;
    case ApiMessageEntityTypes.Code:
      return `<code class="text-entity-code">${content}</code>`;
    case ApiMessageEntityTypes.Pre:
      return codeBlockToHtml(part, entity.language);
    case ApiMessageEntityTypes.MentionName:
      // There is no address to hold the user, so the id is kept in its own attribute.
      return `<a class="text-entity-link" data-entity-type="${entity.type}" data-user-id="${escapeHtmlAttribute(entity.userId)}" contenteditable="false" dir="auto">${content}</a>`;
    case ApiMessageEntityTypes.Url:
      return linkToHtml(entity.type, text, content);
    case ApiMessageEntityTypes.TextUrl:
      // A link with an empty or missing address uses the text it covers.
      return linkToHtml(entity.type, entity.url || text, content);
    case ApiMessageEntityTypes.Spoiler:
      return `<span class="spoiler" data-entity-type="${entity.type}">${content}</span>`;
    case ApiMessageEntityTypes.Blockquote:
      return `<blockquote class="blockquote" data-entity-type="${entity.type}">${content}</blockquote>`;
    case ApiMessageEntityTypes.CustomEmoji:
      return buildCustomEmojiHtmlFromEntity(text, entity);
    default:
      // Other types, such as mentions, add no tag and leave only their content.
      return content;
  }
}

function linkToHtml(type: string, url: string, content: string) {
  return `<a class="text-entity-link" href="${escapeHtmlAttribute(url)}" data-entity-type="${type}" dir="auto">${content}</a>`;
}

/** Returns a code block in the form in which users type it, unless the code itself contains this sign. */
function codeBlockToHtml({ text, content: [first, ...others], isInline }: OrganizedEntity, language = '') {
  const isPlain = typeof first === 'string' && !others.length;
  // A plain block loses white space at its end, because a line break is added before the closing
  // sign anyway. For 'a\n' this avoids an empty line. Inline code and code with nested parts are
  // kept as they are.
  const content = isPlain && !isInline ? textToHtml(first.trimEnd()) : toHtml([first, ...others]);
  // The sign inside the code would end a typed block too early, so the limits are marked by a real
  // element.
  if (text.includes(FENCE)) return `<pre data-language="${escapeHtmlAttribute(language)}">${content}</pre><br/>`;
  // Inline, 'code' becomes ```code``` within its line. Otherwise the signs get their own lines,
  // with the language after the first one.
  return isInline ? FENCE + content + FENCE : `${FENCE}${escapeHtml(language)}<br/>${content}<br/>${FENCE}<br/>`;
}
