import { ApiMessageEntityTypes } from '../../shared/constants';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppFormattedText, AppMessage } from '../../shared/types';
import { getActionMessagePlainText } from './actionMessageText';
import { buildMessageSummary } from './messageSummary';

/** Returns the text for screen readers. These would spell out the characters that hide a spoiler. */
export function buildSpokenSummary(
  translate: TranslateFunction,
  message: AppMessage,
  areSpoilersOpen = false,
  truncateLength = 0,
) {
  const { content } = message;
  // Phone calls stand in bubbles like messages, but have no content that a summary could tell.
  if (content.action) return getActionMessagePlainText(translate, { message });

  const text = content.text && {
    text: areSpoilersOpen ? content.text.text : nameSpoilers(content.text, translate('Spoiler')),
  };
  return buildMessageSummary(translate, { ...message, content: { ...content, text } }, true, truncateLength);
}

function nameSpoilers({ text, entities = [] }: AppFormattedText, name: string) {
  let result = '';
  let end = 0;
  const spoilers = entities.filter(({ type }) => type === ApiMessageEntityTypes.Spoiler);
  for (const { offset, length } of spoilers.sort((a, b) => a.offset - b.offset)) {
    if (offset >= end) result += text.slice(end, offset) + name;
    end = Math.max(end, offset + length);
  }
  return result + text.slice(end);
}
