import { getActions, getGlobal } from '../../global';
import { selectCurrentChat } from '../../global/selectors';

/** For each list of unread messages that is on its way: what has been seen since it was asked for. */
const seenSinceRequest = new Set<Set<number>>();

/** Gives the answer, and tells which of its messages have been seen meanwhile. */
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

/** Where they are could not be found out yet, or there are more than one page of them: then they are loaded first. */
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
