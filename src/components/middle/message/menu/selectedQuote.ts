import { toElement } from '../../../../framework';
import { ApiMessageEntityTypes } from '../../../../shared/constants';
import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import { formattedTextFromHtml } from '../../../../text/formattedTextFromHtml';
import { CUSTOM_EMOJI_SELECTOR } from '../../../common/customEmoji/customEmojiHtml';

const { Bold, CustomEmoji, Italic, Spoiler, Strike, Underline } = ApiMessageEntityTypes;
const QUOTED_ENTITY_TYPES = new Set<string>([Bold, Italic, Underline, Strike, Spoiler, CustomEmoji]);

/** Returns the selected part of the message's text, for a reply that quotes it. */
export function getSelectedQuote({ id, content }: AppMessage): AppFormattedText | undefined {
  const selection = document.getSelection();
  if (!content.text || !selection || selection.isCollapsed) return undefined;

  const range = selection.getRangeAt(0).cloneRange();
  const textElement = toElement(range.startContainer)?.closest('.message-content-wrapper .text-content');
  if (!textElement || textElement.closest('.EmbeddedMessage, .WebPage')) return undefined;
  if (textElement.closest<HTMLElement>('.Message')?.dataset.messageId !== String(id)) return undefined;

  if (!textElement.contains(range.endContainer)) {
    // A triple click selects the text up to the start of the next message.
    if (range.endOffset > 0) return undefined;
    range.setEnd(textElement, textElement.childNodes.length);
  }

  const { text, entities } = formattedTextFromHtml(readHtml(range, textElement), false, true);
  if (!text || !content.text.text.includes(text)) return undefined;

  const quotedEntities = entities?.filter(({ type }) => QUOTED_ENTITY_TYPES.has(type));
  return quotedEntities?.length ? { text, entities: quotedEntities } : { text };
}

/** Returns the HTML of the range, with the formatting elements around it, such as bold text. */
function readHtml(range: Range, textElement: Element) {
  const root = document.createElement('span');
  root.append(range.cloneContents());
  for (const element of root.querySelectorAll('[data-ignore-on-paste]')) element.remove();

  let container = toElement(range.commonAncestorContainer)!;
  for (; container !== textElement; container = container.parentElement!) {
    const wrapper = container.cloneNode(false) as Element;
    wrapper.append(...root.childNodes);
    root.append(wrapper);
  }

  // In messages, a custom emoji consists of several elements. The parser only understands one of them.
  for (const emoji of root.querySelectorAll('.CustomEmojiView')) {
    emoji.replaceWith(emoji.querySelector(CUSTOM_EMOJI_SELECTOR) ?? '');
  }
  return root.innerHTML;
}
