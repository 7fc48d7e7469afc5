import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppMessage } from '../../../shared/types';

/**
 * A message that is being sent bears the number of the last one that was known when it was written. What the user sent
 * just before it gets a higher one from the server in the meantime, and stays before it all the same.
 */
export function orderByWriting(ids: readonly number[], messagesById: Record<number, AppMessage>) {
  const unsentIds = ids.filter(isLocalMessageId);
  if (!unsentIds.length) return ids;

  const sentIds = ids.filter((id) => !isLocalMessageId(id));
  const writtenAs = (id: number) => (messagesById[id] as AppMessage | undefined)?.previousLocalId ?? id;
  const ordered: number[] = [];
  let sentCount = 0;
  for (const id of unsentIds) {
    const precedingCount = sentIds.findLastIndex((sentId) => sentId < id || writtenAs(sentId) < id) + 1;
    while (sentCount < precedingCount) ordered.push(sentIds[sentCount++]);
    ordered.push(id);
  }
  return [...ordered, ...sentIds.slice(sentCount)];
}
