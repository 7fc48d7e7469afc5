import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppMessage } from '../../../shared/types';

/**
 * A message that is being sent bears the number of the last one that was known when it was written. What the user sent
 * just before it gets a higher one from the server in the meantime, and stays before it all the same.
 */
export function orderByWriting(ids: readonly number[], messagesById: Record<number, AppMessage>) {
  if (!ids.some(isLocalMessageId)) return ids;

  const placesById = new Map(ids.map((id) => [id, id]));
  for (const id of ids) {
    if (!isLocalMessageId(id)) continue;
    for (const sentId of ids) {
      const localId = (messagesById[sentId] as AppMessage | undefined)?.previousLocalId;
      if (localId !== undefined && localId < id && sentId > placesById.get(id)!) placesById.set(id, sentId + (id % 1));
    }
  }
  return ids.toSorted((a, b) => placesById.get(a)! - placesById.get(b)!);
}
