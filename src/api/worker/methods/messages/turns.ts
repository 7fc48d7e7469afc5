const lastTurns = new Map<string, Promise<unknown>>();

/** The files for a chat are uploaded side by side; each waits for those before it, so that all keep the user's order. */
export function takeTurn<Result>(chatId: string, send: (predecessor?: Promise<unknown>) => Promise<Result>) {
  const predecessor = lastTurns.get(chatId);
  const result = send(predecessor);
  lastTurns.set(chatId, Promise.allSettled([predecessor, result]));
  return result;
}
