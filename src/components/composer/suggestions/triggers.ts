// The last colon or at sign that stands by itself counts.
const EMOJI_TRIGGER = /^(?:.*\s)?(:(?!\s)[-+_:'\s\p{L}\p{N}]*)$/su;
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
