import { makePerClient } from '../../client';

const getLastTurns = makePerClient(() => new Map<string, Promise<void>>());

/** Files for a chat upload at the same time, but each message waits for the previous one, which keeps their order. */
export function takeTurn<Result>(chatId: string, send: (predecessor?: Promise<void>) => Promise<Result>) {
  const lastTurns = getLastTurns();
  const predecessor = lastTurns.get(chatId);
  const result = send(predecessor);
  const turn: Promise<void> = Promise.allSettled([predecessor, result]).then(() => {
    if (lastTurns.get(chatId) === turn) lastTurns.delete(chatId);
  });
  lastTurns.set(chatId, turn);
  return result;
}
