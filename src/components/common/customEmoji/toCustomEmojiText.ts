import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppSticker } from '../../../shared/types';

/** Stands for an emoji that has none. */
const PLACEHOLDER_EMOJI = '🙂';

/** What a custom emoji is in a text. */
export function toCustomEmojiText({ id, emoji }: AppSticker) {
  const text = emoji || PLACEHOLDER_EMOJI;
  const entity = { type: ApiMessageEntityTypes.CustomEmoji, offset: 0, length: text.length, documentId: id } as const;
  return { text, entities: [entity] };
}
