/** What the server says of a topic without an emoji. */
export const NO_EMOJI_ID = '0';

export function isTopicEmoji(iconEmojiId?: string): iconEmojiId is string {
  return Boolean(iconEmojiId) && iconEmojiId !== NO_EMOJI_ID;
}
