import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage, AppMessageContent } from '../../shared/types';
import { isMessageFailed } from './messages';

type MessagesById = Record<number, AppMessage | undefined>;

/**
 * The messages of a list as the user wrote them, each once. One that is being sent bears the number of the last one that
 * was known when it was written. What the user sent just before it gets a higher one from the server in the meantime, and
 * stays before it all the same.
 */
export function orderByWriting(ids: readonly number[], messagesById: MessagesById) {
  const localIds = ids.filter(isLocalMessageId);
  if (!localIds.length) return ids;

  // Two windows that led one after the other may both have sent it.
  const confirmedIds = new Set(ids.map((id) => messagesById[id]?.previousLocalId));
  const unsentIds = localIds.filter((id) => !confirmedIds.has(id));
  const copyIds = findCopies(ids, unsentIds, messagesById);
  const sentIds = ids.filter((id) => !isLocalMessageId(id) && !copyIds.has(id));
  const writtenAs = (id: number) => messagesById[id]?.previousLocalId ?? id;
  const ordered: number[] = [];
  let sentCount = 0;
  for (const id of unsentIds) {
    const precedingCount = sentIds.findLastIndex((sentId) => sentId < id || writtenAs(sentId) < id) + 1;
    while (sentCount < precedingCount) ordered.push(sentIds[sentCount++]);
    ordered.push(id);
  }
  return [...ordered, ...sentIds.slice(sentCount)];
}

/**
 * After an interruption the server may tell of a message from here, or give it with a history, before it confirms it.
 * Nothing says that it is the one that is still shown as being sent, but that it looks the same and came after it.
 */
function findCopies(ids: readonly number[], unsentIds: readonly number[], messagesById: MessagesById) {
  const copyIds = new Set<number>();
  for (const unsentId of unsentIds) {
    const unsent = messagesById[unsentId];
    if (!unsent || isMessageFailed(unsent)) continue;
    const copyId = ids.find((id) => {
      const message = messagesById[id];
      return id > unsentId && !copyIds.has(id) && message && isLikeUnsent(message, unsent);
    });
    if (copyId) copyIds.add(copyId);
  }
  return copyIds;
}

function isLikeUnsent({ id, previousLocalId, isOutgoing, content }: AppMessage, unsent: AppMessage) {
  // One that is confirmed already is another.
  if (isLocalMessageId(id) || previousLocalId || isOutgoing !== unsent.isOutgoing) return false;
  const kinds = Object.keys(unsent.content) as (keyof AppMessageContent)[];
  return (
    content.text?.text === unsent.content.text?.text && kinds.every((kind) => content[kind] || !unsent.content[kind])
  );
}
