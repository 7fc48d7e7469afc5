import { getActions, getGlobal } from '../../global';
import { selectCurrentChat } from '../../global/selectors';

/** A set for each running request of unread messages. It contains the ids that were seen since the request. */
const seenSinceRequest = new Set<Set<number>>();

/** Returns the answer, and the ids of messages that the user has seen in the meantime. */
export async function requestUnread<Answer>(request: Promise<Answer>) {
  const seenIds = new Set<number>();
  seenSinceRequest.add(seenIds);
  const result = await request;
  seenSinceRequest.delete(seenIds);
  return { result, seenIds: seenIds as ReadonlySet<number> };
}

export function noteSeen(messageIds: readonly number[]) {
  for (const seenIds of seenSinceRequest) {
    for (const id of messageIds) seenIds.add(id);
  }
}

/** Jumps to the next unread mention or reaction. Loads the list first if it is empty. */
export async function focusNextUnread(
  field: 'unreadMentions' | 'unreadReactions',
  load: (chatId: string) => Promise<void>,
  tabId?: number,
) {
  const asked = selectCurrentChat(getGlobal(), tabId);
  if (!asked) return;
  if (!asked[field]?.length) await load(asked.id);

  const chat = selectCurrentChat(getGlobal(), tabId);
  const messageId = chat?.[field]?.[0];
  if (chat?.id === asked.id && messageId) getActions().focusMessage({ chatId: chat.id, messageId, tabId });
}
