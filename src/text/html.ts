import { replaceEmoji } from './emoji/emojiImages';
import { keepLeadingBlanks, LINE_BREAK } from './lines';

const REFERENCES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  '\u00A0': '&nbsp;',
};

/** Inserted after a formatted text, so that the caret can be placed outside of the format. */
export const ZERO_WIDTH_SPACE = '\u200B';

/** Escapes a text that is placed between tags. Quotation marks need no escaping there. */
export function escapeHtml(text: string) {
  return text.replace(/[&<>\u00A0]/g, (character) => REFERENCES[character]).replace(/\r\n|\r|\n/g, '<br>');
}

/** Escapes an attribute value that is placed between double quotes. */
export function escapeHtmlAttribute(value: string) {
  return value.replace(/[&<>"]/g, (character) => REFERENCES[character]);
}

export function emojiToHtml(html: string): string[] {
  return replaceEmoji(
    html,
    (emoji, path) => `<img draggable="false" class="emoji emoji-small" src="${path}" alt="${emoji}"/>`,
  );
}

export function lineBreaksToHtml(html: string) {
  return html.split(LINE_BREAK).map(keepLeadingBlanks).join('<br />');
}
