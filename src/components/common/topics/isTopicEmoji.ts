/** The value of `iconEmojiId` for topics without an emoji. */
export const NO_EMOJI_ID = '0';

export function isTopicEmoji(iconEmojiId?: string): iconEmojiId is string {
  return Boolean(iconEmojiId) && iconEmojiId !== NO_EMOJI_ID;
}
