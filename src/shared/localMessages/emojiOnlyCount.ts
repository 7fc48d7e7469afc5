/*
 * Finds out how many emoji a message consists of, or undefined if it has anything else.
 */
import { countEmojiOnly } from '../emoji/countEmojiOnly';
import type { AppMessageContent } from '../types';

/** Emoji are only enlarged in messages without other content. */
export function emojiOnlyCountOf(
  { text, ...otherContent }: AppMessageContent,
  groupedId: string | undefined,
): number | undefined {
  // Fields that are present but undefined don't count as other content.
  if (!text || groupedId || Object.values(otherContent).some(Boolean)) return undefined;
  if (text.entities?.some(({ type }) => type !== 'MessageEntityCustomEmoji')) return undefined;
  return countEmojiOnly(text.text) || undefined;
}
