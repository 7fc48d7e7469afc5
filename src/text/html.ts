import { replaceEmoji } from './emoji/emojiImages';
import { keepLeadingBlanks, LINE_BREAK } from './lines';

const REFERENCES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  '\u00A0': '&nbsp;',
};

/** Behind a format that ends with the text it makes a place from which people write on without the format. */
export const ZERO_WIDTH_SPACE = '\u200B';

/** A text as it stands between tags. Quotation marks need no escape there. */
export function escapeHtml(text: string) {
  return text.replace(/[&<>\u00A0]/g, (character) => REFERENCES[character]).replace(/\r\n|\r|\n/g, '<br>');
}

/** A value as it stands between double quotes. */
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
