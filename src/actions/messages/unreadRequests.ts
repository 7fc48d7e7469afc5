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
