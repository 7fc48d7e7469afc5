import { getGlobal } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppCustomEmojiEntity, AppSticker } from '../../../shared/types';
import { escapeHtmlAttribute } from '../../../text/html';
import { getInputCustomEmojiParams } from './customEmojiRegistry';

/** Finds the custom emoji in the HTML of the message input. */
export const CUSTOM_EMOJI_SELECTOR = 'img[data-document-id]';

/** Returns the HTML of a custom emoji in a text. Its sticker may not be loaded yet. */
export function buildCustomEmojiHtmlFromEntity(text: string, { documentId }: AppCustomEmojiEntity) {
  const customEmoji = getGlobal().customEmojis.byId[documentId] as AppSticker | undefined;
  const [isPlaceholder, source, uniqueId] = getInputCustomEmojiParams(customEmoji);
  const attributes = {
    class: joinClassNames(
      'custom-emoji emoji emoji-small',
      isPlaceholder && 'placeholder',
      customEmoji?.shouldUseTextColor && 'colorable',
    ),
    draggable: 'false',
    alt: text,
    'data-document-id': documentId,
    'data-unique-id': uniqueId,
    'data-entity-type': ApiMessageEntityTypes.CustomEmoji,
    src: source,
  };
  const html = Object.entries(attributes)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}="${escapeHtmlAttribute(value!)}"`);
  return `<img ${html.join(' ')} />`;
}
