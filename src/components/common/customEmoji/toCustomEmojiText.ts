import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppSticker } from '../../../shared/types';

/** Used for custom emoji without a plain emoji. */
const PLACEHOLDER_EMOJI = '🙂';

/** Returns the text and the entity that stand for a custom emoji. */
export function toCustomEmojiText({ id, emoji }: AppSticker) {
  const text = emoji || PLACEHOLDER_EMOJI;
  const entity = { type: ApiMessageEntityTypes.CustomEmoji, offset: 0, length: text.length, documentId: id } as const;
  return { text, entities: [entity] };
}
