import { isLocalMessageId } from '../../shared/messageIds';
import type { AppMessage, AppMessageContent } from '../../shared/types';
import { isMessageFailed } from './messages';

type MessagesById = Record<number, AppMessage | undefined>;

/**
 * Returns the messages of a list in the order in which the user has written them, without
 * duplicates. The id of an unsent message follows that of the newest message at the time of writing.
 * Messages that were written before it may get a higher id from the server, but stay before it.
 */
export function orderByWriting(ids: readonly number[], messagesById: MessagesById) {
  const localIds = ids.filter(isLocalMessageId);
  if (!localIds.length) return ids;

  // If the master window has changed in between, a message can
  // be in the list twice: with its local and with its final id.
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
 * After an interruption, the server may send a message of the user, alone or as part of the history,
 * before it has confirmed it. Such a message can only be recognized by its content and its higher id.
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
  // A message that has been confirmed already belongs to another local message.
  if (isLocalMessageId(id) || previousLocalId || isOutgoing !== unsent.isOutgoing) return false;
  const kinds = Object.keys(unsent.content) as (keyof AppMessageContent)[];
  return (
    content.text?.text === unsent.content.text?.text && kinds.every((kind) => content[kind] || !unsent.content[kind])
  );
}
