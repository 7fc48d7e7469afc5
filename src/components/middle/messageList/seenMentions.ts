import type { AppMessage } from '../../../shared/types';

/** Returns the ids of the messages that mention the user, as an attribute of the entry that shows them. */
export function listSeenMentions(messages: readonly AppMessage[]) {
  const ids = messages.filter(({ hasUnreadMention }) => hasUnreadMention).map(({ id }) => id);
  return ids.length ? ids.join(' ') : undefined;
}
