// The last colon counts that stands by itself or behind a sign, such as an emoji.
const EMOJI_TRIGGER = /^(?:.*(?:[^\p{L}\p{M}\p{N}\p{P}]|\uFE0F))?(:(?!\s)[-+_:'\s\p{L}\p{N}]*)$/su;
const MENTION_TRIGGER = /(?:^|\s)(@[-_\p{L}\p{M}\p{N}]*)$/u;

/** No keyword is as long. */
const EMOJI_QUERY_MAX_LENGTH = 100;

/** A colon and the beginning of an emoji's name, at the end of the text. */
export function findEmojiQuery(text: string) {
  return text.slice(-EMOJI_QUERY_MAX_LENGTH).match(EMOJI_TRIGGER)?.[1];
}

/** An at sign and the beginning of somebody's name, at the end of the text. */
export function findMentionQuery(text: string) {
  return text.match(MENTION_TRIGGER)?.[1];
}
