// Finds the last colon that isn't part of a word. It may follow an emoji or another sign.
const EMOJI_TRIGGER = /^(?:.*(?:[^\p{L}\p{M}\p{N}\p{P}]|\uFE0F))?(:(?!\s)[-+_:'\s\p{L}\p{N}]*)$/su;
const MENTION_TRIGGER = /(?:^|\s)(@[-_\p{L}\p{M}\p{N}]*)$/u;

/** All keywords are shorter. */
const EMOJI_QUERY_MAX_LENGTH = 100;

/** Returns the colon and the beginning of an emoji's name at the end of the text. */
export function findEmojiQuery(text: string) {
  return text.slice(-EMOJI_QUERY_MAX_LENGTH).match(EMOJI_TRIGGER)?.[1];
}

/** Returns the at sign and the beginning of a name at the end of the text. */
export function findMentionQuery(text: string) {
  return text.match(MENTION_TRIGGER)?.[1];
}
