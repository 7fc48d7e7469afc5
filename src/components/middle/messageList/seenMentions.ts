import type { AppMessage } from '../../../shared/types';

/**
 * Returns the ids of the messages that mention the user, as an attribute of the entry that shows them. A recording isn't
 * among them, since a mention can only be marked as read together with the content, and nobody has listened to that yet.
 */
export function listSeenMentions(messages: readonly AppMessage[]) {
  const ids = messages.flatMap(({ id, hasUnreadMention, content: { voice, video } }) =>
    hasUnreadMention && !voice && !video?.isRound ? id : [],
  );
  return ids.length ? ids.join(' ') : undefined;
}
